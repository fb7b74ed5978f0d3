#include "sky/model/search/EclipticCalculator.h"

#include <cmath>

#include "astronomy/mechanics/rotation/Precession.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/search/MoonObjectCalculator.h"

namespace Tovu::Sky::EclipticCalculator {

namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;

// On the mean ecliptic and equinox of the date.
double Longitude(const SolarObject& earth, const Vector3D& fromEarth, double jd) {
    const Vector3D v = QuaternionD::Conjugate(earth.EquatorialRotation(jd)) * fromEarth;
    const double obliquity = Astronomy::VondrakPrecessionAngles::Calculate(earth.CalculationTime(jd)).epsilon;
    return std::atan2(v.y * std::sin(obliquity) - v.z * std::cos(obliquity), -v.x) * Rad2Deg;
}

// How far the Earth's axis nods along the ecliptic: the four largest waves, from Meeus, Astronomical Algorithms,
// chapter 22.
double Nutation(double jd) {
    const double centuries = (jd - Astronomy::AstroConstants::J2000) / 36525;
    const double node = (125.04452 - 1934.136261 * centuries) * Deg2Rad;
    const double sun = (280.4665 + 36000.7698 * centuries) * Deg2Rad;
    const double moon = (218.3165 + 481267.8813 * centuries) * Deg2Rad;
    return (-17.20 * std::sin(node) - 1.32 * std::sin(2 * sun) - 0.23 * std::sin(2 * moon) +
            0.21 * std::sin(2 * node)) /
           3600;
}

// Where it is seen: by the time its light has come, it is a little further. Meeus, chapters 25 and 47.
double SeenSun(const SolarObject& earth, double jd) {
    const Vector3D sun = -earth.HeliocentricEclipticPosition(earth.CalculationTime(jd));
    return Longitude(earth, sun, jd) - 20.4898 / 3600 * Astronomy::AstroConstants::AU / sun.Magnitude();
}
double SeenMoon(const SolarObject& earth, const SolarObject& moon, double jd) {
    return Longitude(earth, moon.LocalPosition(jd), jd) - 0.7 / 3600;
}

}  // namespace

double SunLongitude(const SolarObject& earth, double jd) {
    return SeenSun(earth, jd) + Nutation(jd);
}

double MoonElongation(const SolarObject& earth, const SolarObject& moon, double jd) {
    return SeenMoon(earth, moon, jd) - SeenSun(earth, jd);
}

// The Moon gains on the Sun at nearly the same pace all the time, so that a few steps lead there. The short theory
// shows the way, the full one the minute.
double NearestElongation(const SolarObject& earth, const SolarObject& moon, double degrees, double jd) {
    using namespace MoonObjectCalculator;
    const auto step = [&](double ahead) { jd -= std::remainder(ahead - degrees, 360) / 360 * SynodicMonth; };
    for (int i = 0; i < 8; ++i) step(AgeDegrees(jd));
    for (int i = 0; i < 6; ++i) step(MoonElongation(earth, moon, jd));
    return jd;
}

double NewMoonBefore(const SolarObject& earth, const SolarObject& moon, double jd) {
    using namespace MoonObjectCalculator;
    const auto newMoon = [&](double near) { return NearestElongation(earth, moon, 0, near); };
    const double found = newMoon(jd - Age(jd));
    if (found > jd) return newMoon(found - SynodicMonth);
    const double next = newMoon(found + SynodicMonth);
    return next <= jd ? next : found;
}

MoonPhase Phase(const SolarObject& earth, const SolarObject& moon, double jd, double nextJd) {
    const auto turn = [&](double at) {
        return MathLib::MathEx::CircleRemainder(MoonElongation(earth, moon, at), 360) / 360;
    };
    const double now = turn(jd), tomorrow = turn(nextJd);
    if (std::isnan(now)) return MoonPhase::None;
    if (now < 0.2) return MoonPhase::WaxingCrescent;
    if (now <= 0.25) return tomorrow >= 0.25 ? MoonPhase::FirstQuarter : MoonPhase::WaxingCrescent;
    if (now < 0.45) return MoonPhase::WaxingGibbous;
    if (now <= 0.5) return tomorrow >= 0.5 ? MoonPhase::Full : MoonPhase::WaxingGibbous;
    if (now < 0.7) return MoonPhase::WaningGibbous;
    if (now <= 0.75) return tomorrow >= 0.75 ? MoonPhase::LastQuarter : MoonPhase::WaningGibbous;
    if (now < 0.95) return MoonPhase::WaningCrescent;
    return tomorrow < now ? MoonPhase::New : MoonPhase::WaningCrescent;
}

}  // namespace Tovu::Sky::EclipticCalculator
