/*
 * Turns requests for a position into runs of the device's sensor. A request only sets a flag; the
 * next OnUpdate starts the sensor, and later calls poll it. A run ends when a fix lies close to
 * the one before it, and starts again when the fixes do not settle in time. The last fix outlives
 * a run, so a new run can end with its first fix.
 */
#include "common/services/place/LocationManager.h"

#include <cmath>

#include "common/foundation/device/AndroidPermissions.h"
#include "engine/base/Clock.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/LocationSensor.h"
#include "engine/files/Preferences.h"

namespace Tovu::LocationService {
namespace {

using Engine::DeviceServices;
using Engine::Global;

constexpr float kTimeOut = 60;
constexpr float kAccuracy = 10;
// Metres, as Location::Distance returns them.
constexpr double kNear = 1000;
constexpr const char* kRefusedKey = "LocationPermissionWasRequested";
const std::string kNotAllowed = "User not allowed location service";

}  // namespace

bool LocationManager::IsLocationServiceAllowed() const {
    return AndroidPermissions::Has(AndroidPermissions::FineLocation());
}

bool LocationManager::PermissionWasRequested() const {
    // The key is written only on a denial, so a dialog that was granted leaves this false.
    return Global<Engine::Preferences>().GetBool(kRefusedKey);
}

void LocationManager::RequestLocation(bool userRequest) {
    if (IsLocationServiceAllowed()) {
        // A request during a run is dropped, since that run will report the position anyway.
        if (!isUpdating_) needUpdate_ = true;
        return;
    }
    if (!userRequest) return;
    // Up to API level 22 permissions are given when the application is installed, or never.
    const int apiLevel = Global<DeviceServices>().facts.apiLevel;
    // A level of 0 or less does not count as an old system and goes on to the dialog.
    if (apiLevel > 0 && apiLevel <= 22) {
        OnError(kNotAllowed);
    } else {
        RequestPermission();
    }
}

void LocationManager::RequestPermission() {
    // What a grant changes is seen when the application resumes after the dialog.
    AndroidPermissions::Request(AndroidPermissions::FineLocation(),
                                [self = Engine::Ref<LocationManager>(this)](Engine::PermissionAnswer answer) {
                                    // The answer can come after the manager is gone, hence the
                                    // reference that is checked first.
                                    if (!self || answer != Engine::PermissionAnswer::Denied) return;
                                    auto& preferences = Global<Engine::Preferences>();
                                    preferences.SetBool(kRefusedKey, true);
                                    preferences.Save();
                                    self->OnError(kNotAllowed);
                                });
}

void LocationManager::Start() {
    Global<DeviceServices>().location.Start(kAccuracy);
    isUpdating_ = true;
    updateTimer_ = kTimeOut;
    OnStarted();
}

void LocationManager::Stop() {
    Global<DeviceServices>().location.Stop();
    // Cleared before the event, so that a listener of OnStopped can already request the next run.
    isUpdating_ = false;
    OnStopped();
}

void LocationManager::OnPause(bool paused) {
    // Coming back counts as a request of the application: with the permission it starts a run,
    // without it nothing happens.
    if (!paused) RequestLocation(false);
}

void LocationManager::OnUpdate() {
    if (std::exchange(needUpdate_, false)) Start();
    if (!isUpdating_) return;
    const auto fix = Global<DeviceServices>().location.Fix();
    // The sum is not finite as soon as one of the two is not. Returning here also leaves the timer
    // alone, so time without a usable fix does not count towards the timeout.
    if (!fix || !std::isfinite(fix->latitude + fix->longitude)) return;  // the first one may take any time

    // Copied, because currentLocation_ is overwritten below and the distance is measured from the
    // older fix.
    const std::optional<Location> previous = currentLocation_;
    const double altitude = std::isfinite(fix->altitude) ? fix->altitude : 0;  // not every device knows it
    const Location location(fix->latitude, fix->longitude, altitude, Location::Type::GPS);
    if (location != previous) {
        currentLocation_ = location;
        OnLocationUpdated(location);
    }
    // The very first fix has nothing to be compared with, so it takes a second one to end the run.
    if (previous && location.Distance(*previous) < kNear) return Stop();

    if (updateTimer_ <= 0) {
        // Listeners hear of the stop, the error and the new start in this order; Start also
        // refills the timer.
        Stop();
        OnError("Can't initialize location: time out");
        Start();
    } else {
        updateTimer_ -= Global<Engine::Clock>().FrameTime();
    }
}

}  // namespace Tovu::LocationService
