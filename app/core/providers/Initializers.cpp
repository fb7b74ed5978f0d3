/*
 * Registers the service types of the sky library and then the planner's own two, which set the
 * pixel scales and a crash report key in their constructors.
 */
#include "app/core/providers/Initializers.h"

#include "common/foundation/device/PixelScale.h"
#include "common/foundation/metrics/CrashlyticsHelper.h"
#include "common/foundation/texts/Localization.h"
#include "sky/info/Startup.h"
#include "sky/model/registry/Startup.h"

namespace Tovu::Quenvar {

void RegisterServiceTypes() {
    Sky::RegisterServiceTypes();
    Sky::RegisterInfoServiceTypes();
    auto& types = Engine::Global<Tovu::Initializer::ServiceTypes>();
    // The name is plain text, not derived from the class: renaming the class does not change it,
    // and whoever asks by name must use exactly this spelling.
    types.Add<Initializer::ScaleInitializer>("Tovu.Quenvar.Initializer.ScaleInitializer");
    types.Add<Initializer::AnalyticsInitializer>("Tovu.Quenvar.Initializer.AnalyticsInitializer");
}

namespace Initializer {

ScaleInitializer::ScaleInitializer() {
    SetSupportedScales({1, 1.5f, 2, 2.5f, 3, 4});
}

AnalyticsInitializer::AnalyticsInitializer() {
    Metrics::CrashlyticsHelper::SetCustomKey("systemLanguage", Localization::SystemLanguage());
}

}  // namespace Initializer
}  // namespace Tovu::Quenvar
