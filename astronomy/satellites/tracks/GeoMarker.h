#pragma once

#include <string>

#include "astronomy/satellites/elements/Coordinates.h"

namespace Tovu::Astronomy::Satellites {

// A point that walks over the ground, also across the poles. Degrees; northward means away from the South Pole.
//
//   GeoMarker marker(80, 0);
//   marker.MoveNorth(20);  // 80 north again, on the other side
class GeoMarker {
public:
    GeoMarker(double latitude, double longitude, double altitude = 0);

    double LatitudeDeg() const { return IsBeyondPole() ? 180 - angle_ : angle_ > 270 ? angle_ - 360 : angle_; }
    // From -180 to below 180.
    double LongitudeDeg() const;
    double Altitude;  // km

    void MoveNorth(double degrees);
    void MoveSouth(double degrees) { MoveNorth(-degrees); }
    void MoveEast(double degrees) { longitude_ += degrees; }
    void MoveWest(double degrees) { longitude_ -= degrees; }

    // Half-way along the circle that both meridians make.
    static GeoMarker MidLatitude(const GeoMarker& a, const GeoMarker& b);

    Geo ToGeo() const;
    // "33.900S 151.200E"
    std::string ToString() const;

private:
    bool IsBeyondPole() const { return angle_ > 90 && angle_ <= 270; }
    void MoveTo(double angle);

    double angle_ = 0;  // along the circle: 90 at the North Pole, 270 at the South Pole
    double longitude_;
};

}  // namespace Tovu::Astronomy::Satellites
