#pragma once

#include "engine/math/Quaternion.h"
#include "engine/math/Vector.h"

namespace Engine {

// How the device is held. Device axes: x to the right of the screen, y to its top, z out of it. World axes: x east,
// y north, z up.
class OrientationSensors {
public:
    struct State {
        double motionTime = 0;     // seconds; of the newest sample since the last ResetFilter, 0 before the first
        int magneticAccuracy = 0;  // 0 unusable, 1 uncalibrated, up to 4 high
    };

    virtual void Resume() = 0;
    virtual void Stop() = 0;
    virtual void ResetFilter() = 0;

    virtual State GetState() const = 0;
    virtual bool HasGyroscope() const = 0;
    // From device to world axes; its heading may be off by any constant angle.
    virtual Quaternion GyroRotation() const = 0;
    // In device axes. Both are +9.81 m/s² along "up" in a device at rest.
    virtual Vector3 Gravity() const = 0;
    virtual Vector3 Acceleration() const = 0;
    // In device axes, microtesla.
    virtual Vector3 Magnetic() const = 0;
    // Degrees by which the needle points east of true north.
    virtual float MagneticDeclination() const = 0;

protected:
    ~OrientationSensors() = default;
};

}  // namespace Engine
