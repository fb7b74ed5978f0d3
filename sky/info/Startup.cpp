/*
 * Enters the three services in the global list of types, under fixed names that must stay as they
 * are if a class is renamed.
 */
#include "sky/info/Startup.h"

#include "sky/info/SkyMediaProvider.h"
#include "sky/info/SkyObjectIconLoader.h"
#include "sky/info/SkyObjectsInfoProvider.h"

namespace Tovu::Sky {

void RegisterInfoServiceTypes() {
    auto& types = Engine::Global<Initializer::ServiceTypes>();
    types.Add<SkyObjectsInfoProvider>("Tovu.Sky.SkyObjectsInfoProvider");
    // This name has "Base" in it, unlike the class.
    types.Add<SkyObjectIconLoader>("Tovu.Sky.BaseSkyObjectIconLoader");
    types.Add<SkyMediaProvider>("Tovu.Sky.Media.SkyMediaProvider");
}

}  // namespace Tovu::Sky
