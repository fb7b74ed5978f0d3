/*
 * Turns longitude and latitude into zenith and north vectors in the body's own axes, and altitude
 * into distances. The vectors are worked out whenever a place is set, the distances on request.
 */
#include "sky/model/bodies/LocationObserver.h"

#include <cmath>
#include <utility>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

LocationObserver::LocationObserver(std::shared_ptr<const SolarObject> home, Location location)
    : home_(std::move(home)), location_(std::move(location)) {
    Place();
}

void LocationObserver::SetCurrentLocation(Location location) {
    location_ = std::move(location);
    // The directions must be ready before the event, as a listener may read them at once.
    Place();
    LocationChanged();
}

void LocationObserver::Place() {
    const double lon = location_.Longitude * MathLib::MathEx::Deg2Rad;
    const double lat = location_.Latitude * MathLib::MathEx::Deg2Rad;
    zenith_ = MathLib::MathEx::LonLatRadToDecart(lon, lat);
    // On the equator this is the y axis; at the poles the longitude still decides where it points.
    north_ = {-std::sin(lat) * std::cos(lon), std::cos(lat), -std::sin(lat) * std::sin(lon)};
}

double LocationObserver::GetDistanceFromHorizon() const {
    // Altitude is in metres: 2000 becomes 2 km, and then Earth radii.
    return location_.Altitude / 1000 * Astronomy::AstroConstants::EarthRadiusKMInverse;
}

double LocationObserver::GetDistanceFromCenter() const {
    return home_->Radius() + GetDistanceFromHorizon();
}

}  // namespace Tovu::Sky
