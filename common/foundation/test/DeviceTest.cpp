/*
 * Checks what the application learns from the device and asks of it: screen size and turning,
 * frame rate, scale and safe edges of the interface, permissions and leaving. Screen tests set a
 * simulated screen through SetScreen and read the results, turning frames by hand where a change
 * is noticed from one frame to the next. Permission answers also arrive through frames, so those
 * tests need a Dispatcher before the first request.
 */
#include "common/foundation/device/Device.h"

#include "common/foundation/device/AndroidPermissions.h"
#include "common/foundation/device/DeviceCamera.h"
#include "common/foundation/device/Orientation.h"
#include "common/foundation/device/PixelScale.h"
#include "common/foundation/device/SafeZones.h"
#include "common/foundation/startup/ApplicationQuit.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "engine/base/Screen.h"
#include "engine/host/Host.h"

namespace Tovu {
namespace {

using Engine::Global;
using Engine::Insets;
using Engine::PermissionAnswer;
using Engine::Screen;

class DeviceTest : public ServicesTest {
protected:
    // Another device, or the same one held in another way.
    void SetScreen(int width, int height, float density, const Insets& insets = {}) {
        // Starts anew before the size is set, since the screen is itself a global and values
        // worked out for the former one must not linger.
        Reset();
        Global<Screen>().Set(width, height, density, insets);
    }
};

TEST_F(DeviceTest, ATabletHasAShortSideOfFiveInches) {
    // 1600 pixels at 320 per inch are exactly 5 inches, which still counts; 1080 at 400 are 2.7.
    SetScreen(1600, 2560, 320);
    EXPECT_TRUE(Global<Device>().IsTablet());
    SetScreen(1080, 2340, 400);
    EXPECT_FALSE(Global<Device>().IsTablet());
    // A density of 0 gives no size in inches, and the device then counts as no tablet.
    SetScreen(1600, 2560, 0);
    EXPECT_FALSE(Global<Device>().IsTablet());
}

TEST_F(DeviceTest, TellsOnceThatTheScreenWasTurned) {
    SetScreen(1080, 2340, 420);
    int turns = 0;
    Orientation::Instance()->OrientationChanged.Add([&] { ++turns; });
    // The first frame has nothing to compare with and must not report a turn.
    Frame();
    EXPECT_EQ(turns, 0);
    Global<Screen>().Turn();
    Frame();
    Frame();
    EXPECT_EQ(turns, 1);
    // The screen stays wider than high and just the height goes from 1080 to 1000, yet this is
    // reported too.
    Global<Screen>().Set(2340, 1000, 420, {});
    Frame();
    EXPECT_EQ(turns, 2) << "a window may change one side alone";
}

TEST_F(DeviceTest, DescribesItself) {
    SetScreen(1080, 2340, 420);
    const std::string text = Global<Device>().GetDeviceDescription();
    EXPECT_TRUE(text.starts_with("OS: " + Phone().facts.systemName + "\nModel: " + Phone().facts.model + "\n"));
    EXPECT_NE(text.find("\nResolution: 1080x2340\nDisplay Resolution: 1080x2340\nDPI: 420\n"), text.npos) << text;
    EXPECT_NE(text.find("\nVersion : com.tovuworks.quenvar 0.1.0 "), text.npos) << text;
}

TEST_F(DeviceTest, QualityFollowsTheFrameRate) {
    Device& device = Global<Device>();
    int changes = 0;
    const auto token = device.OnQualityChanged.Subscribe([&] { ++changes; });
    EXPECT_EQ(device.Quality(), 100);
    EXPECT_EQ(device.Quality(), 100);
    // Two readings, one report: the event is raised when the value is first settled, not each time
    // it is read.
    EXPECT_EQ(changes, 1);

    auto& control = Global<Engine::Scene>().Add("Quality").Add<DeviceFPSQuality>();
    const auto run = [](int frames, double seconds) {
        // A fixed step makes the measured frame rate independent of the speed of the machine.
        Global<Engine::Clock>().SetFixedStep(seconds);
        for (int i = 0; i < frames; ++i) Frame();
    };
    run(20, 1 / 60.);  // the first frame has none before it
    EXPECT_EQ(device.Quality(), 6);
    // The 20 frames before hold 19 intervals; this one completes the twentieth, and the quality
    // rises from 6 to 7.
    run(1, 1 / 60.);
    EXPECT_EQ(device.Quality(), 7);
    // Five slow frames are forgiven, and the sixth below takes the quality to 0 at once.
    run(5, 0.3);
    EXPECT_EQ(device.Quality(), 7);
    run(1, 0.3);
    EXPECT_EQ(device.Quality(), 0);
    run(30, 1 / 60.);
    const int quality = device.Quality();
    EXPECT_GT(quality, 0);
    // Speed is judged against the target: at 10 frames a second, steps of 0.1 seconds are no
    // reason to lower the quality.
    Global<Engine::Host>().SetTargetFrameRate(10);
    run(100, 0.1);
    EXPECT_EQ(device.Quality(), quality);
    // A test quality wins over the measurement, even during a slow frame.
    control.testQuality = 3;
    run(1, 0.3);
    EXPECT_EQ(device.Quality(), 3);
}

TEST_F(DeviceTest, PointsOfTheDesignFollowTheScreen) {
    SetScreen(1080, 2340, 420);
    EXPECT_NEAR(NotRoundedPixelScale(0), 2.738, 5e-4);
    EXPECT_NEAR(NotRoundedPixelScale(1), 2.844, 5e-4);
    EXPECT_EQ(PixelScale(0), 3);
    SetSupportedScales({1, 1.5f, 2, 2.5f, 3, 4});
    // The nearest supported scale is taken: 2.738 is 0.238 from 2.5 and 0.262 from 3, while 2.844
    // lies nearer to 3.
    EXPECT_EQ(PixelScale(0), 2.5f);
    EXPECT_EQ(PixelScale(1), 3);

    SetScreen(1080, 2340, 0);
    EXPECT_EQ(PixelScale(0), 1);
    EXPECT_EQ(PixelScale(1), 1.5f);
}

TEST_F(DeviceTest, TheInterfaceKeepsOffTheEdges) {
    struct Case {
        int width, height;
        Insets reported;
        std::string model;
        Insets expected;
    };
    // Expected values are whole pixels. A reported top of 100 becomes 100 * 36 / 44 = 81.8, cut to
    // 81. With nothing reported, a wide screen keeps the same 32 free on both sides.
    const std::vector<Case> cases{
        // A status bar of 20 points, 2 pixels each, over a whole screen; the design takes 36 / 44 of it.
        {720, 1560, {}, "", {.top = 32}},
        {1560, 720, {}, "", {.right = 32, .left = 32}},
        {720, 1560, {.top = 100, .bottom = 34}, "", {.top = 81, .bottom = 28}},
        {1560, 720, {.right = 50, .bottom = 21, .left = 100}, "", {.right = 40, .bottom = 21, .left = 81}},
        {720, 1560, {}, "HUAWEI JSN-L21", {.top = 69}},
    };
    for (const Case& c : cases) {
        SetScreen(c.width, c.height, 280, c.reported);
        // Must follow SetScreen, which replaces the phone and its facts.
        if (!c.model.empty()) Phone().facts.model = c.model;
        EXPECT_EQ(PixelScale(1), 2);
        EXPECT_EQ(GetInterfaceSafeZoneInsets(), c.expected) << c.width << " " << c.model;
    }
}

class PermissionsTest : public ServicesTest {
protected:
    // Work handed over while there is no Dispatcher is lost, so it has to exist before the first
    // request.
    PermissionsTest() { Dispatcher::Instance(); }
};

TEST_F(PermissionsTest, EachRequestGetsItsOwnAnswer) {
    struct Watch : Engine::Component {
        std::string calls;
        void OnPause(bool paused) override { calls += paused ? "pause " : "resume "; }
    };
    Watch& watch = Global<Engine::Scene>().Add("Watch").Add<Watch>();
    DeviceCamera camera;
    Texts answers;
    EXPECT_FALSE(camera.IsAuthorizationGranted());
    AndroidPermissions::Request(AndroidPermissions::FineLocation(), [&](PermissionAnswer answer) {
        answers.push_back(answer == PermissionAnswer::Granted ? "location" : "no location");
        // Changes the phone's reply once location has been granted, so that the camera requests
        // below are refused.
        Phone().answers.permission = PermissionAnswer::Denied;
    });
    Frame();
    Frame();
    for (const char* name : {"first", "second"}) {
        camera.RequestAuthorization(
            [&, name](bool granted) { answers.push_back(std::string(name) + (granted ? " granted" : " refused")); });
    }
    camera.RequestAuthorization({});  // nobody has to listen
    // Asking alone answers nothing; the camera's answers come with the next frames.
    EXPECT_EQ(answers, Texts{"location"});
    Frame();
    Frame();
    EXPECT_EQ(answers, (Texts{"location", "first refused", "second refused"}));
    EXPECT_TRUE(watch.calls.starts_with("pause resume ")) << watch.calls;
    EXPECT_FALSE(camera.IsAuthorizationGranted());
    EXPECT_TRUE(AndroidPermissions::Has(AndroidPermissions::FineLocation()));
    EXPECT_EQ(camera.FieldOfView("Rear camera"), 60);
    EXPECT_TRUE(log_.Errors().empty());
}

TEST_F(ServicesTest, QuittingMayBeRefused) {
    auto& quit = Global<ApplicationQuit>();
    // Listeners share one bool by reference, and a single one can forbid quitting by clearing it.
    auto token = quit.CanQuit.Subscribe([](bool& canQuit) { canQuit = false; });
    quit.Quit();
    EXPECT_TRUE(Asked("SystemActions.MoveToBack").empty());
    token.Cancel();
    int asked = 0;
    quit.CanQuit.Add([&](bool&) { ++asked; });
    quit.Quit();
    quit.Quit();
    EXPECT_EQ(Asked("SystemActions.MoveToBack").size(), 2u);
    // Once quitting has been allowed, the second Quit goes ahead without asking the listeners
    // again.
    EXPECT_EQ(asked, 1) << "nobody has anything against it any more";
}

}  // namespace
}  // namespace Tovu
