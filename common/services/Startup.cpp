/*
 * Ties names to the C++ types of the services and starts those that "startup.json" asks for.
 * RegisterServiceTypes() fills the global table of types and registers a template for the audio
 * object. StartServices() reads the file and hands the parsed groups to a ServiceInitializer on a
 * new scene object. The first has to run before the second, as a name leads to a type only once it
 * is in the table.
 */
#include "common/services/Startup.h"

#include "common/foundation/device/DeviceCamera.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/metrics/AppAnalytics.h"
#include "common/foundation/metrics/FirebaseInitializer.h"
#include "common/foundation/sound/Audio.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/services/links/ExternalActivity.h"
#include "common/services/server/ServiceStates.h"
#include "common/services/updates/ConfigDataProvider.h"
#include "common/services/updates/DeviceInitializers.h"
#include "common/services/updates/LocalizationModifier.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu {

using Engine::Global;

void RegisterServiceTypes() {
    auto& types = Global<Initializer::ServiceTypes>();
    // The string is the key, independent of the class name: renaming a class leaves it as it was,
    // and whoever changes a string has to change it wherever the service is named.
    types.Add<Dispatcher>("Tovu.Dispatcher");
    types.Add<Initializer::FirebaseInitializer>("Tovu.Initializer.FirebaseInitializer");
    types.Add<Metrics::Analytics>("Tovu.Metrics.Analytics");
    types.Add<Metrics::AppAnalytics>("Tovu.Metrics.AppAnalytics");
    types.Add<Service::UpdateManager>("Tovu.Service.UpdateManager");
    types.Add<Initializer::ConfigInitializer>("Tovu.Initializer.ConfigInitializer");
    types.Add<Initializer::DeviceDPIUpdater>("Tovu.Initializer.DeviceDPIUpdater");
    types.Add<Initializer::LocalizationModifierInitializer>("Tovu.Initializer.LocalizationModifierInitializer");
    types.Add<Initializer::AutoRotationInitializer>("Tovu.Initializer.AutoRotationInitializer");
    types.Add<Initializer::ShortcutInitializer>("Tovu.Initializer.ShortcutInitializer");
    types.Add<Initializer::FacebookInitializer>("Tovu.Initializer.FacebookInitializer");
    types.Add<Service::Core::BaseServiceStates>("Tovu.Service.Core.BaseServiceStates");
    types.Add<DeviceCamera>("Tovu.DeviceCamera");

    Global<Engine::Templates>().Register("Templates/Services/Audio", [](Engine::SceneObject& object) {
        // Nobody asked for music, and no page of the settings turns it off.
        object.Add<Audio>().playMusicAutomatically = false;
    });
}

void StartServices() {
    Engine::Log::Guard("StartServices", [] {
        const std::string path = Engine::Files::Join(Global<Engine::Folders>().ReadOnlyData(), "startup.json");
        // If the file cannot be read, the parser gets an empty text. The groups are then moved
        // into the new component, so they cannot be used here afterwards.
        auto groups = Initializer::ParseInitializerGroups(Engine::Files::ReadText(path).value_or(""));
        Global<Engine::Scene>().Add("Services").Add<Initializer::ServiceInitializer>(std::move(groups));
    });
}

}  // namespace Tovu
