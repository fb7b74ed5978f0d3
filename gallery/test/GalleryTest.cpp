/*
 * Opens gallery scenes by their template names and works them as a user would, with swipes, taps,
 * buttons and the back key. The first tests go through the pages of the gallery itself; the others
 * open one page and follow it through panels, menus, alerts, sharing, the server's pictures and
 * signing in. The simulated device records calls and answers questions, so that nothing outside
 * the process is needed. Movements take time, hence the frames between an action and its check.
 */
#include <algorithm>
#include <filesystem>

#include "common/foundation/test/LogCapture.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/panels/Panel.h"
#include "common/interface/test/InterfaceFixture.h"
#include "common/screens/menus/MenuTemplates.h"
#include "common/screens/menus/NewMenuView.h"
#include "common/services/server/RemoteFileLoader.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/render/Image.h"
#include "engine/render/test/RenderFixture.h"
#include "gallery/interface/Gallery.h"
#include "gallery/screens/SearchViewScene.h"

namespace Tovu::Interface {
namespace {

class GalleryTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        // The root that the base fixture made is not used here; Open hangs its scenes under the
        // root of the global scene.
        root->Object().Destroy();
        Menu::RegisterMenuTemplates();
        // Open finds scenes by name, so the templates must be registered before the first call.
        RegisterGallery();
        // To find out whether films show takes a screen.
        Engine::Global<Engine::Preferences>().SetInt("Tovu.VideoPlayerHelper.IsSupported", 1);
    }

    // The scene stays until it is destroyed. A test that opens several in turn has to destroy each
    // one and turn a frame before the next.
    static Engine::SceneObject& Open(const std::string& scene) {
        Engine::SceneObject& root = Engine::Global<Engine::Scene>().Root();
        Engine::SceneObject& gallery = *Engine::Global<Engine::Templates>().Instantiate("Scenes/" + scene, root);
        Frame(3);
        return gallery;
    }
    // Puts a space after each name, so a comparison with "menu " holds only if that page alone is
    // active; a second one would make the string longer.
    static std::string OpenPages(const Engine::SceneObject& gallery) {
        std::string names;
        const Engine::SceneObject& pages = *gallery.Find("Safe area/Pages");
        for (int i = 0; i < pages.ChildCount(); ++i) {
            if (pages.Child(i)->IsActive()) names += pages.Child(i)->Name() + " ";
        }
        return names;
    }
    // Compares whole texts, not parts of them, and does not ask whether a text is active.
    static bool Says(const Engine::SceneObject& object, const std::string& words) {
        return std::ranges::any_of(object.GetAllBelow<SpriteText>(),
                                   [&](const SpriteText* text) { return text->Text() == words; });
    }
};

TEST_F(GalleryTest, EveryPageHasItsPicturesAndStyles) {
    for (const GalleryPage& page : GalleryPages()) {
        SCOPED_TRACE(page.name);
        // A new capture for each page keeps the errors of one page from being laid at the door of
        // the next.
        const LogCapture log;
        Engine::SceneObject& gallery = Open("gallery/" + page.name);
        EXPECT_EQ(OpenPages(gallery), page.name + " ");
        for (const SpriteBase* sprite : gallery.GetAllBelow<SpriteBase>()) {
            // A sprite may name no texture, but one that is named must have been found.
            EXPECT_TRUE(sprite->textureName.empty() || sprite->RealTex()) << sprite->textureName;
        }
        EXPECT_EQ(log.Errors(), std::vector<std::string>{});
        gallery.Destroy();
        Frame();
    }
}

TEST_F(GalleryTest, PagesFollowASwipe) {
    const std::string first = GalleryPages()[0].name + " ";
    const std::string second = GalleryPages()[1].name + " ";
    const Engine::SceneObject& gallery = Open("gallery");
    EXPECT_EQ(OpenPages(gallery), first);
    // Goes through the middle, as a finger would: from 300 to -100 the points are 300, 100 and
    // -100. The 60 frames after lifting let the page settle.
    const auto swipe = [](float from, float to) {
        Press({from, -900});
        MoveTo({(from + to) / 2, -900});
        MoveTo({to, -900});
        Lift();
        Frame(60);
    };
    swipe(300, -100);
    EXPECT_EQ(OpenPages(gallery), second);
    swipe(-300, 100);
    EXPECT_EQ(OpenPages(gallery), first);
    swipe(-300, 100);
    EXPECT_EQ(OpenPages(gallery), first) << "there is nothing before the first";
}

TEST_F(GalleryTest, BackFromAFirstPageLeavesNoEmptyOne) {
    // Gives the search scene a name under "gallery/", so that the loop can open it in the same way
    // as the menu.
    Engine::Global<Engine::Templates>().Register("Scenes/gallery/search", BuildSearchViewScene);
    for (const char* scene : {"gallery/menu", "gallery/search"}) {
        Engine::SceneObject& gallery = Open(scene);
        Frame(30);
        Panel& panel = *gallery.GetBelow<Panel>();
        EXPECT_TRUE(panel.IsOpened()) << scene;
        panel.OnBackButtonPressed();
        // The page does start to close; what counts is that 60 frames later it is open again,
        // since nothing lies below it.
        EXPECT_TRUE(panel.IsClosing()) << scene;
        Frame(60);
        EXPECT_TRUE(panel.IsOpened()) << scene;
        gallery.Destroy();
        Frame();
    }
}

TEST_F(GalleryTest, TheKeyClearsASearch) {
    Engine::Global<Engine::Templates>().Register("Scenes/gallery/search", BuildSearchViewScene);
    const Engine::SceneObject& gallery = Open("gallery/search");
    Frame(30);
    EditText& field = *gallery.GetBelow<EditText>();
    field.SetText("mars");
    Frame(2);
    // Makes sure that the search took effect; otherwise the check for "Sun" at the end would say
    // nothing about the key.
    ASSERT_TRUE(Says(gallery, "Mars"));
    Engine::Global<HardwareInputManager>().BackPressed();
    Frame(2);
    EXPECT_EQ(field.GetText(), "");
    EXPECT_TRUE(Says(gallery, "Sun"));
}

// Without a listener the key leaves the application.
TEST_F(GalleryTest, TheKeyClosesAnOpenPageAndOnlyThenLeaves) {
    // A reference to the global event and not a copy, so Empty() tells of the listeners at the
    // moment it is asked.
    const auto& back = Engine::Global<HardwareInputManager>().BackPressed;
    const Engine::SceneObject& gallery = Open("gallery/panels");
    EXPECT_TRUE(back.Empty());
    auto& settings = *gallery.Find("Safe area/Pages/panels/Content/Settings")->Get<Button>();
    settings.OnButtonClick(settings);
    Frame(60);
    const Panel& page = *gallery.Find("Panels")->GetBelow<Panel>();
    ASSERT_TRUE(page.IsOpened());
    back();
    Frame(60);
    EXPECT_TRUE(page.IsClosed());
    // Once the page has closed it must also have given up the key, or the next press would be
    // swallowed.
    EXPECT_TRUE(back.Empty());
}

TEST_F(GalleryTest, TheKeyLeadsFromOnePageToTheOneBelow) {
    const auto& back = Engine::Global<HardwareInputManager>().BackPressed;
    const Engine::SceneObject& gallery = Open("gallery/panels");
    // Calls the handler of the button directly, so it does not matter whether the button is within
    // reach of a touch.
    const auto press = [](const Engine::SceneObject& button) {
        button.Get<Button>()->OnButtonClick(*button.Get<Button>());
        Frame(60);
    };
    press(*gallery.Find("Safe area/Pages/panels/Content/Settings"));
    const Panel& settings = *gallery.Find("Panels")->GetBelow<Panel>();
    for (Button* button : settings.Object().GetAllBelow<Button>()) {
        if (button->Name() == "Reminders") press(button->Object());
    }
    const Panel& reminders = *gallery.Find("Panels")->GetAllBelow<Panel>().back();
    // The last panel is taken for the uppermost. If the button had opened nothing, that would be
    // the settings again, which the comparison rules out.
    ASSERT_TRUE(reminders.IsOpened() && &reminders != &settings);
    // Both presses come without a frame between them. The second must not fall through to the
    // settings, which are still open below.
    for (int i = 0; i < 2; ++i) back();  // the second one comes while the page still goes
    Frame(60);
    EXPECT_TRUE(reminders.IsClosed());
    EXPECT_TRUE(settings.IsOpened());
    back();
    Frame(60);
    EXPECT_TRUE(settings.IsClosed());
}

TEST_F(GalleryTest, SendsOnePictureForTwoQuickTaps) {
    Engine::RenderTest::TestWindow();
    auto& share = *Open("gallery/sharing").Find("Safe area/Pages/sharing/Content/Share")->Get<Button>();
    // Counts the recorded calls of that name, so it can be asked again at any time.
    const auto sent = [] {
        const auto& calls = Engine::Global<Engine::SimulatedDevice>().Calls();
        return std::ranges::count(calls, "ShareSheet.Open", &Engine::SimulatedDevice::Call::name);
    };
    share.OnButtonClick(share);
    Frame();
    // Only one frame after the first tap, while the first picture may still be on its way.
    share.OnButtonClick(share);
    WaitFor([&] { return sent() > 0; });
    // Leaves time for a second picture to arrive; without these frames the count could be 1 just
    // because it was early.
    Frame(10);
    EXPECT_EQ(sent(), 1);
}

TEST_F(GalleryTest, WhoMayNotKeepAPictureIsAskedOnce) {
    Engine::RenderTest::TestWindow();
    const Engine::SceneObject& page = *Open("gallery/sharing").Find("Safe area/Pages/sharing/Content");
    int questions = 0;
    // Stands in for the user: it counts the question and picks the last choice, which of two is
    // index 1.
    Engine::Global<Engine::SimulatedDevice>().ask = [&](const auto&, const auto& choices) {
        ++questions;
        return static_cast<int>(choices.size()) - 1;  // no
    };
    auto& keep = *page.Find("Keep")->Get<Button>();
    keep.OnButtonClick(keep);
    EXPECT_TRUE(WaitFor([&] { return Says(page, "Gallery: not allowed"); }));
    EXPECT_EQ(questions, 1);
}

TEST_F(GalleryTest, AnAlertLiesAboveTheFields) {
    const Engine::SceneObject& page = *Open("gallery/speech").Find("Safe area/Pages/speech/Content");
    EditText& field = *page.GetBelow<EditText>();
    // Puts the keyboard away after looking, so that each call starts with a field out of focus and
    // the next result does not depend on the last.
    const auto takesATouch = [&] {
        Tap(field.Position());
        const bool isFocused = field.GetFocus();
        field.TurnKeyboard(false);
        return isFocused;
    };
    ASSERT_TRUE(takesATouch());
    auto& listen = *page.Find("Listen")->Get<Button>();
    listen.OnButtonClick(listen);
    Frame(30);
    // The same tap at the same place as before; only the alert that now lies above can have kept
    // it from the field.
    EXPECT_FALSE(takesATouch());
    Frame(600);  // it understood, and closes
    EXPECT_TRUE(takesATouch());
}

TEST_F(GalleryTest, TheKeyLeadsBackThroughThePagesOfAMenu) {
    const auto& back = Engine::Global<HardwareInputManager>().BackPressed;
    const Engine::SceneObject& gallery = Open("gallery/menu");
    Frame(30);
    EXPECT_TRUE(back.Empty());
    auto& menu = *gallery.GetBelow<Menu::NewMenuView>();
    const auto* first = menu.CurrentTab();
    menu.OpenItem("Texts");
    Frame(60);
    for (int i = 0; i < 2; ++i) {  // the second press comes while the page slides
        // Even during the slide somebody must listen, or the second press would leave the
        // application.
        ASSERT_FALSE(back.Empty());
        back();
        Frame(2);
    }
    Frame(60);
    // Compares addresses: the menu must be back on the very tab it started with.
    EXPECT_EQ(menu.CurrentTab(), first);
    EXPECT_TRUE(menu.IsOpened());
    EXPECT_TRUE(back.Empty());
}

TEST_F(GalleryTest, APictureThatIsForgottenStaysAway) {
    namespace Files = Engine::Files;
    const std::string path = Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(), "gallery/earth.jpg");
    const Engine::SceneObject& page = *Open("gallery/server").Find("Safe area/Pages/server/Content");
    const Engine::SceneObject& picture = *page.Find("Picture/Shown");
    // The folder may not be there yet in a fresh cache, and the write needs it.
    ASSERT_TRUE(Files::MakeFolder(std::filesystem::path(path).parent_path()));
    ASSERT_TRUE(Files::Write(path, Engine::EncodePng(Engine::Image{.width = 1, .height = 1, .pixels = {1, 2, 3, 4}})));
    // Reports the file as loaded without any transfer; the picture is then read from the path
    // written above.
    const auto arrive = [&] {
        RemoteFileLoader::Instance()->CreateRemoteFile("", path).Completed(RemoteFile::LoadStatus::Complete);
    };
    arrive();
    EXPECT_TRUE(WaitFor([&] { return picture.IsActive(); }));
    // No frame passes between this second arrival and the press on Forget, so whatever the arrival
    // set going is still under way and must not bring the picture back.
    arrive();
    auto& forget = *page.Find("Forget")->Get<Button>();
    forget.OnButtonClick(forget);
    WaitFor(Engine::Frames(200));
    EXPECT_FALSE(picture.IsActive());
    EXPECT_TRUE(Says(page, "Nothing is here"));
}

TEST_F(GalleryTest, WhoRefusedToSignInMayAllowItTheNextTime) {
    const Engine::SceneObject& gallery = Open("gallery/server");
    // Presses the button, answers the question with the named choice and returns whether somebody
    // is signed in afterwards.
    const auto answer = [&](const char* choice) {
        auto& signIn = *gallery.Find("Safe area/Pages/server/Content/Sign in")->Get<Button>();
        signIn.OnButtonClick(signIn);
        Frame(30);
        for (Button* button : gallery.GetAllBelow<Button>()) {
            if (button->Name() == choice) Tap(button->Position());
        }
        Frame(30);
        return !Says(gallery, "Nobody is signed in");
    };
    EXPECT_FALSE(answer("ButtonCancel"));
    // The refusal before must not be remembered: the same button has to ask again, or there would
    // be no "ButtonOk" to tap.
    EXPECT_TRUE(answer("ButtonOk"));
}

}  // namespace
}  // namespace Tovu::Interface
