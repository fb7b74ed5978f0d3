#pragma once

#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "common/services/place/Location.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Tovu::Quenvar {

// The place that everything on the screen is about, and its time zone. It outlives the process, and follows the device
// for as long as the person has chosen the device's position.
class LocationProvider : public Engine::Component {
public:
    using Location = LocationService::Location;

    const Location& CurrentLocation() const { return location_; }
    // The same place again changes nothing.
    void SetCurrentLocation(const Location& location);
    const AstronomyTimeZoneInfo& TimeZone() const { return timeZone_; }

    Engine::Event<const Location&> CurrentLocationChanged;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { fixes_.Cancel(); }

private:
    void Accept(const Location& location);
    void Follow(const Location& fix);

    Location location_;
    AstronomyTimeZoneInfo timeZone_;
    Engine::Subscription fixes_;
};

}  // namespace Tovu::Quenvar
