/*
 * Gives a simulated phone a pose, lets frames pass and compares the heading, altitude and lean of
 * the compass's output with that pose. Facts about the phone are set before Open, which puts
 * SceneCore into the scene; the tests reach the compass through SceneCore::GyroCompass() after
 * that. Offsets of the gyroscope, declination and accuracy stand for what the sensors get wrong,
 * and the tests check how fast, or whether, the view makes up for it.
 */
#include "app/compass/orientation/GyroCompassRotation.h"
#include "app/compass/orientation/SceneCore.h"
#include "common/foundation/test/Fixture.h"
#include "mathlib/MathEx.h"

namespace Tovu {
namespace {

using Engine::Global;
using Engine::ScreenOrientation;
using Engine::SimulatedDevice;
using Engine::Vector3;

class OrientationTest : public ServicesTest {
protected:
    // The shares per frame expected below, such as 2 % or 40 %, hold for this step of a tenth of a
    // second.
    OrientationTest() { Global<Engine::Clock>().SetFixedStep(0.1); }

    void Run(int frames) {
        for (int i = 0; i < frames; ++i) Frame();
    }
    // The pose only waits in the simulated device; a frame has to follow before the view is read.
    void Hold(float azimuth, float altitude, float roll = 0) {
        Phone().answers.attitude = SimulatedDevice::Attitude(azimuth, altitude, roll);
    }
    // Where the middle of the screen points, and how far its right side leans down.
    struct View {
        double azimuth;
        double altitude;
        double lean;
    };
    static View Seen() {
        const Engine::Quaternion view = SceneCore::GyroCompass().OutputRotation();
        const Vector3 forward = view * Vector3{0, 0, 1};
        const Vector3 right = view * Vector3{1, 0, 0};
        const Vector3 up = view * Vector3{0, 1, 0};
        constexpr double degrees = MathLib::MathEx::Rad2Deg;
        // The azimuth is 0 along +z and 90 along +x. The lean is 0 while the right side is level
        // and 90 when it points straight down.
        return {MathLib::MathEx::Remainder(std::atan2(forward.x, forward.z) * degrees, 360.0),
                std::asin(forward.y) * degrees, std::atan2(-right.y, up.y) * degrees};
    }
    // Compares headings across north: 359.98 and 0 are 0.02 apart, not 359.98.
    static double Gap(double a, double b) { return std::abs(GyroCompassRotation::To180(static_cast<float>(a - b))); }

    void Open() { Global<Engine::Scene>().Add("Core").Add<SceneCore>(); }
};

TEST_F(OrientationTest, LooksWhereTheDeviceLooks) {
    Phone().answers.gyroHeadingOffset = 37;
    Phone().answers.magneticDeclination = 12;
    Open();
    for (const auto& [azimuth, altitude] : {std::pair{0.0f, 0.0f}, {90, 10}, {181, -35}, {275, 60}, {359, 85}}) {
        Hold(azimuth, altitude);
        // A reset lets the compass take its correction anew, so two frames are enough. Without it
        // the error would shrink slowly, as the next test shows.
        SceneCore::GyroCompass().Reset();
        Run(2);
        EXPECT_LT(Gap(Seen().azimuth, azimuth), 0.05) << azimuth;
        EXPECT_NEAR(Seen().altitude, altitude, 0.05);
        EXPECT_NEAR(Seen().lean, 0, 0.05);
    }
}

TEST_F(OrientationTest, FollowsTheFieldSlowlyOnceItIsAwake) {
    Phone().answers.gyroHeadingOffset = 5;
    Open();
    Hold(350, 20);
    Run(80);
    ASSERT_LT(Gap(Seen().azimuth, 350), 0.1);
    // The slip is 40 degrees. One frame takes 2 % off and leaves 39.2; ten more leave 39.2 *
    // 0.98^10, about 32.
    Phone().answers.gyroHeadingOffset = 45;  // the gyroscope slips
    Frame();
    const double gap = Gap(Seen().azimuth, 350);
    EXPECT_NEAR(gap, 40 * 0.98, 0.1);
    Run(10);
    EXPECT_NEAR(Gap(Seen().azimuth, 350), gap * std::pow(0.98, 10), 0.2);

    SceneCore::GyroCompass().Reset();
    Run(2);
    Phone().answers.gyroHeadingOffset = 85;
    Run(2);
    // Soon after a reset the compass still takes over the field quickly. At 2 % a frame, about 38
    // of the 40 degrees would remain after two frames.
    EXPECT_LT(Gap(Seen().azimuth, 350), 3) << "it is not awake yet";
}

TEST_F(OrientationTest, KeepsItsCorrectionWhileTheFieldIsUnusable) {
    Phone().answers.gyroHeadingOffset = 25;
    Open();
    Hold(100, 0);
    Run(3);
    // From here the gyroscope alone carries the view from 100 to 140. Had the correction been
    // dropped with the field, its offset of 25 degrees would show.
    Phone().answers.magneticAccuracy = 0;
    Hold(140, 30);
    Run(3);
    EXPECT_LT(Gap(Seen().azimuth, 140), 0.1);
    EXPECT_EQ(SceneCore::GyroCompass().Accuracy(), GyroCompassRotation::AccuracyType::Uncalibrated);
    Phone().answers.magneticAccuracy = 4;
    Frame();
    EXPECT_EQ(SceneCore::GyroCompass().Accuracy(), GyroCompassRotation::AccuracyType::High);
}

TEST_F(OrientationTest, TurnsByFieldAndGravityWithoutGyroscope) {
    Phone().facts.hasGyroscope = false;
    Phone().answers.magneticDeclination = 12;
    Open();
    Hold(100, 0);
    Run(80);
    ASSERT_LT(Gap(Seen().azimuth, 100), 0.1);
    Hold(110, 0);
    Frame();
    EXPECT_NEAR(Seen().azimuth, 104, 0.1);  // 40 % of the way in a tenth of a second
    Run(80);
    // A turn by fingers stays as an offset to the device: held at 120, the view settles at 120 - 7
    // = 113.
    SceneCore::GyroCompass().OnMouseCalibrate(-7);
    SceneCore::GyroCompass().StopMouseCalibration();
    Hold(120, 0);
    Run(80);
    EXPECT_NEAR(Seen().azimuth, 113, 0.1);
    EXPECT_NEAR(SceneCore::GyroCompass().CalibrationDelta(), -7, 0.1);
}

// Its gyroscope began with its back to the north.
TEST_F(OrientationTest, SaysHowFarFingersHaveTurnedWhereverTheGyroscopeBegan) {
    Phone().answers.gyroHeadingOffset = 170;
    Open();
    Hold(100, 0);
    Run(3);
    // 170 and 20 make 190, beyond the half turn, where headings jump to -170. The turn must still
    // read 20, not -340.
    for (const float turn : {20.0f, -20.0f}) {
        SceneCore::GyroCompass().OnMouseCalibrate(turn);
        SceneCore::GyroCompass().StopMouseCalibration();
        EXPECT_NEAR(SceneCore::GyroCompass().CalibrationDelta(), turn, 0.1);
        SceneCore::GyroCompass().ResetCalibration();
        Frame();
    }
}

TEST_F(OrientationTest, StaysUprightOnATurnedScreen) {
    Open();
    // The top of the device to the left, to the right and down.
    const std::pair<ScreenOrientation, float> kHeld[] = {{ScreenOrientation::LandscapeLeft, 90},
                                                         {ScreenOrientation::PortraitUpsideDown, 180},
                                                         {ScreenOrientation::LandscapeRight, 270}};
    for (const auto& [orientation, roll] : kHeld) {
        // Each call turns the screen one step further, so the order of the table matters. The roll
        // of the device matches the turned screen, and the lean seen has to be 0.
        Global<Engine::Screen>().Turn();
        ASSERT_EQ(Global<Engine::Screen>().Orientation(), orientation);
        Hold(200, 15, roll);
        SceneCore::GyroCompass().Reset();
        Run(2);
        EXPECT_LT(Gap(Seen().azimuth, 200), 0.1);
        EXPECT_NEAR(Seen().altitude, 15, 0.1);
        EXPECT_NEAR(Seen().lean, 0, 0.1) << roll;
    }
}

TEST_F(OrientationTest, HoldsTheHeadingThatFingersSet) {
    Open();
    Hold(100, 0);
    Run(3);
    GyroCompassRotation& compass = SceneCore::GyroCompass();
    // 100 - 12 = 88 is the heading the fingers set. The device turns on to 130 before they let go,
    // so the offset becomes 88 - 130 = -42, and at 140 the view shows 98.
    compass.OnMouseCalibrate(-12);
    Hold(130, 0);
    Frame();
    EXPECT_NEAR(Seen().azimuth, 88, 0.1);  // while they drag, the view stands still
    compass.StopMouseCalibration();
    EXPECT_NEAR(compass.CalibrationDelta(), -42, 0.1);
    Hold(140, 0);
    Run(50);
    EXPECT_NEAR(Seen().azimuth, 98, 0.1);  // then it turns with the device, whatever the field says
    compass.ResetCalibration();
    Frame();
    EXPECT_NEAR(Seen().azimuth, 140, 0.1);
    EXPECT_EQ(compass.CalibrationDelta(), 0);

    compass.OnMouseCalibrate(20);
    compass.StopMouseCalibration();
    // A pause drops what the fingers set: the view returns to the device's 140 instead of staying
    // at 160.
    Global<Engine::Scene>().Pause(true);
    Global<Engine::Scene>().Pause(false);
    Run(3);
    EXPECT_NEAR(Seen().azimuth, 140, 0.1);
}

}  // namespace
}  // namespace Tovu
