#pragma once

#include <optional>
#include <string>

#include "common/foundation/startup/Singleton.h"
#include "common/services/place/Location.h"

namespace Tovu::LocationService {

// Owns the position sensor of the device: asks for the permission, takes a fix and switches the sensor off again.
//
//   token_ = manager.OnLocationUpdated.Subscribe([](const Location& location) { ... });
//   manager.RequestLocation(true);
class LocationManager : public Singleton<LocationManager> {
public:
    // Only a request of the user may open the dialog for the permission or end in an error.
    void RequestLocation(bool userRequest);

    // The last fix, from whatever time of this run.
    const std::optional<Location>& CurrentLocation() const { return currentLocation_; }
    bool IsLocationServiceAllowed() const;
    // Whether the user refused once: then only the system's settings help.
    bool PermissionWasRequested() const;
    bool IsUpdating() const { return isUpdating_; }

    Engine::Event<> OnStarted;
    Engine::Event<> OnStopped;
    Engine::Event<const std::string&> OnError;
    Engine::Event<const Location&> OnLocationUpdated;

    void OnUpdate() override;
    void OnPause(bool paused) override;

private:
    void RequestPermission();
    void Start();
    void Stop();

    std::optional<Location> currentLocation_;
    bool needUpdate_ = false;
    bool isUpdating_ = false;
    float updateTimer_ = 0;
};

}  // namespace Tovu::LocationService
