/*
 * Small services that carry settings and facts of the device into the engine: the pixel density,
 * automatic rotation and the social network's kit. The first two act when they are created, the
 * last at creation and after each pause.
 */
#include "common/services/updates/DeviceInitializers.h"

#include "common/foundation/basics/Json.h"
#include "common/foundation/device/Device.h"
#include "common/foundation/device/PixelScale.h"
#include "common/services/updates/RemoteConfig.h"
#include "engine/base/Log.h"
#include "engine/base/Screen.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/ServiceKits.h"

namespace Tovu::Initializer {

using Engine::Global;
using Tovu::Service::RemoteConfig;

// Needs RemoteConfig to exist already; without it an error is logged and the density is never
// updated. The update runs once directly as well, for values that were there before the
// subscription.
DeviceDPIUpdater::DeviceDPIUpdater() {
    if (!RemoteConfig::HasInstance()) {
        Engine::Log::Error("DeviceDPIUpdater should be initialized after RemoteConfig");
        return;
    }
    const auto update = [] {
        // Without an object under this key the density and scale stay untouched.
        if (!RemoteConfig::Instance()->GetValue<Json>("custom_dpi").is_object()) return;
        Global<Device>().ResetDpi();
        ResetPixelScale();
    };
    subscription_ = RemoteConfig::Instance()->OnFetchComplete.Subscribe(update);
    update();
}

AutoRotationInitializer::AutoRotationInitializer() {
    Global<Engine::Screen>().SetFollowsDevice(Global<Engine::DeviceServices>().facts.rotatesAutomatically);
}

void FacebookInitializer::OnCreate() {
    Global<Engine::DeviceServices>().kits.ActivateSocialNetwork();
}

void FacebookInitializer::OnPause(bool paused) {
    if (!paused) Global<Engine::DeviceServices>().kits.ActivateSocialNetwork();
}

}  // namespace Tovu::Initializer
