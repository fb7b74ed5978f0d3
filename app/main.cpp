/*
 * Sets the program up and runs it. Scene builders, templates and service types are registered
 * first, so that they can be found by name once the host is running. The host then gets the first
 * scene's name and a step that prepares settings, services and fonts, and its exit code is kept
 * while the globals are reset.
 */
#include "app/core/providers/Initializers.h"
#include "app/screens/loading/LoadingInterface.h"
#include "app/screens/main/MainScene.h"
#include "app/templates/Templates.h"
#include "common/foundation/device/PixelScale.h"
#include "common/foundation/startup/Settings.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/Startup.h"
#include "engine/base/Global.h"
#include "engine/host/Host.h"
#include "engine/scene/Scene.h"
#include "engine/text/Font.h"
#include "gallery/Scenes.h"

int main(int argumentCount, char** arguments) {
    using namespace Engine;
    Global<Templates>().Register("Scenes/loading", Tovu::Quenvar::LoadingScreen::BuildLoadingScene);
    Global<Templates>().Register("Scenes/main", Tovu::Quenvar::BuildMainScene);
    Tovu::Quenvar::RegisterTemplates();
    Tovu::RegisterDeveloperScenes();
    Tovu::RegisterServiceTypes();
    Tovu::Quenvar::RegisterServiceTypes();
    // Nothing in here runs at this point; the lambda is only handed to Run.
    const auto prepare = [] {
        Global<Tovu::Settings>().ReadPrivate();
        Tovu::StartServices();
        // Chinese characters take the forms of the language that the texts are in.
        Global<Fonts>().SetLanguage(Tovu::Localization::ActiveLanguage());
        // Where this factor is 3, the smallest screen below becomes 960 by 1704.
        const float point = Tovu::PixelScale(1);
        Global<Host>().SetSmallestScreen(320 * point, 568 * point);
    };
    const int exitCode = Global<Host>().Run(
        argumentCount, arguments,
        {.name = "Quenvar", .firstScene = "loading", .icon = "Textures/Interface/fullMoon@4", .prepare = prepare});
    ResetGlobals();  // ends the threads while all that they use still works
    return exitCode;
}
