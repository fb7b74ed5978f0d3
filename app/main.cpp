#include "engine/base/Global.h"
#include "engine/host/BenchScene.h"
#include "engine/host/Host.h"
#include "engine/scene/Scene.h"

int main(int argumentCount, char** arguments) {
    using namespace Engine;
    Global<Templates>().Register("Scenes/bench", BuildBenchScene);
    return Global<Host>().Run(argumentCount, arguments, {.name = "Quenvar", .firstScene = "bench"});
}
