#pragma once

#include "mathlib/QuaternionD.h"
#include "sky/model/fixed/StaticObject.h"

namespace Tovu::Sky {

// The centre of the Milky Way, and how its band lies in the sky.
class MilkyWayObject : public StaticObject {
public:
    static constexpr float Ra = 17.76112f;
    static constexpr float Dec = -29.007805f;
    static constexpr float Angle = -60.2f;  // of the band, degrees

    MilkyWayObject() { SetRaDec(Ra, Dec); }

    SkyObjectType type() const override { return SkyObjectType::DeepSpace; }
    double FakeDistance() const override { return 30; }

    // From the band's own axes (z to the centre, y to the galactic north pole) to those of the model, and to the
    // observer's.
    MathLib::QuaternionD PlaneRotationInEclipticSystem() const;
    MathLib::QuaternionD PlaneRotation(double jd, const INavigator& navigator) const;
};

}  // namespace Tovu::Sky
