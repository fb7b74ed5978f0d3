#include "gallery/space/SpaceGround.h"

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/satellites/elements/Coordinates.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;

namespace {

constexpr Air kNight;
constexpr Air kEclipse{{0.84f, 0.58f, 0.34f}, {0.05f, 0.10f, 0.21f}, 0.03f};
constexpr Air kDay{{0.55f, 0.64f, 0.72f}, {0.20f, 0.36f, 0.60f}};

Engine::Color Mix(const Engine::Color& a, const Engine::Color& b, double part) {
    const auto t = static_cast<float>(part);
    return {std::lerp(a.r, b.r, t), std::lerp(a.g, b.g, t), std::lerp(a.b, b.b, t)};
}

Air Mix(const Air& a, const Air& b, double part) {
    return {Mix(a.horizon, b.horizon, part), Mix(a.above, b.above, part),
            std::lerp(a.depth, b.depth, static_cast<float>(part))};
}

}  // namespace

void SpaceGround::Stand(double latitude, double longitude) {
    constexpr float kLens = 30;
    ground_.Stand(latitude, longitude);
    lens_ = viewer_.fieldOfView;
    viewer_.fieldOfView = kLens;
    viewer_.ground = &earth_;
}

void SpaceGround::Leave() {
    if (lens_) viewer_.fieldOfView = *lens_;
    lens_.reset();
    viewer_.ground = nullptr;
    ground_.Leave();
    daylight_ = 0;
}

void SpaceGround::Move(double jd) {
    if (!IsStanding()) return;
    // While the Moon's light is on its way the Earth flies on, by more than half a minute of an eclipse.
    constexpr double kMoonlight = 1.28 / 86400;
    const auto turn = earth_.LocalRotation(jd);
    const Vector3D place = Astronomy::Satellites::ToEarthFixed(
        {.latitude = ground_.latitude * Deg2Rad, .longitude = ground_.longitude * Deg2Rad});
    zenith_ = turn * MathLib::MathEx::LonLatDegToDecart(ground_.longitude, ground_.latitude);
    viewer_.place = earth_.GetPosition(jd + kMoonlight, viewer_.navigator) +
                    turn * Vector3D(place.x, place.z, place.y) * Astronomy::AstroConstants::EarthRadiusKMInverse;
}

void SpaceGround::Light(const SunSight& sun) {
    const double altitude = 90 - Vector3D::Angle(sun.middle, zenith_) / Deg2Rad;
    daylight_ = std::clamp(0.5 + 0.5 * std::pow(sun.part, 0.3) + std::min(altitude, 0.0) / 12, 0.0, 1.0);
    // The last bit of the disc blinds whoever is used to the dark.
    const double bit = sun.part / 0.003;
    ground_.ShowGlare(sun.middle, static_cast<float>(bit * std::exp(1 - bit)));
    const bool isDay = daylight_ > 0.5;
    ground_.Show(zenith_, 1, Mix(isDay ? kEclipse : kNight, isDay ? kDay : kEclipse, 2 * daylight_ - (isDay ? 1 : 0)));
}

}  // namespace Tovu::Sky
