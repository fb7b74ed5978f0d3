/*
 * Times single frames of the whole sky scene, seen from outside or from inside, under three loads:
 * the clock running on, the time dragged forward in small steps, and jumps of a full day. Each
 * benchmark builds its own WholeSky before its loop, so building and settling the scene is not
 * timed. The scene, the clock and the folders are engine globals, so two such skies must not exist
 * at once.
 */
#include <benchmark/benchmark.h>

#include "app/compass/layers/CompassManager.h"
#include "app/core/providers/ServiceProvider.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;

// The sky with all its layers, without its drawing.
class WholeSky {
public:
    explicit WholeSky(bool isInside) {
        Engine::ResetGlobals();
        Global<Engine::Folders>().KeepAllIn(data_.Path());
        Global<Engine::Clock>().SetFixedStep(1 / 60.0);
        Engine::SceneObject& root = Global<Engine::Scene>().Root();
        root.Add<ServiceProvider>();
        auto* sphere = root.Instantiate(BuildCompass, "Sky").Get<CompassController>();
        const auto build = [&](Engine::SceneObject& object) {
            auto& layers = object.Add<CompassManager>();
            layers.controller = sphere;
            layers.defaultEnabledKinds = {TableKinds.begin(), TableKinds.end()};
        };
        root.Instantiate(build, "Layers");
        // The view is set with a switching time of 0, and ten more frames pass before anything is
        // timed.
        Engine::RunFrames(1);
        sphere->SetMode(isInside, false, 0);
        Engine::RunFrames(10);
    }
    // The body runs before data_ is destroyed, so the globals are gone before the folder they were
    // pointed at.
    ~WholeSky() { Engine::ResetGlobals(); }

private:
    const Engine::TemporaryFolder data_;
};

void RunTheClock(benchmark::State& state) {
    const WholeSky sky(state.range(0) != 0);
    for (auto _ : state) Engine::RunFrames(1);
}
BENCHMARK(RunTheClock)->ArgName("inside")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// A day in a second.
void DragTheClockOverDays(benchmark::State& state) {
    const WholeSky sky(state.range(0) != 0);
    TimeProvider& time = *ServiceProvider::TimeProvider();
    for (auto _ : state) {
        // A sixtieth of a day is 24 minutes, so about one frame in 60 also crosses into the next
        // day.
        time.SetJd(time.Jd() + 1 / 60.0);
        Engine::RunFrames(1);
    }
}
BENCHMARK(DragTheClockOverDays)->ArgName("inside")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// The frame in which all layers are made anew.
void ShowTheNextDay(benchmark::State& state) {
    const WholeSky sky(state.range(0) != 0);
    TimeProvider& time = *ServiceProvider::TimeProvider();
    for (auto _ : state) {
        time.SetJd(time.Jd() + 1);
        Engine::RunFrames(1);
    }
}
BENCHMARK(ShowTheNextDay)->ArgName("inside")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tovu::Quenvar
