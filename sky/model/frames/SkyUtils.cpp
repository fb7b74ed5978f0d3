/*
 * Converts between direction vectors and angles by rotating a vector into the wanted frame and
 * taking its angles there, or the reverse. The rotations differ: a fixed one for the equator of
 * J2000, the observer's for Azimuth, and the planet's for Longitude, Latitude and OnEllipsoid.
 * FramingRatio and IsVisible read the global Screen.
 */
#include "sky/model/frames/SkyUtils.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/satellites/elements/Coordinates.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/INavigator.h"

namespace Tovu::Sky::SkyUtils {

using Astronomy::AstroConstants::J2000EquatorFrameRotD;
using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;

namespace {

constexpr double kHourAngle = 15;

}  // namespace

// A right ascension of 6 hours at declination 0 gives (0, 0, -1) before the rotation. The negated
// x and z must match WorldToRaDec, which negates them back.
Vector3D RaDecToWorld(double ra, double dec) {
    const double a = ra * kHourAngle * Deg2Rad;
    const double d = dec * Deg2Rad;
    return QuaternionD::Conjugate(J2000EquatorFrameRotD) *
           Vector3D(-std::cos(a) * std::cos(d), std::sin(d), -std::sin(a) * std::cos(d));
}

RaDec WorldToRaDec(const Vector3D& position) {
    const Vector3D e = J2000EquatorFrameRotD * position;
    double hours = std::atan2(-e.z, -e.x) * Rad2Deg / kHourAngle;
    // The arctangent gives -12 to 12, so -6 becomes 18. Values a hair above zero also go to 24, so
    // rounding around 0 cannot split the result between both ends.
    if (hours < 1e-9) hours += 24;
    return {static_cast<float>(hours), static_cast<float>(std::atan2(e.y, std::hypot(e.x, e.z)) * Rad2Deg)};
}

double Azimuth(const Vector3D& position, const QuaternionD& observerRot) {
    const Vector3D local = QuaternionD::Inverse(observerRot) * position;
    return std::atan2(local.x, local.z) * Rad2Deg;
}

double Altitude(const Vector3D& position, const Vector3D& observerUp) {
    return 90 - Vector3D::Angle(position, observerUp) * Rad2Deg;
}

double Longitude(const Vector3D& position, const QuaternionD& planetLocalRotation) {
    const Vector3D local = QuaternionD::Inverse(planetLocalRotation) * position;
    return std::atan2(local.z, local.x) * Rad2Deg;
}

double Latitude(const Vector3D& position, const QuaternionD& planetLocalRotation) {
    return std::asin((QuaternionD::Inverse(planetLocalRotation) * position).Normalized().y) * Rad2Deg;
}

double ObserverLongitude(const INavigator& navigator, double jd) {
    const QuaternionD rotation = navigator.PlanetLocalRotation(jd);
    // Near a pole, up alone has hardly any part along the equator, so north fills in. At the north
    // pole the first product below vanishes and -north is left.
    const Vector3D up = navigator.Up(jd), north = navigator.Forward(jd), pole = rotation * Vector3D::up;
    // On the way from the pole through the observer, at the equator.
    return Longitude(up * Vector3D::Dot(north, pole) - north * Vector3D::Dot(up, pole), rotation);
}

Vector3D OnEllipsoid(const Astronomy::Satellites::Geo& place, const QuaternionD& planetLocalRotation) {
    const Vector3D v = Astronomy::Satellites::ToEarthFixed(place) / Astronomy::AstroConstants::EarthRadiusKM;
    // Here y points to the pole, so y and z change places.
    return planetLocalRotation * Vector3D(v.x, v.z, v.y);
}

double LightTime(double distance) {
    return distance * Astronomy::AstroConstants::EarthRadiusKM / Astronomy::AstroConstants::SpeedOfLightPerDay;
}

double FramingRatio() {
    const auto& screen = Engine::Global<Engine::Screen>();
    const auto [shorter, longer] = std::minmax({screen.Width(), screen.Height()});
    // A screen of 1080 by 1920 gives 1.5 * 1920 / 1080, about 2.67.
    return 1.5 * longer / shorter;
}

Vector3D Polar(double alpha, double theta) {
    return {-std::cos(theta) * std::sin(alpha), std::sin(theta), std::cos(theta) * std::cos(alpha)};
}

bool IsVisible(const Vector3D& direction, const QuaternionD& rotation, double tan, float pixelSize) {
    const auto& screen = Engine::Global<Engine::Screen>();
    const Vector3D p = MathLib::MathEx::WorldToScreenCenteredPoint(direction, rotation, tan, screen.Height());
    const double radius = pixelSize / 2;
    // The radius widens the screen on each side, so a disc counts while its edge still shows: 1080
    // pixels and a size of 40 allow x up to 560.
    return p.z > 0 && std::abs(p.x) - screen.Width() / 2.0 < radius && std::abs(p.y) - screen.Height() / 2.0 < radius;
}

}  // namespace Tovu::Sky::SkyUtils
