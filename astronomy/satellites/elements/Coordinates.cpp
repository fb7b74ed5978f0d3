/*
 * Converts places between latitude, longitude and altitude, axes that turn with the Earth, and
 * inertial axes, and finds where an observer sees a satellite. The turning axes are the middle
 * step: a turn by the sidereal angle Gmst leads from them to the inertial ones, and the opposite
 * turn leads back. Site computes its fixed place and its vertical once, so each date costs little
 * more than that turn.
 */
#include "astronomy/satellites/elements/Coordinates.h"

#include <fmt/format.h>

#include <cmath>
#include <utility>

#include "astronomy/satellites/elements/SatelliteDate.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {

using MathLib::Vector3D;
using MathLib::MathEx::Rad2Deg;
using MathLib::MathEx::TwoPi;

namespace {

constexpr double kEarthSpin = TwoPi * 1.00273790934 / 86400;  // radians a second

Vector3D TurnZ(const Vector3D& v, double angle) {
    const double c = std::cos(angle), s = std::sin(angle);
    return {v.x * c - v.y * s, v.x * s + v.y * c, v.z};
}

// With the latitude of the ellipsoid this is the vertical of the place, which in general does not
// point away from the Earth's centre.
Vector3D Direction(double latitude, double longitude) {
    return {std::cos(latitude) * std::cos(longitude), std::cos(latitude) * std::sin(longitude), std::sin(latitude)};
}

// Of the ground under a point, in inertial axes.
Vector3D GroundVelocity(const Vector3D& position) {
    return {-kEarthSpin * position.y, kEarthSpin * position.x, 0};
}

}  // namespace

double Geo::Distance(const Geo& a, const Geo& b, const WgsModel& model) {
    return Vector3D::Distance(ToEarthFixed(a, model), ToEarthFixed(b, model));
}

std::string Geo::ToString() const {
    // Only negative longitudes are west: one from ToGeo runs up to a whole turn and is printed as
    // east.
    const double lat = latitude * Rad2Deg, lon = longitude * Rad2Deg;
    return fmt::format("{:04.1f}{} {:05.1f}{} {:.0f}m", std::abs(lat), lat >= 0 ? 'N' : 'S', std::abs(lon),
                       lon >= 0 ? 'E' : 'W', altitude * 1000);
}

Vector3D ToEarthFixed(const Geo& geo, const WgsModel& model) {
    const double sine = std::sin(geo.latitude), e2 = model.SqrEccentricity();
    // From the surface down the vertical to the axis. Along z the share 1 - e2 counts, so at the
    // pole the height is the polar radius.
    const double normal = model.xkmper / std::sqrt(1 - e2 * sine * sine);
    const Vector3D v = Direction(geo.latitude, geo.longitude);
    return {(normal + geo.altitude) * v.x, (normal + geo.altitude) * v.y, (normal * (1 - e2) + geo.altitude) * v.z};
}

Geo ToGeo(const Vector3D& earthFixed, const WgsModel& model) {
    const double e2 = model.SqrEccentricity(), a = model.xkmper;
    const double level = std::hypot(earthFixed.x, earthFixed.y);
    double latitude = std::atan2(earthFixed.z, level);
    // A function, because the loop and the altitude each need it for the latitude reached by then.
    const auto root = [&] { return std::sqrt(1 - e2 * std::sin(latitude) * std::sin(latitude)); };
    for (int i = 0; i < 10; ++i) {
        // The latitude stands on both sides, so it is found by repetition from the direction to
        // the centre. The flattening is slight and few rounds do; 1e-10 radians are under a
        // millimetre on the ground.
        const double next = std::atan2(earthFixed.z + a / root() * e2 * std::sin(latitude), level);
        const double change = std::abs(next - latitude);
        latitude = next;
        if (change <= 1e-10) break;
    }
    // Also over the poles, where the way to the axis says nothing.
    const double altitude = level * std::cos(latitude) + earthFixed.z * std::sin(latitude) - a * root();
    return {latitude, MathLib::MathEx::Remainder(std::atan2(earthFixed.y, earthFixed.x), TwoPi), altitude};
}

EciTime ToInertial(const Geo& geo, double jd, const WgsModel& model) {
    const Vector3D position = TurnZ(ToEarthFixed(geo, model), Gmst(jd));
    return {position, GroundVelocity(position), jd};
}

Geo ToGeo(const EciTime& eci, const WgsModel& model) {
    return ToGeo(TurnZ(eci.position, -Gmst(eci.jd)), model);
}

Site::Site(const Geo& geo, std::string name, const WgsModel& model)
    : geo_(geo),
      name_(std::move(name)),
      fixed_(ToEarthFixed(geo, model)),
      up_(Direction(geo.latitude, geo.longitude)) {}

EciTime Site::PositionEci(double jd) const {
    const Vector3D position = TurnZ(fixed_, Gmst(jd));
    return {position, GroundVelocity(position), jd};
}

Topo Site::GetLookAngle(const EciTime& satellite) const {
    // Both positions and velocities are inertial and of one date, so their differences are what
    // the observer sees.
    const EciTime here = PositionEci(satellite.jd);
    const Vector3D way = satellite.position - here.position, speed = satellite.velocity - here.velocity;
    const double meridian = Lmst(satellite.jd, geo_.longitude);
    const Vector3D up = Direction(geo_.latitude, meridian);
    const Vector3D east{-std::sin(meridian), std::cos(meridian), 0};
    const Vector3D north = Vector3D::Cross(up, east);
    const double range = way.Magnitude();
    // North gives 0 and east a quarter turn. West comes out as minus a quarter and is moved to
    // three quarters below.
    const double azimuth = std::atan2(Vector3D::Dot(way, east), Vector3D::Dot(way, north));
    // Both divisions need a satellite that is not at the site itself.
    return {azimuth < 0 ? azimuth + TwoPi : azimuth, std::asin(Vector3D::Dot(way, up) / range), range,
            Vector3D::Dot(way, speed) / range};
}

// Turns the satellite into the site's axes instead of the site into the inertial ones, so the
// stored place and vertical serve as they are. It needs no velocity, but `jd` must be the date of
// the position.
double Site::GetLookAngleElevation(const Vector3D& satellite, double jd) const {
    const Vector3D way = TurnZ(satellite, -Gmst(jd)) - fixed_;
    return std::asin(Vector3D::Dot(way, up_) / way.Magnitude());
}

}  // namespace Tovu::Astronomy::Satellites
