#pragma once

#include <optional>

#include "engine/base/Screen.h"
#include "engine/device/OrientationSensors.h"
#include "engine/math/Quaternion.h"

namespace Tovu {

// How the device is held against the sky, in the axes of the scene: y up, +z true north, +x east. All angles are
// degrees.
//
// The gyroscope turns the view smoothly but does not know north. The magnetic field does, but trembles. So the heading
// of the gyroscope gets a correction that follows the field: quickly after a reset, slowly once it has settled.
// Without a gyroscope, field and gravity turn the view, and the correction is the declination. A drag of two fingers
// may set the heading by hand; it holds until it is reset.
class GyroCompassRotation {
public:
    enum class AccuracyType { Uncalibrated, Low, Medium, High };

    // Starts anew: the next sample counts whole. The view stays where it is until then.
    void Start() { Reset(); }
    void Reset();
    void Stop();
    void Resume();
    // Once a frame.
    void Update();

    // For a camera that looks out of the device's back, upright on the screen as it stands.
    Engine::Quaternion OutputRotation() const { return RotateByScreen(output_); }
    // Of OutputRotation(), from -180 to 180.
    float Heading() const;
    AccuracyType Accuracy() const;

    static int AngleByScreen(Engine::ScreenOrientation orientation);
    static Engine::Quaternion RotateByScreen(const Engine::Quaternion& rotation);
    // The same angle from -180 to 180.
    static float To180(float degrees);

    // --- The heading by hand

    // Turns the view on by this angle, and holds it against the device until the drag stops.
    void OnMouseCalibrate(float angle);
    void StopMouseCalibration();
    void ResetCalibration();
    // How far the heading by hand stands from the automatic one.
    float CalibrationDelta() const { return calibrationDelta_; }

private:
    void RefreshHeadingCorr(float trueHeading, const Engine::Quaternion& rotation, double dt);
    void RefreshCalibrationHeadingCorr();

    Engine::Quaternion output_;
    Engine::Quaternion device_;   // as gyroscope or compass say, before any correction
    Engine::Quaternion compass_;  // from gravity and magnetic field
    Engine::OrientationSensors::State state_;
    double motionTime_ = 0;     // of the last magnetic sample that counted
    double startingAwake_ = 0;  // seconds of samples since the last reset
    float headingCorr_ = 0;     // 0 before the first sample

    std::optional<float> calibrationWorkHeading_;  // while fingers drag
    std::optional<float> calibrationHeadingCorr_;
    float calibrationDelta_ = 0;
};

}  // namespace Tovu
