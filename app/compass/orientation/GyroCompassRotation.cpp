/*
 * Turns the readings of the motion sensors into a rotation for the scene's camera. Each Update
 * takes a raw attitude from the gyroscope or, without one, from the smoothed compass, and then
 * turns it about the vertical by one correction. That correction comes from the magnetic field or
 * from a drag by hand, and the hand wins. Headings are added up freely and brought back to half a
 * turn either way by To180 where they are compared.
 */
#include "app/compass/orientation/GyroCompassRotation.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/device/DeviceServices.h"
#include "mathlib/MathEx.h"

namespace Tovu {
namespace {

using Engine::Quaternion;
using MathLib::QuaternionD;
using MathLib::Vector3D;

// Both per second.
constexpr double kCorrFilter = 0.2;
constexpr double kCompassFilter = 4;
constexpr double kStartingAwake = 5;  // seconds

Engine::OrientationSensors& Sensors() {
    return Engine::Global<Engine::DeviceServices>().orientation;
}

// What a turn about the vertical adds to.
float HeadingOf(const Quaternion& rotation) {
    const Engine::Vector3 angles = rotation.EulerAngles();
    return angles.y - angles.z;
}

// The sensors speak of right-handed axes, the scene of left-handed ones.
Quaternion GyroRotation() {
    // A half turn on both sides reverses the x and y parts of the reading and keeps its z part,
    // which changes the handedness. The quarter turn about x then makes y the vertical.
    const auto half = Quaternion::Euler(0, 0, 180);
    return Quaternion::Euler(90, 0, 0) * half * Sensors().GyroRotation() * half;
}

// The same attitude from the direction of gravity and the magnetic field. Where one is missing or both are parallel,
// nobody knows.
std::optional<Quaternion> CompassRotation(const Vector3D& gravity, const Vector3D& magnetic) {
    const Vector3D up = gravity.Normalized();
    // Takes the vertical part out of the field, which also dips into the ground. With up (0, 0, 1)
    // and a field of (0, 3, 4), (0, 3, 0) is left, and north is (0, 1, 0).
    const Vector3D north = (magnetic - up * Vector3D::Dot(up, magnetic)).Normalized();
    constexpr double kRightAngle = 1e-3;
    if (up.SqrMagnitude() == 0 || north.SqrMagnitude() == 0) return std::nullopt;
    if (std::abs(Vector3D::Dot(up, north)) > kRightAngle) return std::nullopt;  // nothing but rounding was left of it
    // LookRotation says how north and up lie in the device's axes; the conjugate is the way back,
    // from the device to the world.
    const QuaternionD toWorld = QuaternionD::Conjugate(QuaternionD::LookRotation(north, up));
    return Quaternion(QuaternionD::EulerDeg(180, 0, 0) * toWorld * QuaternionD::EulerDeg(0, 0, 180));
}

}  // namespace

float GyroCompassRotation::To180(float degrees) {
    return static_cast<float>(MathLib::MathEx::Remainder(static_cast<double>(degrees) + 180, 360.0) - 180);
}

// A correction of 0 lets the next sample count whole, and a motion time of 0 makes any later
// sample a new one. A heading set by hand is lost too.
void GyroCompassRotation::Reset() {
    headingCorr_ = 0;
    startingAwake_ = 0;
    motionTime_ = 0;
    Sensors().ResetFilter();
    ResetCalibration();
}

void GyroCompassRotation::Stop() {
    Sensors().Stop();
}

void GyroCompassRotation::Resume() {
    Sensors().Resume();
}

void GyroCompassRotation::Update() {
    const Engine::OrientationSensors& sensors = Sensors();
    state_ = sensors.GetState();
    // Before the first motion sample the last output stays.
    if (state_.motionTime == 0) return;

    const bool hasGyroscope = sensors.HasGyroscope();
    const Quaternion gyro = GyroRotation();
    // The time moves on only with a sample that gave an attitude, so after unusable ones dt spans
    // the whole gap.
    if (motionTime_ < state_.motionTime && state_.magneticAccuracy > 0) {
        const Vector3D gravity = hasGyroscope ? sensors.Gravity() : sensors.Acceleration();
        if (const auto sample = CompassRotation(gravity, sensors.Magnetic())) {
            const double dt = state_.motionTime - motionTime_;
            motionTime_ = state_.motionTime;
            // With a gyroscope only the heading of the sample matters, and RefreshHeadingCorr
            // smooths that. Without one compass_ is the view itself, so it is smoothed here: 0.02
            // s moves it by 8 percent, 0.25 s or more all the way.
            compass_ = hasGyroscope
                           ? *sample
                           : Quaternion(QuaternionD::Slerp(compass_, *sample, std::min(1.0, dt * kCompassFilter)));
            if (hasGyroscope) {
                RefreshHeadingCorr(HeadingOf(*sample) + sensors.MagneticDeclination(), gyro, dt);
            } else {
                headingCorr_ = sensors.MagneticDeclination();
            }
        }
    }
    device_ = hasGyroscope ? gyro : compass_;
    float corr = calibrationHeadingCorr_.value_or(headingCorr_);
    // Worked out anew in each frame, so the view keeps its heading while the device turns under
    // the fingers: for a heading of 100, a device at 30 gets 70, and at 50 gets 50.
    if (calibrationWorkHeading_) corr = To180(*calibrationWorkHeading_ - HeadingOf(device_));
    // Multiplied from the left, the correction turns about the world's vertical and leaves the
    // tilt alone.
    output_ = Quaternion::Euler(0, corr, 0) * device_;
}

// The share of the new target falls from nearly 1 to the slow filter over five seconds of samples.
// With dt 0.02 it is 0.502 after 2.5 seconds and 0.004 from 5 seconds on.
void GyroCompassRotation::RefreshHeadingCorr(float trueHeading, const Quaternion& rotation, double dt) {
    startingAwake_ += dt;
    const auto awake = static_cast<float>(std::min(1.0, startingAwake_ / kStartingAwake));
    const auto filter = static_cast<float>(std::min(1.0, dt * kCorrFilter));
    const float target = To180(trueHeading - HeadingOf(rotation));
    // The difference is wrapped so that the correction takes the short way: from 170 to -170 it
    // goes on by 20, not back by 340.
    headingCorr_ =
        headingCorr_ == 0 ? target : headingCorr_ + (1 - awake + awake * filter) * To180(target - headingCorr_);
}

// Multiplied from the right, this turns about the view's own axis: the direction of looking stays,
// only what is upright changes.
Quaternion GyroCompassRotation::RotateByScreen(const Quaternion& rotation) {
    const auto angle = static_cast<float>(AngleByScreen(Engine::Global<Engine::Screen>().Orientation()));
    return rotation * Quaternion::AngleAxis(angle, {0, 0, -1});
}

int GyroCompassRotation::AngleByScreen(Engine::ScreenOrientation orientation) {
    switch (orientation) {
        case Engine::ScreenOrientation::PortraitUpsideDown:
            return 180;
        case Engine::ScreenOrientation::LandscapeLeft:
            return 90;
        case Engine::ScreenOrientation::LandscapeRight:
            return -90;
        case Engine::ScreenOrientation::Portrait:
            break;
    }
    return 0;
}

float GyroCompassRotation::Heading() const {
    return To180(HeadingOf(OutputRotation()));
}

GyroCompassRotation::AccuracyType GyroCompassRotation::Accuracy() const {
    // The sensors count from 1.
    return static_cast<AccuracyType>(std::clamp(state_.magneticAccuracy - 1, 0, 3));
}

// The first call of a drag starts from the heading now shown; later ones add to the stored
// heading, so several calls between two updates all count.
void GyroCompassRotation::OnMouseCalibrate(float angle) {
    calibrationWorkHeading_ = calibrationWorkHeading_.value_or(HeadingOf(output_)) + angle;
    RefreshCalibrationHeadingCorr();
}

// Refreshes once more before letting go, since the device may have turned after the last movement.
// Without a drag, an earlier calibration stays as it is.
void GyroCompassRotation::StopMouseCalibration() {
    RefreshCalibrationHeadingCorr();
    calibrationWorkHeading_.reset();
}

void GyroCompassRotation::RefreshCalibrationHeadingCorr() {
    if (!calibrationWorkHeading_) return;
    calibrationHeadingCorr_ = To180(*calibrationWorkHeading_ - HeadingOf(device_));
    calibrationDelta_ = To180(*calibrationHeadingCorr_ - headingCorr_);
}

// Update then falls back to headingCorr_, which kept following the field in the meantime.
void GyroCompassRotation::ResetCalibration() {
    calibrationWorkHeading_.reset();
    calibrationHeadingCorr_.reset();
    calibrationDelta_ = 0;
}

}  // namespace Tovu
