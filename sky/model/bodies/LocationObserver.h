#pragma once

#include <memory>

#include "common/services/place/Location.h"
#include "engine/base/Event.h"
#include "mathlib/QuaternionD.h"
#include "mathlib/Vector3D.h"
#include "sky/Sky.h"

namespace Tovu::Sky {

// Somebody who stands on a planet. Several navigators may look from the same place, and move with it.
class LocationObserver {
public:
    using Location = LocationService::Location;

    LocationObserver(std::shared_ptr<const SolarObject> home, Location location);

    const Location& CurrentLocation() const { return location_; }
    void SetCurrentLocation(Location location);
    // Also when the same place is set again.
    Engine::Event<> LocationChanged;

    const SolarObject& GetHomeSolarObject() const { return *home_; }
    // Earth radii above the surface and from the planet's centre.
    double GetDistanceFromHorizon() const;
    double GetDistanceFromCenter() const;
    // The zenith and local north in the planet's own axes.
    const MathLib::Vector3D& GetLocalDirection() const { return zenith_; }
    const MathLib::Vector3D& GetLocalForward() const { return north_; }

private:
    void Place();

    std::shared_ptr<const SolarObject> home_;
    Location location_;
    MathLib::Vector3D zenith_;
    MathLib::Vector3D north_;
};

}  // namespace Tovu::Sky
