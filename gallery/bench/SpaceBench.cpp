#include <benchmark/benchmark.h>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "gallery/space/SpaceScene.h"
#include "gallery/stars/StarsScene.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;

void NextFrame() {
    Global<Engine::Clock>().NextFrame();
    Global<Engine::Input>().NextFrame(Global<Engine::Clock>().FrameTime());
    Global<Engine::Scene>().BeginFrame();
    Global<Engine::Scene>().Update();
    Global<Engine::Scene>().EndFrame();
}

void Frame(benchmark::State& state, const Engine::Template& scene, const char* commands, int year) {
    Engine::ResetGlobals();
    Global<Engine::Clock>().SetUtc(std::chrono::sys_days(std::chrono::year(year) / 3 / 10));
    Global<Engine::Screen>().Set(1080, 2340, 480, {});
    Global<Engine::Clock>().SetFixedStep(1 / 60.0);
    Global<Engine::Scene>().Root().Instantiate(scene, "scene");
    Global<Engine::Input>().Type(commands);
    Global<Engine::Input>().PressKey(Engine::Key::Return);
    NextFrame();
    Global<Engine::Input>().ReleaseKey(Engine::Key::Return);
    for (int i = 0; i < 100; ++i) NextFrame();
    for (auto _ : state) NextFrame();
    Engine::ResetGlobals();
}

// The work of a frame beside one planet, without drawing: 34 bodies move, each with its name.
void SpaceFrame(benchmark::State& state, const char* commands, int year = 2026) {
    Frame(state, BuildSpaceScene, commands, year);
}
BENCHMARK_CAPTURE(SpaceFrame, BesideTheEarth, "look Earth")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SpaceFrame, BesideSaturn, "look Saturn")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SpaceFrame, BesideTheSun, "look Sun")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SpaceFrame, BesideAComet, "look Halley", 1986)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SpaceFrame, BesideItsBareNucleus, "look Halley", 2026)->Unit(benchmark::kMicrosecond);

// The same for the naked-eye sky, with lines and names.
void StarsFrame(benchmark::State& state, const char* commands) {
    Frame(state, BuildStarsScene, commands, 2026);
}
BENCHMARK_CAPTURE(StarsFrame, AtOrion, "Orion")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(StarsFrame, AtCygnus, "Cygnus")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Sky
