/*
 * Registers three service classes under the names by which start-up data asks for them, so a name
 * changed here must change there too.
 */
#include "sky/model/registry/Startup.h"

#include "common/foundation/startup/ServiceInitializer.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/registry/BaseObjects.h"

namespace Tovu::Sky {

void RegisterServiceTypes() {
    auto& types = Engine::Global<Initializer::ServiceTypes>();
    types.Add<SkyObjectsDataProvider>("Tovu.Sky.SkyObjectsDataProvider");
    types.Add<SimpleObjects>("Tovu.Sky.SimpleObjects");
    types.Add<BaseObjects>("Tovu.Sky.BaseObjects");
}

}  // namespace Tovu::Sky
