#include "gallery/space/SpaceGround.h"

#include <algorithm>
#include <cmath>

#include "astronomy/satellites/elements/Coordinates.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {

using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;

namespace {

constexpr float kLens = 30;

constexpr Engine::Color Shown(int r, int g, int b, float a = 1) {
    return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255, a};
}

// The day is all around at the horizon.
constexpr Air kEclipse{Shown(214, 148, 87), Shown(13, 26, 54), Shown(214, 148, 87, 0), 0.03f};

// The phases of light have the hues that the planner gives them.
struct Dusk {
    double altitude;  // of the Sun
    Air air;
};
constexpr Dusk kDusk[] = {
    {-18, {}},
    {-12, {Shown(28, 40, 60), Shown(4, 8, 20), Shown(95, 86, 86, 0.5f)}},
    {-9, {Shown(32, 46, 80), Shown(10, 20, 52), Shown(146, 120, 96, 0.8f)}},
    {-6, {Shown(50, 66, 108), Shown(22, 44, 96), Shown(205, 160, 112)}},
    {-3, {Shown(96, 112, 146), Shown(40, 74, 136), Shown(238, 200, 150)}},
    {0, {Shown(126, 144, 168), Shown(50, 90, 152), Shown(246, 216, 170)}},
    {5, {Shown(136, 156, 178), Shown(51, 92, 153), Shown(250, 232, 190, 0.6f)}},
    {12, {Shown(140, 163, 184), Shown(51, 92, 153), Shown(250, 240, 215, 0)}},
};

Air Mix(const Air& a, const Air& b, double part) {
    const auto t = static_cast<float>(part);
    return {Mix(a.horizon, b.horizon, t), Mix(a.above, b.above, t), Mix(a.glow, b.glow, t),
            std::lerp(a.depth, b.depth, t)};
}

Air AirUnder(double altitude) {
    const auto* upper = std::ranges::upper_bound(kDusk, altitude, {}, &Dusk::altitude);
    if (upper == std::begin(kDusk)) return upper->air;
    const auto* lower = upper - 1;
    if (upper == std::end(kDusk)) return lower->air;
    return Mix(lower->air, upper->air, (altitude - lower->altitude) / (upper->altitude - lower->altitude));
}

}  // namespace

void SpaceGround::Stand(double latitude, double longitude) {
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
    sunlight_ = {};
}

void SpaceGround::Move(double jd) {
    if (!IsStanding()) return;
    // While the Moon's light is on its way the Earth flies on, by more than half a minute of an eclipse.
    constexpr double kToMoon = 60.3;  // Earth radii
    const auto turn = earth_.LocalRotation(jd);
    zenith_ = turn * MathLib::MathEx::LonLatDegToDecart(ground_.longitude, ground_.latitude);
    viewer_.place = earth_.GetPosition(jd + SkyUtils::LightTime(kToMoon), viewer_.navigator) +
                    SkyUtils::OnEllipsoid({ground_.latitude * Deg2Rad, ground_.longitude * Deg2Rad}, turn);
}

void SpaceGround::Light(const SunSight& sun, const MoonSight& moon) {
    const double altitude = 90 - Vector3D::Angle(sun.middle, zenith_) / Deg2Rad;
    const double dusk = std::min(altitude, 0.0) / 12;
    const double sunlight = std::pow(sun.part, 0.3);
    // A long way through the air takes the blue from it first.
    const auto way = static_cast<float>(std::exp(-std::max(altitude, 0.0) / 3));
    sunlight_ = {1, 0.94f * std::pow(0.45f, way), 0.84f * std::pow(0.1f, way)};
    daylight_ = std::clamp(0.5 + 0.5 * sunlight + dusk, 0.0, 1.0);
    // The last bit of the disc blinds whoever is used to the dark.
    const double bit = sun.part / 0.003;
    const auto glare = static_cast<float>(bit * std::exp(1 - bit));
    ground_.ShowSun(sun.middle, sunlight_ * Engine::Color{glare, glare, glare});
    // A long lens is there for its face, which a halo would veil.
    constexpr float kPortrait = 5;
    const double wide = std::clamp((viewer_.fieldOfView - kPortrait) / (kLens - kPortrait), 0.0f, 1.0f);
    ground_.ShowMoon(moon.middle, moon.light * (1 - daylight_) * wide);
    ground_.Show(zenith_, 1, Mix(AirUnder(altitude), kEclipse, (1 - sunlight) * std::max(1 + dusk, 0.0)));
}

}  // namespace Tovu::Sky
