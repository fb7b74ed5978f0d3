/*
 * Measures what the legend costs per frame while tucked away, while open and while opening. The
 * fixture builds services, interface and legend anew, and the benchmarks then advance the engine
 * frame by frame with a fixed step.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "app/core/providers/ServiceProvider.h"
#include "app/legend/LegendController.h"
#include "app/legend/LegendTemplate.h"
#include "common/interface/control/BaseInterface.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

namespace Tovu::Quenvar::UI {
namespace {

using Engine::Global;

class LegendBench : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        // Clears what an earlier benchmark left, before the clock, screen and scene are set up.
        Engine::ResetGlobals();
        Global<Engine::Clock>().SetFixedStep(1 / 60.0);
        Global<Engine::Screen>().Set(1080, 2340, 480, {});
        Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
        auto& root = Global<Engine::Scene>().Add("root").Add<Interface::BaseInterface>();
        legend = root.Object().Instantiate(BuildLegend, "Legend").Get<LegendController>();
        // Lets the first frames pass outside the measured loop.
        Engine::RunFrames(10);
    }
    void TearDown(benchmark::State&) override { Engine::ResetGlobals(); }

protected:
    LegendController* legend = nullptr;
};

BENCHMARK_F(LegendBench, AFrameTuckedAway)(benchmark::State& state) {
    for (auto _ : state) Engine::RunFrames(1);
}

// With the values of the moment written anew in each.
BENCHMARK_F(LegendBench, AFrameOpen)(benchmark::State& state) {
    ServiceProvider::TimeProvider()->SetNow(true);
    legend->MoveToLeft(0);
    // 120 steps of 1/60 s are two seconds, so the opening is over before the measuring starts.
    Engine::RunFrames(120);
    for (auto _ : state) Engine::RunFrames(1);
}

// The slowest on the way out, in microseconds.
BENCHMARK_F(LegendBench, TheCostliestFrameOfOpening)(benchmark::State& state) {
    double day = ServiceProvider::TimeProvider()->Jd();
    double costliest = 0;
    for (auto _ : state) {
        // Another day in each round, so that values cannot simply be kept from the last one.
        ServiceProvider::TimeProvider()->SetJd(++day);
        legend->MoveToLeft(0);
        for (int i = 0; i < 120; ++i) {
            const std::clock_t begin = std::clock();
            Engine::RunFrames(1);
            // std::clock counts processor time, so waiting adds nothing. The largest value of all
            // rounds is kept, not an average.
            costliest = std::max(costliest, static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC * 1e6);
        }
        legend->MoveToRight(0);
        Engine::RunFrames(120);
    }
    state.counters["costliest"] = costliest;
}

}  // namespace
}  // namespace Tovu::Quenvar::UI
