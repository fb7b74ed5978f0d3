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

    // A device that lies still tells its position anew, a few metres off, each time that somebody comes back to the
    // application: nothing that is shown begins anew for that.
    Engine::Event<const Location&> CurrentLocationChanged;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { fixes_.Cancel(); }

private:
    void Accept(const Location& location);
    void Follow(const Location& fix);

    Location location_;
    Location told_;  // with the last event
    AstronomyTimeZoneInfo timeZone_;
    Engine::Subscription fixes_;
};

}  // namespace Tovu::Quenvar
