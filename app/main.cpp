#include "app/core/providers/Initializers.h"
#include "app/templates/Templates.h"
#include "app/today/TodayScene.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/Startup.h"
#include "engine/base/Global.h"
#include "engine/host/Host.h"
#include "engine/scene/Scene.h"
#include "engine/text/Font.h"
#include "gallery/TextsScene.h"
#include "gallery/app/CompassTestScene.h"
#include "gallery/app/SearchScene.h"
#include "gallery/app/SkyControlsScene.h"
#include "gallery/app/SkyElementsScene.h"
#include "gallery/app/SkyScene.h"
#include "gallery/app/TimeScene.h"
#include "gallery/engine/BenchScene.h"
#include "gallery/interface/Gallery.h"
#include "gallery/sky/LinesScene.h"

int main(int argumentCount, char** arguments) {
    using namespace Engine;
    auto& templates = Global<Templates>();
    templates.Register("Scenes/today", Tovu::Quenvar::BuildTodayScene);
    templates.Register("Scenes/bench", BuildBenchScene);
    templates.Register("Scenes/texts", Tovu::Quenvar::BuildTextsScene);
    templates.Register("Scenes/sky", Tovu::Quenvar::BuildSkyScene);
    templates.Register("Scenes/search", Tovu::Quenvar::BuildSearchScene);
    templates.Register("Scenes/sky/controls", Tovu::Quenvar::BuildSkyControlsScene);
    templates.Register("Scenes/sky/test", Tovu::Quenvar::BuildCompassTestScene);
    templates.Register("Scenes/gallery/lines", Tovu::Sky::BuildLinesScene);
    templates.Register("Scenes/sky/elements", Tovu::Quenvar::BuildSkyElementsScene);
    templates.Register("Scenes/sky/elements-inside", Tovu::Quenvar::BuildSkyElementsInsideScene);
    Tovu::Quenvar::RegisterTemplates();
    templates.Register("Scenes/time", Tovu::Quenvar::BuildTimeScene);
    templates.Register("Scenes/time/figures", Tovu::Quenvar::BuildTimeFiguresScene);
    Tovu::Interface::RegisterGallery();
    Tovu::RegisterServiceTypes();
    Tovu::Quenvar::RegisterServiceTypes();
    const auto prepare = [] {
        Tovu::StartServices();
        // Chinese characters take the forms of the language that the texts are in.
        Global<Fonts>().SetLanguage(Tovu::Localization::ActiveLanguage());
    };
    const int exitCode = Global<Host>().Run(
        argumentCount, arguments,
        {.name = "Quenvar", .firstScene = "today", .icon = "Textures/Interface/fullMoon@4", .prepare = prepare});
    ResetGlobals();  // ends the threads while all that they use still works
    return exitCode;
}
