/*
 * Exercises the sharing service against a simulated phone: sharing by sheet, mail and social
 * networks, saving to the gallery, and taking screenshots. The fixture subscribes to the service's
 * completion event and turns each result into a short text, while the phone records which sheet
 * was asked for and with what fields. Tests set the phone's answers first, call the service, let
 * frames run, and then compare both records. Screenshot tests also draw real frames and decode the
 * written picture to look at single pixels.
 */
#include "common/services/links/Sharing.h"

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Files.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/test/RenderFixture.h"

namespace Tovu {
namespace {

using Engine::Color;
using Engine::Global;
using Engine::PermissionAnswer;

class SharingTest : public ServicesTest {
protected:
    // The dispatcher, the window and the screen are set up before the service is first touched.
    // The screen measures 100 by 80, which the last test relies on.
    SharingTest() {
        Dispatcher::Instance();
        Engine::RenderTest::TestWindow();
        Global<Engine::Screen>().Set(100, 80, 160, {});
        token_ = Service().OnSharingFinished.Subscribe([this](Sharing::SharingMode mode,
                                                              Sharing::SharingResult result) {
            // The enum values serve as indexes here, so the names must stay in the order of the
            // enums; a new value at the end needs a new name, or the index runs past the array.
            constexpr const char* kModes[] = {"Email", "Twitter", "Facebook", "Instagram", "Gallery", "Activity"};
            constexpr const char* kResults[] = {"Success", "UserCancelled", "Error", "Denied"};
            finished_.push_back(std::string(kModes[static_cast<int>(mode)]) + " " + kResults[static_cast<int>(result)]);
        });
    }

    static Sharing& Service() { return *Sharing::Instance(); }
    // Results arrive over frames, so four of them run before the list is read. The exchange also
    // empties the list, so a call returns just what has finished since the call before.
    Texts Finished() {
        for (int i = 0; i < 4; ++i) Frame();
        return std::exchange(finished_, {});
    }
    static Engine::Camera& AddCamera(const Color& background) {
        auto& camera = Global<Engine::Scene>().Add("camera").Add<Engine::Camera>();
        camera.SetBackground(background);
        return camera;
    }
    // Frame() alone does not ask the graphics to draw, and a screenshot needs drawn pictures, so
    // this is the step to wait with.
    static void DrawFrame() {
        Global<Engine::Graphics>().DrawFrame();
        Frame();
    }

    Texts finished_;
    Engine::Subscription token_;
};

// A record reads subject, text, attachment and content type, with bars between. The text joins
// message, tag and link by spaces and leaves out what is empty. An empty subject disappears
// together with its bar, whereas an empty attachment keeps its own: "M||".
TEST_F(SharingTest, TheShareSheetGetsMessageTagAndLink) {
    Service().ShareActivity({.message = "M", .subject = "S", .link = "L", .tag = "#T"});
    Service().ShareActivity({.message = "M", .link = "L"});
    Service().ShareActivity({.message = "M"});
    EXPECT_EQ(Asked("ShareSheet.Open"), (Texts{"S|M #T L||", "M L||", "M||"}));
    EXPECT_EQ(Finished(), Texts(3, "Activity Success"));
    EXPECT_FALSE(Phone().Calls().empty());
}

TEST_F(SharingTest, ARefusedStorageIsReported) {
    const std::pair<PermissionAnswer, std::string> cases[] = {{PermissionAnswer::Denied, "Denied"},
                                                              {PermissionAnswer::Cancelled, "UserCancelled"},
                                                              {PermissionAnswer::Granted, "Success"}};
    for (const auto& [answer, result] : cases) {
        Phone().answers.permission = answer;
        // The attachment lies outside the application's data, so the storage permission decides
        // the outcome.
        Service().ShareActivity({.message = "M", .attachment = "/a.png"});
        EXPECT_EQ(Finished(), Texts{"Activity " + result});
        Service().SaveImageToGallery("title", "text", "album", "/a.png");
        EXPECT_EQ(Finished(), Texts{"Gallery " + result});
    }
    // Three rounds ran but one call is recorded: with a refusal or a cancelled question the sheet
    // is never opened.
    EXPECT_EQ(Asked("ShareSheet.Open"), Texts{"M|/a.png|"});
    EXPECT_EQ(Asked("ShareSheet.SaveToGallery"), Texts{"title|text|album|/a.png"});
    // The last answer was Granted, so this error comes from the empty path and not from the
    // permission.
    Service().SaveImageToGallery("title", "text", "album", "");
    EXPECT_EQ(Finished(), Texts{"Gallery Error"});
}

// A picture in the application's own cache needs no storage permission, so the refusal set here
// must not stop the sheet. The picture is written beforehand, as no screenshot is taken in this
// test.
TEST_F(SharingTest, WhoRefusesTheirFilesStillSharesAPictureOfOurs) {
    Phone().answers.permission = PermissionAnswer::Denied;
    const std::string picture = data_ / "cache/screenshot.png";
    ASSERT_TRUE(Engine::Files::Write(picture, "picture"));
    Service().StartRoutine(Service().ActionWithScreenshot([](const std::string& path) {
        Service().ShareActivity({.message = "M", .attachment = path, .contentType = "image/png"});
    }));
    EXPECT_EQ(Finished(), Texts{"Activity Success"});
    EXPECT_EQ(Asked("ShareSheet.Open"), Texts{"M|" + picture + "|image/png"});
}

TEST_F(SharingTest, WhatDoesNotOpenIsAnError) {
    Service().ShareTwitter("M", "", "text/plain");
    Service().SendFeedback("It rains");
    EXPECT_EQ(Finished(), (Texts{"Twitter Success", "Email Success"}));
    // The mail record reads subject, body, address and attachment. The body opens with empty lines
    // above a rule, and the last field is the support text in the cache.
    EXPECT_TRUE(Asked("ShareSheet.Mail").at(0).starts_with("Support|\n\n----------\n"));
    EXPECT_TRUE(Asked("ShareSheet.Mail").at(0).ends_with("|support@quenvar.invalid|" + data_ / "cache/support.txt"));
    // Both answers change only now, after the successful calls, so the same test sees either
    // outcome.
    Phone().answers.networkPanelOpens = Phone().answers.mailOpens = false;
    Service().ShareInstagram("/a.png");
    Service().ShareEmail("M", "", "S", "a@b.invalid");
    EXPECT_EQ(Finished(), (Texts{"Instagram Error", "Email Error"}));
}

// Red fills the whole picture and blue covers the quarter that begins at 0,0, so two pixels tell
// whether both cameras were drawn and in the right places. At size 16 the blue ends at 8: pixel
// 1,1 is blue and pixel 14,14 is red.
TEST_F(SharingTest, AScreenshotShowsItsCamerasInAnySize) {
    Phone().answers.permission = PermissionAnswer::Denied;  // the picture is our own
    Engine::Camera& sky = AddCamera({1, 0, 0, 1});
    Engine::Camera& corner = AddCamera({0, 0, 1, 1});
    corner.SetViewport({0, 0, 0.5f, 0.5f});
    // One camera draws to a target of its own and the other to none, so that the checks at the end
    // can tell whether each got back what it had.
    const auto own = Engine::RenderTexture::Temporary(10, 10);
    sky.SetTarget(own);
    Service().screenshotCameras = {&sky, &corner};
    std::string path;
    for (const int size : {1024, 16}) {
        Service().StartRoutine(Service().CaptureScreenshot({.width = size, .height = size}));
        // Without this the second round would stop waiting at once, on the path left by the first.
        path.clear();
        Service().StartRoutine(Service().ActionWithScreenshot([&](const std::string& picture) { path = picture; }));
        Engine::WaitFor([&] { return !path.empty(); }, DrawFrame);
        const auto image = Engine::DecodeImage(Engine::Files::Read(path).value_or(""));
        ASSERT_TRUE(image);
        EXPECT_EQ(image->width, size);
        EXPECT_EQ(image->height, size);
        EXPECT_EQ(image->At(1, 1)[2], 255);
        EXPECT_EQ(image->At(size - 2, size - 2)[0], 255);
    }
    EXPECT_EQ(sky.Target(), own);
    EXPECT_EQ(corner.Target(), nullptr);
    EXPECT_EQ(Global<Engine::Graphics>().Target(), nullptr);
    // One thumbnail update for either size, both with the same path, although the storage
    // permission is denied.
    EXPECT_EQ(Asked("ShareSheet.UpdateThumbnail"), Texts(2, path));
}

// The graphics forget their contents one frame after the capture began, before the picture is
// ready. The last pixel must still be red, which takes a capture that starts over.
TEST_F(SharingTest, APictureThatTheDeviceLosesIsTakenAgain) {
    Service().screenshotCameras = {&AddCamera({1, 0, 0, 1})};
    const std::string path = data_ / "mine.png";
    Service().StartRoutine(Service().CaptureScreenshot({.width = 512, .height = 512, .path = path}));
    DrawFrame();
    Global<Engine::Graphics>().ForgetAll();
    Engine::WaitFor([] { return Service().IsScreenshotReady(); }, DrawFrame);
    const auto image = Engine::DecodeImage(Engine::Files::Read(path).value_or(""));
    ASSERT_TRUE(image);
    EXPECT_EQ(image->At(511, 511)[0], 255);
}

// Old files stand at both final paths, so a failed write could easily pass off yesterday's content
// as new. The mail must end with an empty attachment, and the screenshot action must never be
// called.
TEST_F(SharingTest, WhatCannotBeWrittenIsNotAttached) {
    for (const char* name : {"cache/screenshot.png", "cache/support.txt"}) {
        ASSERT_TRUE(Engine::Files::Write(data_ / name, "from before"));
        ASSERT_TRUE(Engine::Files::MakeFolder(data_ / name + ".new"));  // in the way
    }
    Service().SendFeedback("It rains");
    EXPECT_TRUE(Asked("ShareSheet.Mail").at(0).ends_with("|support@quenvar.invalid|"));
    Service().StartRoutine(Service().CaptureScreenshot({}));
    Service().StartRoutine(Service().ActionWithScreenshot([](const std::string&) { FAIL(); }));
    Engine::WaitFor([] { return Service().IsScreenshotReady(); }, DrawFrame);
    // The result is not needed; the extra frames give the action time to run, and fail, if it was
    // wrongly kept.
    Finished();
    EXPECT_TRUE(Global<Engine::FileWriter>().TakeLoss()) << "the person must be told";
}

// Neither cameras nor a size are given, so the picture takes the width of the screen, 100. Pixel
// 50,40 is the middle of 100 by 80 and shows the green background.
TEST_F(SharingTest, WithoutCamerasAScreenshotShowsTheScreen) {
    AddCamera({0, 1, 0, 1});
    const std::string path = data_ / "mine.png";
    Service().StartRoutine(Service().CaptureScreenshot({.path = path}));
    Engine::WaitFor([] { return Service().IsScreenshotReady(); }, DrawFrame);
    const auto image = Engine::DecodeImage(Engine::Files::Read(path).value_or(""));
    ASSERT_TRUE(image);
    EXPECT_EQ(image->width, 100);
    EXPECT_EQ(image->At(50, 40)[1], 255);
}

}  // namespace
}  // namespace Tovu
