/*
 * Keeps a place as an angle along a full circle through both poles plus a longitude, so that
 * moving north can carry on over a pole.
 */
#include "astronomy/satellites/tracks/GeoMarker.h"

#include <fmt/format.h>

#include <cmath>

#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {

using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Remainder;

GeoMarker::GeoMarker(double latitude, double longitude, double altitude)
    : Altitude(altitude), angle_(Remainder(latitude, 360.0)), longitude_(longitude) {}

double GeoMarker::LongitudeDeg() const {
    // Folds the stored longitude, which may have grown by half turns: 190 becomes 370, then 10,
    // then -170.
    return Remainder(longitude_ + 180, 360.0) - 180;
}

void GeoMarker::MoveTo(double angle) {
    // Must be read before the angle changes, or a crossing would go unnoticed and the longitude
    // would stay on the wrong side.
    const bool wasBeyond = IsBeyondPole();
    angle_ = Remainder(angle, 360.0);
    if (IsBeyondPole() != wasBeyond) longitude_ += 180;
}

void GeoMarker::MoveNorth(double degrees) {
    MoveTo(IsBeyondPole() ? angle_ - degrees : angle_ + degrees);
}

GeoMarker GeoMarker::MidLatitude(const GeoMarker& a, const GeoMarker& b) {
    GeoMarker middle = a;
    // Takes the shorter way round: from 350 to 10 the difference -340 becomes 20, and the middle
    // is 0. Longitude and altitude start from those of a.
    middle.MoveTo(a.angle_ + std::remainder(b.angle_ - a.angle_, 360) / 2);
    return middle;
}

Geo GeoMarker::ToGeo() const {
    return {LatitudeDeg() * Deg2Rad, LongitudeDeg() * Deg2Rad, Altitude};
}

std::string GeoMarker::ToString() const {
    const double latitude = LatitudeDeg(), longitude = LongitudeDeg();
    return fmt::format("{:6.3f}{} {:7.3f}{}", std::abs(latitude), latitude >= 0 ? 'N' : 'S', std::abs(longitude),
                       longitude >= 0 ? 'E' : 'W');
}

}  // namespace Tovu::Astronomy::Satellites
