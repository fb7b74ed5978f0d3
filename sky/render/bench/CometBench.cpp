#include <benchmark/benchmark.h>

#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "sky/render/travellers/CometMesh.h"

namespace Tovu::Sky {
namespace {

// A tail takes a new shape in each frame in which one flies around the comet.
void BendATail(benchmark::State& state) {
    Engine::ResetGlobals();
    auto& tail = Engine::Global<Engine::Scene>().Root().AddChild("tail").Add<CometMesh>();
    tail.yscale = 15;
    tail.xscale = 10;
    for (auto _ : state) {
        tail.xshift = tail.xshift < 10 ? 12 : 8;
        tail.OnUpdate();
    }
    Engine::ResetGlobals();
}
BENCHMARK(BendATail)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Sky
