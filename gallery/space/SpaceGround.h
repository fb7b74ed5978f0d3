#pragma once

#include "gallery/space/Ground.h"
#include "gallery/space/SpaceViewer.h"

namespace Tovu::Sky {

// What other bodies leave of the Sun's disc.
struct SunSight {
    MathLib::Vector3D middle;  // the direction
    double part = 1;           // of the disc's width: 0 in a total eclipse
};

struct MoonSight {
    MathLib::Vector3D middle;  // the direction
    double light = 0;          // 1 for a full one outside the Earth's shadow
};

// Takes the viewer to the ground of the Earth, under a sky with the light of the moment. In the Moon's shadow it gets
// dark, and the day stays all around at the horizon.
class SpaceGround {
public:
    SpaceGround(Ground& ground, const SolarObject& earth, SpaceViewer& viewer)
        : ground_(ground), earth_(earth), viewer_(viewer) {}

    // Without a place, where the device is.
    void Stand(double latitude, double longitude);
    void Leave();
    bool IsStanding() const { return ground_.IsStanding(); }

    bool IsUp(const MathLib::Vector3D& direction) const { return !IsStanding() || Ground::IsUp(direction, zenith_); }

    // Keeps the viewer there.
    void Move(double jd);
    const MathLib::Vector3D& Zenith() const { return zenith_; }
    void Light(const SunSight& sun, const MoonSight& moon);
    // From 0 by night to 1 by day.
    double Daylight() const { return daylight_; }
    // That of the Sun, as it comes through the air.
    const Engine::Color& Sunlight() const { return sunlight_; }

private:
    Ground& ground_;
    const SolarObject& earth_;
    SpaceViewer& viewer_;
    MathLib::Vector3D zenith_;
    double daylight_ = 0;
    Engine::Color sunlight_;
    std::optional<float> lens_;  // from before
};

}  // namespace Tovu::Sky
