/*
 * Has the kits check their dependencies on creation and announces success through the Dispatcher,
 * by a flag and an event.
 */
#include "common/foundation/metrics/FirebaseInitializer.h"

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/ServiceKits.h"

namespace Tovu::Initializer {

using Engine::DeviceServices;
using Engine::Global;

void FirebaseInitializer::OnCreate() {
    Global<DeviceServices>().kits.CheckDependencies(
        [self = Engine::Ref<FirebaseInitializer>(this)](const std::string& problem) {
            if (!problem.empty()) {
                Engine::Log::Error("Could not resolve all Firebase dependencies: " + problem);
                return;
            }
            Dispatcher::Add([self] {
                // The singleton may be gone when the task runs.
                if (self) self->Resolve();
            });
        });
}

void FirebaseInitializer::Resolve() {
    // Set before the event, so handlers that ask already see it. Data collection is switched on
    // after they have run.
    isResolved_ = true;
    DependenciesResolved();
    Global<DeviceServices>().kits.SetDataCollection(true);
}

}  // namespace Tovu::Initializer
