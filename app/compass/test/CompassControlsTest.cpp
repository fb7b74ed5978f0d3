/*
 * Drives the compass switches, the calibration page, the bar for turning by hand and the AR target
 * in a simulated scene. A tap on a check box reaches the tab controller and through it the sphere;
 * the tests then compare the state of the sphere with what the controls show. Readings of the
 * phone come from the answers of SimulatedDevice, which a test sets before the frames that should
 * use them. A change of view runs over several frames, so its result is read after a wait of 60.
 */
#include "app/compass/controls/CalibrationView.h"
#include "app/compass/controls/CompassSwitches.h"
#include "app/compass/controls/VisualCalibration.h"
#include "app/compass/orientation/ARTarget.h"
#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/device/DeviceCamera.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/LogCapture.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/render/test/RenderFixture.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;
using Interface::AnimatedTabControl;

class CompassControlsTest : public Interface::InterfaceTest {
protected:
    void SetUp() override { Start(); }

    // Begins anew with what was stored.
    void Start() {
        // Tests call Start again to play a restart. The folder must be set before States is made,
        // because States begins with the values stored there.
        InterfaceTest::SetUp();
        Global<Engine::Folders>().KeepAllIn(data.Path());
        Dispatcher::Instance();
        Initializer::ServiceInitializer::RegisterInstance<DeviceCamera>(std::make_shared<DeviceCamera>());
        auto& scene = Global<Engine::Scene>();
        scene.Add("Services").Add<ServiceProvider>();
        sphere = scene.Root().Instantiate(BuildCompass, "Sky").Get<CompassController>();
        states = std::make_unique<States>();
        auto& object = root->Object().Instantiate(MakeCompassSwitches(*sphere, *states), "Switches");
        object.Get<Interface::Control>()->SetForcedScaleRecursive(1);
        tabs = object.Get<UI::CompassTabController>();
        Frame(40);
    }

    // The box is searched at any depth below the bar and used unchecked, so the name must be that
    // of an existing one. Two frames let the tap arrive but are too few for a change of view to
    // end.
    void Choose(const AnimatedTabControl& bar, const std::string& name) {
        Tap(Interface::GetChildRecursively<Interface::CheckBox>(bar, name)->Position());
        Frame(2);
    }
    // Joins both halves of the view, so that one comparison checks them together: inside with the
    // gyro compass on gives "inside device".
    std::string View() const {
        return std::string(sphere->InsideMode() ? "inside" : "outside") +
               (sphere->GyroCompassOn() ? " device" : " hand");
    }

    // Lives as long as the fixture, not as one Start, which is why choices survive the restart.
    Engine::TemporaryFolder data;
    LogCapture log;  // most tests have nothing to draw with
    // This and tabs point into what Start built last, so they must be read anew after each call.
    CompassController* sphere = nullptr;
    std::unique_ptr<States> states;
    UI::CompassTabController* tabs = nullptr;
};

TEST_F(CompassControlsTest, GridAndHorizonAreRemembered) {
    EXPECT_EQ(States().GridMode, "GridAzimuthal");
    EXPECT_EQ(States().UnderHorizonMode, "All");
    EXPECT_TRUE(sphere->GridOn());

    Choose(*tabs->gridMode, "GridEquatorial");
    EXPECT_TRUE(sphere->IsGridEquatorial());
    Choose(*tabs->gridMode, "GridNone");
    Choose(*tabs->underHorizonMode, "Above");
    // Moves the view off its default before the restart. The grid and the horizon come back as
    // chosen, but the view begins as "outside hand" again.
    Choose(*tabs->compassMode, "Compass");
    Start();
    EXPECT_FALSE(sphere->GridOn());
    EXPECT_TRUE(sphere->UpperHalfOnly());
    EXPECT_EQ(tabs->gridMode->Selected, "GridNone");
    EXPECT_EQ(View(), "outside hand");

    // A stored name that no switch has must lead back to the default grid.
    States damaged;
    damaged.GridMode = "GridOfOldTimes";
    damaged.Save();
    Start();
    EXPECT_EQ(tabs->GridMode(), "GridAzimuthal");
}

TEST_F(CompassControlsTest, TheViewChangesOnceAtATime) {
    Choose(*tabs->compassMode, "AR");
    Choose(*tabs->compassMode, "CompassHand");  // while the first change still runs
    EXPECT_FALSE(tabs->compassMode->slider->MouseControl()) << "a drag would choose, too";
    Choose(*tabs->gridMode, "GridNone");  // this one is no part of it
    // The second tap came during the change and is dropped, not queued: after the wait the view is
    // still the one of the first.
    Frame(60);
    EXPECT_EQ(View(), "inside device");
    EXPECT_TRUE(tabs->compassMode->slider->MouseControl());
    EXPECT_EQ(tabs->compassMode->Selected, "AR");
    EXPECT_FALSE(sphere->GridOn());
    // AR is already selected here, so this tap starts no change that could block the next one.
    Choose(*tabs->compassMode, "AR");
    Choose(*tabs->compassMode, "CompassHand");
    Frame(60);
    EXPECT_EQ(View(), "outside hand");
}

TEST_F(CompassControlsTest, WithoutTheCameraTheViewStays) {
    // Must stand before the tap, since choosing AR is what asks for the camera. After the refusal
    // the bar has to return to the old tab, and the alert comes once, not once a frame.
    Global<Engine::SimulatedDevice>().answers.permission = Engine::PermissionAnswer::Denied;
    int alerts = 0;
    sphere->realityPlane->CameraUnavailable = [&](const auto&) { ++alerts; };
    Choose(*tabs->compassMode, "AR");
    Frame(60);
    EXPECT_EQ(View(), "outside hand");
    EXPECT_EQ(tabs->compassMode->Selected, "CompassHand");
    EXPECT_EQ(alerts, 1);
}

TEST_F(CompassControlsTest, TheTurnByHandShowsWhileItIsInUse) {
    auto& object = root->Object().Instantiate(UI::Controls::MakeVisualCalibration(*sphere, *tabs), "Calibration");
    object.Get<Interface::Control>()->SetForcedScaleRecursive(1);
    const auto& bar = *object.Get<UI::Controls::VisualCalibrationController>()->visualCalibration;
    // Runs a frame before looking, because the bar takes up a new state only with the next update.
    const auto isShown = [&] {
        Frame();
        return bar.Object().IsActiveInHierarchy();
    };
    Choose(*tabs->compassMode, "AR");
    Frame(60);
    EXPECT_FALSE(isShown());
    sphere->CalibrationStatusEvent(true);
    EXPECT_TRUE(isShown());
    Tap(bar.resetButton->Position());
    EXPECT_FALSE(isShown());
    sphere->CalibrationStatusEvent(true);
    EXPECT_TRUE(isShown());
    Global<Engine::Scene>().Pause(true);
    Global<Engine::Scene>().Pause(false);
    EXPECT_FALSE(isShown()) << "the phone may have been turned meanwhile";
}

TEST_F(CompassControlsTest, ThePageShowsHeadingAndAccuracy) {
    auto& view = *root->Object().Instantiate(BuildCalibrationView, "Page").Get<CalibrationView>();
    auto& answers = Global<Engine::SimulatedDevice>().answers;
    view.Open();
    // 359.7 rounds to 360, which has to be written as 0. The space in the expected text matters:
    // "360°" also ends with "0°", but not with " 0°".
    for (const auto& [azimuth, text] : {std::pair{270.0f, " 270°"}, {359.7f, " 0°"}}) {
        answers.attitude = Engine::SimulatedDevice::Attitude(azimuth, 0, 0);
        Frame(60);
        EXPECT_TRUE(view.angle->Text().ends_with(text)) << view.angle->Text();
    }
    // Kept for comparison, so the test needs to know only that the wording changes, not what it
    // is.
    const std::string high = view.sensorValue->Text();
    answers.magneticAccuracy = 2;
    Frame();
    EXPECT_NE(view.sensorValue->Text(), high);
    EXPECT_EQ(view.sensorValue->colorTag, "AccuracyLowColor");
}

TEST_F(CompassControlsTest, TheGlowOnThePageStaysBelowTheSun) {
    Engine::RenderTest::TestWindow();
    Global<Engine::Folders>().SetBuiltInResources(Engine::Folders::Shipped());
    ServiceProvider::LocationProvider()->SetCurrentLocation({46.5, 8, 0});
    ServiceProvider::TimeProvider()->SetJd(2461213.25);  // the Sun stands at 292°
    auto& view = *root->Object().Instantiate(BuildCalibrationView, "Page").Get<CalibrationView>();
    view.Open();
    // How much redder the sky is at the right than at the left.
    const auto glowAtRight = [&](float heading) {
        Global<Engine::SimulatedDevice>().answers.attitude = Engine::SimulatedDevice::Attitude(heading, 0, 0);
        Frame(60);
        auto& camera = *view.Object().GetBelow<Engine::Camera>();
        camera.Render();
        auto& graphics = Global<Engine::Graphics>();
        // ReadPixels takes the current target, so the camera's own is set for the reading and
        // released afterwards.
        graphics.SetTarget(camera.Target());
        const Engine::Image picture = graphics.ReadPixels();
        graphics.SetTarget(nullptr);
        // Both samples lie in the same row, a quarter of the width from either side, so the
        // difference in red comes from left and right and not from height.
        const int quarter = picture.width / 4;
        return picture.At(3 * quarter, 3 * quarter)[0] - picture.At(quarter, 3 * quarter)[0];
    };
    // The headings lie 60° to either side of the Sun: at 232 it is to the right (292 - 232) and
    // the difference is positive, at 352 it is to the left and the sign turns.
    EXPECT_GT(glowAtRight(232), 20);
    EXPECT_LT(glowAtRight(352), -20);
}

TEST_F(CompassControlsTest, TheTargetWritesNorthAsZero) {
    auto& target = *root->Object().Instantiate(UI::Controls::BuildARTarget, "Target").Get<UI::Controls::ARTarget>();
    target.SetAzimuth(359.7f);
    EXPECT_TRUE(target.azimuthText->Text().ends_with(" 0°")) << target.azimuthText->Text();
}

}  // namespace
}  // namespace Tovu::Quenvar
