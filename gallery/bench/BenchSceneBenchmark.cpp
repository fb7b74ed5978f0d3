#include <benchmark/benchmark.h>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "gallery/engine/BenchScene.h"

namespace Engine {
namespace {

// What the main thread does in a frame in which nobody touches anything, without drawing.
void IdleFrame(benchmark::State& state) {
    ResetGlobals();
    Clock& clock = Global<Clock>();
    clock.SetFixedStep(1 / 60.0);
    Scene& scene = Global<Scene>();
    BuildBenchScene(scene.Add("bench"));
    for (auto _ : state) {
        clock.NextFrame();
        Global<Input>().NextFrame(clock.FrameTime());
        scene.BeginFrame();
        scene.Update();
        scene.EndFrame();
    }
    ResetGlobals();
}
BENCHMARK(IdleFrame)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
