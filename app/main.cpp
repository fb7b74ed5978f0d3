#include "app/core/TextsScene.h"
#include "common/foundation/Localization.h"
#include "common/interface/gallery/Gallery.h"
#include "engine/base/Global.h"
#include "engine/host/BenchScene.h"
#include "engine/host/Host.h"
#include "engine/scene/Scene.h"
#include "engine/text/Font.h"

int main(int argumentCount, char** arguments) {
    using namespace Engine;
    auto& templates = Global<Templates>();
    templates.Register("Scenes/bench", BuildBenchScene);
    templates.Register("Scenes/texts", Tovu::Quenvar::BuildTextsScene);
    Tovu::Interface::RegisterGallery();
    // Chinese characters take the forms of the language that the texts are in.
    const auto prepare = [] { Global<Fonts>().SetLanguage(Tovu::Localization::ActiveLanguage()); };
    return Global<Host>().Run(argumentCount, arguments, {.name = "Quenvar", .firstScene = "bench", .prepare = prepare});
}
