/*
 * Tests the camera picture, the video player and the film reader without real hardware. The
 * simulated device supplies attitude and video, and the global clock supplies the time of day that
 * the camera picture depends on. Most answers need a frame to arrive, so the tests run one between
 * asking and looking. Pixels are read back through the global Graphics, from a texture that was
 * made its target.
 */
#include "engine/device/CameraPicture.h"
#include "engine/scene/test/Frames.h"

#include "engine/device/DeviceServices.h"
#include "engine/device/Film.h"
#include "engine/device/Permissions.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/device/VideoPlayer.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

class MovingPicturesTest : public RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        Global<Folders>().SetPersistent(folder.Path());
        Global<Clock>().SetFixedStep(0.1);
        Global<Clock>().SetUtc(Clock::TimePoint(std::chrono::hours(24 * 20625 + 12)));  // noon in June
    }

    std::shared_ptr<CameraPicture> Open(const std::string& name) {
        return Global<DeviceServices>().cameras.Open(name, 640, 360);
    }
    static void Frame() { RunFrames(1); }
    // What stands there once the picture is upright: x to the right and y up, -1 to 1.
    static std::string See(const CameraPicture& view, Vector2 place) {
        Frame();
        const auto texture = std::dynamic_pointer_cast<RenderTexture>(view.GetTexture());
        Global<Graphics>().SetTarget(texture);
        const Image image = Global<Graphics>().ReadPixels();
        // Back to the default target, so that later drawing does not end up in the camera's
        // texture.
        Global<Graphics>().SetTarget(nullptr);
        const float turn = static_cast<float>(view.Rotation());
        Vector2 at = (Quaternion::AngleAxis(turn, {0, 0, 1}) * Vector3(place)).XY();
        if (view.IsMirrored()) at.y = -at.y;
        const std::uint8_t* pixel = image.At(static_cast<int>(320 + at.x * 319), static_cast<int>(180 + at.y * 179));
        if (pixel[0] > 2 * pixel[1]) return "post";
        return pixel[2] > pixel[1] ? "sky" : "plain";
    }

    TemporaryFolder folder;
};

TEST_F(MovingPicturesTest, ACameraNeedsThePermission) {
    EXPECT_EQ(Open("Rear camera"), nullptr);
    Global<DeviceServices>().permissions.Request({"android.permission.CAMERA"}, 1, [](int, PermissionAnswer) {});
    Frame();
    EXPECT_NE(Open("Rear camera"), nullptr);
    // The permission does not help with a name that the device does not know.
    EXPECT_EQ(Open("Third camera"), nullptr);
}

TEST_F(MovingPicturesTest, ACameraShowsWhereTheDeviceIsAimedInEachOrientation) {
    // Four turns of the screen with the last flag off, then four with it on. The simulated device
    // is held at the matching angle, so the upright view must look the same in each round.
    for (int i = 0; i < 8; ++i) {
        CameraPicture view({"Rear camera", false, 66, i >= 4}, 640, 360);
        const int turns = static_cast<int>(Global<Screen>().Orientation());
        const auto hold = [&](float azimuth, float altitude) {
            Global<SimulatedDevice>().answers.attitude =
                SimulatedDevice::Attitude(azimuth, altitude, 90 * static_cast<float>(turns));
        };
        hold(0, 0);
        EXPECT_EQ(See(view, {0, 0.9f}), "sky") << turns;
        EXPECT_EQ(See(view, {0, -0.9f}), "plain") << turns;
        hold(0, 3);
        EXPECT_EQ(See(view, {0, 0}), "post") << turns;
        hold(-10, 3);  // the north lies to the right
        EXPECT_EQ(See(view, {0, 0}), "sky") << turns;
        // Ten degrees off the axis lie at tan 10° / tan 33° = 0.27 of the half width, as 66
        // degrees span the long side. When the short side lies across, the same distance is 16/9
        // as much of it, 0.48.
        const float reach =
            std::tan(10 * std::numbers::pi_v<float> / 180) / std::tan(33 * std::numbers::pi_v<float> / 180);
        EXPECT_EQ(See(view, {turns % 2 == 0 ? reach * 16 / 9 : reach, 0}), "post") << turns;
        Global<Screen>().Turn();
    }
}

TEST_F(MovingPicturesTest, ACameraDrawsOnlyWhatHasChanged) {
    const CameraPicture view({"Rear camera", false, 66}, 64, 36);
    auto material = std::make_shared<Material>("Sprite");
    material->SetMainTexture(view.GetTexture());
    AddSprite(Root(), {}, {64, 36}, kWhite, material);
    auto& phone = Global<SimulatedDevice>().answers;
    const auto draws = [] {
        Frame();
        return Global<Graphics>().DrawFrame();
    };
    // The first frame has to draw. After that DrawFrame returns true only when attitude or time
    // has changed the picture.
    EXPECT_TRUE(draws());
    EXPECT_FALSE(draws());
    phone.attitude = SimulatedDevice::Attitude(10, 0, 0);
    EXPECT_TRUE(draws());
    EXPECT_FALSE(draws());
    const std::string before = (Draw(), At(0, 10));
    // The graphics lose their contents here, and although nothing else has changed the camera must
    // paint its picture again.
    Global<Graphics>().ForgetAll();
    Frame();
    EXPECT_EQ((Draw(), At(0, 10)), before);
    Global<Clock>().SetUtc(Clock::TimePoint(std::chrono::hours(24 * 20625 + 24)));
    EXPECT_TRUE(draws());
}

TEST_F(MovingPicturesTest, AVideoAnswersInALaterFrameAndPlaysIntoATexture) {
    VideoPlayer& player = Root().AddChild("video").Add<VideoPlayer>();
    std::string heard;
    player.Prepared.Add([&] { heard += "prepared "; });
    player.Failed.Add([&](const std::string& message) { heard += message + " "; });
    player.SetAddress("file:///test.mp4");
    const auto prepare = [&] {
        player.Prepare();
        // Prepare itself must not report anything yet; listeners hear of it in the frame below.
        // The exchange empties the record for the next attempt.
        EXPECT_EQ(heard, "");
        Frame();
        return std::exchange(heard, "");
    };
    EXPECT_EQ(prepare(), "This device cannot play file:///test.mp4 ");

    Global<SimulatedDevice>().answers.video = std::make_shared<Texture>(Image{1, 1, 3, {0, 0, 255}});
    // The same player can be prepared again after a failure.
    EXPECT_EQ(prepare(), "prepared ");
    player.Play();
    Global<Graphics>().SetTarget(player.Picture());
    EXPECT_EQ(Global<Graphics>().ReadPixels().pixels, (std::vector<std::uint8_t>{0, 0, 255}));
}

TEST_F(MovingPicturesTest, AFilmShowsItsPicturesInTime) {
    const std::string content = *Files::Read(Engine::Folders::Shipped() + "/Video/Test_Color.mp4");
    const auto film = Film::Read(content);
    ASSERT_TRUE(film);
    EXPECT_EQ(film->Seconds(), 5);
    // Ten pictures in five seconds last half a second each, so the change from 0 to 1 comes at
    // 0.5. A time beyond the end, such as 60, gives the last picture.
    EXPECT_EQ(film->PictureAt(0.49), 0u);
    EXPECT_EQ(film->PictureAt(0.51), 1u);
    EXPECT_EQ(film->PictureAt(60), 9u);
    const Image picture = film->Picture(9).value();
    EXPECT_EQ(picture.width, 64);
    EXPECT_LT(picture.At(16, 16)[0], 20);   // blue
    EXPECT_GT(picture.At(48, 48)[0], 235);  // red
    // A file that breaks off must be refused as a whole, whether it ends at once or only near its
    // end.
    for (const std::size_t length : {0u, 20u, 4000u, 7700u}) EXPECT_FALSE(Film::Read(content.substr(0, length)));
}

}  // namespace
}  // namespace Engine
