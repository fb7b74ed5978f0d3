/*
 * Passes the positions from the location manager on to the app's location provider, unless there
 * is no manager or the current place is already other than the default.
 */
#include "gallery/guide/DevicePlace.h"

#include "app/core/providers/ServiceProvider.h"
#include "common/services/place/LocationManager.h"

namespace Tovu::Quenvar {

using LocationService::Location;
using LocationService::LocationManager;

void DevicePlace::OnCreate() {
    auto* manager = LocationManager::Instance();
    if (!manager || ServiceProvider::LocationProvider()->CurrentLocation().type != Location::Type::Default) return;
    // Subscribed before the request, so that a quick answer isn't missed.
    fixes_ = manager->OnLocationUpdated.Subscribe(
        [](const Location& fix) { ServiceProvider::LocationProvider()->SetCurrentLocation(fix); });
    manager->RequestLocation(true);
}

}  // namespace Tovu::Quenvar
