/*
 * Turns distance and phase into visual magnitudes. PlanetApparentMagnitude picks the way by the id
 * of the body: the Sun by its distance alone, the Moon as a ball dimmed by the Earth's shadow, the
 * planets by polynomials in the phase angle. Both sets of polynomials take their input from
 * LightOf and share the ring term of Saturn. Positions come in Earth radii and are divided by AU
 * before a logarithm is taken. Nothing is kept here between calls.
 */
#include "sky/model/bodies/SolarMagnitude.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/PlanetSolarObject.h"

namespace Tovu::Sky::SolarMagnitude {

using Astronomy::AstroConstants::AU;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;

namespace {

// The values are compared with the id of a body, so they must stay equal to the ids of the
// catalogue. The Earth's 3 is left out, and it therefore ends in the default branches.
enum Body {
    Sun = 0,
    Mercury = 1,
    Venus = 2,
    Mars = 4,
    Jupiter = 5,
    Saturn = 6,
    Uranus = 7,
    Neptune = 8,
    Moon = 31,
    Pluto = 91
};

// Astronomical units.
double DistanceBodyObserver(const PlanetSolarObject& body, double jd, const INavigator& navigator) {
    // Center moves the origin to the middle of the observer's planet, and Position is the
    // observer's place from there. The subtraction matters most for the Moon, which is only some
    // 60 Earth radii away.
    return (body.GetPosition(jd, navigator.Center(jd)) - navigator.Position(jd)).Magnitude() / AU;
}

// The Sun's own position serves as the zero point. For the Sun itself this would be 0 and its
// logarithm infinite, which is why the Sun has a formula without this distance.
double DistanceBodySun(const PlanetSolarObject& body, const SkyObject& sun, double jd) {
    return body.GetPosition(jd, sun.GetPosition(jd, Vector3D::zero)).Magnitude() / AU;
}

// By the tilt of the rings toward the observer's planet: Meeus, Astronomical Algorithms, chapters 41 and 45.
double SaturnsRings(const PlanetSolarObject& saturn, double jd, const INavigator& navigator) {
    // Julian centuries of 36525 days since J2000; the plane of the rings drifts slowly against the
    // ecliptic.
    const double T = (jd - Astronomy::AstroConstants::J2000) / 36525;
    const double inclination = (28.075216 + T * (-0.012998 + T * 4e-6)) * Deg2Rad;
    const double node = (169.50847 + T * (1.394681 + T * 4.12e-4)) * Deg2Rad;
    // The model's longitudes run from -x by -z.
    const Vector3D v = saturn.GetPosition(jd, navigator.Center(jd));
    const double longitude = std::atan2(-v.z, -v.x);
    const double latitude = std::atan2(v.y, std::hypot(v.x, v.z));
    // The sine of the tilt, with a sign for the face of the rings that is seen.
    const double tilt = std::sin(inclination) * std::cos(latitude) * std::sin(longitude - node) -
                        std::cos(inclination) * std::sin(latitude);
    // Both faces brighten the planet alike, hence the absolute value. Edge-on rings add 0; a sine
    // of 0.45 adds -1.17 + 0.25 = -0.92 magnitudes.
    return -2.6 * std::abs(tilt) + 1.25 * tilt * tilt;
}

// How much of the Moon's disc lies outside the Earth's full shadow, from positions in Earth radii. The shadow ends 108
// times nearer than the Sun.
double LitPart(const Vector3D& moon, double radius, const Vector3D& earth) {
    // The ratio is the Moon's distance along the line from the Sun through the Earth, in units of
    // the Earth's distance. At 1 or less the Moon is no farther than the Earth, where there is no
    // shadow.
    const double along = Vector3D::Dot(moon, earth);
    const double ratio = along / earth.SqrMagnitude();
    if (ratio <= 1) return 1;
    const double slope = 1 - 108 / earth.Magnitude();
    // Rounding can push the difference just below 0 when the Moon is on the axis, and the root
    // would then be NaN.
    const double squaredOffAxis = std::max(0.0, moon.SqrMagnitude() - along * ratio);
    // How deep the centre lies within the shadow's edge, in radii of the Moon.
    const double depth = (109 - 108 * ratio - std::sqrt(slope * squaredOffAxis)) / radius;
    // The shadow is 109 - 108 * ratio wide: 1 Earth radius at the Earth, 0 at the apex. With a
    // ratio of 1.0025 it is 0.73, so a Moon of radius 0.27 on the axis has a depth of 2.7 and is
    // covered. The result is not 0 because its logarithm is taken later; 1e-9 costs 22.5
    // magnitudes.
    if (depth >= 1) return 1e-9;
    if (depth <= -1) return 1;
    // The part of a disc beyond a straight edge; the curve of the shadow is neglected. A depth of
    // 0 gives 0.5, a depth of 0.5 gives 0.20, and the ends join the 0 and 1 of full cover and
    // none.
    return 0.5 - (std::asin(depth) + depth * std::sqrt(1 - depth * depth)) / std::numbers::pi;
}

// What both sets of formulas take: the phase angle in degrees, and 5 log10 of the two distances.
struct Light {
    double phase;
    double distance;
};
// Jupiter at 5.2 from the Sun and 4.2 from the observer gets 5 * log10(21.84) = 6.70, and with
// -9.4 a magnitude of -2.7 at phase 0.
Light LightOf(const PlanetSolarObject& body, const SkyObject& sun, double jd, const INavigator& navigator) {
    return {body.UnsignedPhaseAngle(jd, navigator) * Rad2Deg,
            5 * std::log10(DistanceBodySun(body, sun, jd) * DistanceBodyObserver(body, jd, navigator))};
}

}  // namespace

std::optional<double> PlanetApparentMagnitude(const PlanetSolarObject& body, const SkyObject& sun, double jd,
                                              const INavigator& navigator) {
    if (body.id == Sun) return SunApparentMagnitude(body, jd, navigator);
    if (body.id == Moon) return MoonApparentMagnitude(body, sun, jd, navigator);
    return ExplanatorySupplement2013ApparentMagnitude(body, sun, jd, navigator);
}

double SunApparentMagnitude(const PlanetSolarObject& body, double jd, const INavigator& navigator) {
    constexpr double absolute = 4.83;
    const double parsecs = DistanceBodyObserver(body, jd, navigator) / Astronomy::AstroConstants::AuPerParsec;
    // The distance modulus: at 1 astronomical unit the logarithm is -5.314, so the result is 5 *
    // -6.314 + 4.83 = -26.74.
    return 5 * (std::log10(parsecs) - 1) + absolute;
}

double MoonApparentMagnitude(const PlanetSolarObject& body, const SkyObject& sun, double jd,
                             const INavigator& navigator) {
    // The phases of a ball under Lambert's law, with an albedo of 0.136.
    const double phase = body.UnsignedPhaseAngle(jd, navigator);
    // 1 at full, 1 / pi = 0.32 at the quarters, and towards 0 at new.
    const double lit = ((std::numbers::pi - phase) * std::cos(phase) + std::sin(phase)) / std::numbers::pi;
    const Vector3D atSun = sun.GetPosition(jd, Vector3D::zero);
    // LitPart wants both places counted from the Sun, so the Sun's position is taken off each.
    const double shadow = LitPart(body.GetPosition(jd, atSun), body.Radius(), navigator.Center(jd) - atSun);
    const double distances = DistanceBodyObserver(body, jd, navigator) * DistanceBodySun(body, sun, jd);
    const double radius = body.Radius() / AU;
    // The Sun's magnitude at 1 astronomical unit, dimmed by the share of its light that arrives;
    // 0.272 is twice the albedo. A full Moon at its mean distance comes out near -12.4.
    return -26.73 - 2.5 * std::log10(shadow * 0.272 * radius * radius * lit / (3 * distances * distances));
}

std::optional<double> ExplanatorySupplement2013ApparentMagnitude(const PlanetSolarObject& body, const SkyObject& sun,
                                                                 double jd, const INavigator& navigator) {
    const auto [a, d] = LightOf(body, sun, jd, navigator);
    switch (body.id) {
        case Mercury:
            return d - 0.6 + a * (0.0498 + a * (-4.88e-4 + a * 3.02e-6));
        case Venus:
            // Beyond 163.6 degrees the thin crescent needs a curve of its own. The two differ by
            // about 0.1 at the border, so the magnitude makes a small step there.
            return a <= 163.6 ? d - 4.47 + a * (0.0103 + a * (5.7e-5 + a * 1.3e-7))
                              : d + 236.05828 + a * (-2.81914 + a * 0.00839034);
        case Mars:
            return d - 1.52 + 0.016 * a;
        case Jupiter:
            return d - 9.4 + 0.005 * a;
        case Saturn:
            return d - 8.88 + 0.044 * a + SaturnsRings(body, jd, navigator);
        case Uranus:
            return d - 7.19 + 0.002 * a;
        case Neptune:
            return d - 6.87;
        case Pluto:
            return d - 1.01;
        default:
            return std::nullopt;
    }
}

std::optional<double> Mueller1893ApparentMagnitude(const PlanetSolarObject& body, const SkyObject& sun, double jd,
                                                   const INavigator& navigator) {
    const auto [a, d] = LightOf(body, sun, jd, navigator);
    switch (body.id) {
        case Mercury:
            // The polynomial is centred on 50 degrees, where the magnitude is just d + 1.16.
            return d + 1.16 + (a - 50) * (0.02838 + (a - 50) * 1.023e-4);
        case Venus:
            return d - 4 + a * (0.01322 + a * a * 4.247e-7);
        case Mars:
            return d - 1.3 + 0.01486 * a;
        // There is no phase term here, so the result follows the distances alone, unlike in the
        // other set.
        case Jupiter:
            return d - 8.93;
        case Saturn:
            return d - 8.68 + 0.044 * a + SaturnsRings(body, jd, navigator);
        case Uranus:
            return d - 6.85;
        case Neptune:
            return d - 7.05;
        case Pluto:
            return d - 1;
        default:
            return std::nullopt;
    }
}

}  // namespace Tovu::Sky::SolarMagnitude
