#include "common/interface/gallery/Gallery.h"
#include "engine/base/Global.h"
#include "engine/host/BenchScene.h"
#include "engine/host/Host.h"
#include "engine/scene/Scene.h"

int main(int argumentCount, char** arguments) {
    using namespace Engine;
    Global<Templates>().Register("Scenes/bench", BuildBenchScene);
    Tovu::Interface::RegisterGallery();
    return Global<Host>().Run(argumentCount, arguments, {.name = "Quenvar", .firstScene = "bench"});
}
