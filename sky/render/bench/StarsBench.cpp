/*
 * Measures the star field twice: making it from its template, and running frames with it. Both
 * need the template registered after the globals are reset and before it is instantiated. The
 * second also needs a viewer, which the host hands out by reference and which therefore outlives
 * the frames.
 */
#include <benchmark/benchmark.h>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/Scene.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/test/StillViewer.h"
#include "sky/render/stars/StarsScript.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;

void MakeStarField(benchmark::State& state) {
    Engine::ResetGlobals();
    RegisterStarTemplate();
    for (auto _ : state) {
        Global<Engine::Templates>().Instantiate("Templates/Stars", Global<Engine::Scene>().Root());
        // Clearing away is not timed. The reset takes the registered template with it, so it is
        // registered again before the next pass.
        state.PauseTiming();
        Engine::ResetGlobals();
        RegisterStarTemplate();
        state.ResumeTiming();
    }
}
BENCHMARK(MakeStarField)->Unit(benchmark::kMillisecond);

// All 118,000 of them, while the zoom changes; without drawing.
void StarFieldFrame(benchmark::State& state) {
    Engine::ResetGlobals();
    Global<Engine::Screen>().Set(1080, 2340, 480, {});
    StillViewer viewer;
    viewer.tan = 0.5;
    SkyHost host;
    host.GetViewer = [&] { return &viewer; };
    RegisterStarTemplate();
    auto& root = Global<Engine::Scene>().Root();
    auto& stars = *Global<Engine::Templates>().Instantiate("Templates/Stars", root)->Get<StarsScript>();
    for (auto _ : state) {
        // Set again in each pass, so that the cost of taking new parameters is part of the
        // measured frame.
        stars.SetStarParameters(1, 1);
        Global<Engine::Clock>().NextFrame();
        Global<Engine::Scene>().BeginFrame();
        Global<Engine::Scene>().Update();
    }
    Engine::ResetGlobals();
}
BENCHMARK(StarFieldFrame)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Sky
