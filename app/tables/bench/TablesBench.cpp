/*
 * Measures how long a table takes to open and what a frame costs while it scrolls, for the table
 * kinds 0 to 11. Both benchmarks build a fresh scene with MakeTables, drive it frame by frame with
 * RunFrames, and reset the globals at the end, because scene, clock and screen live there and
 * would carry over into the next run.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "app/core/providers/ServiceProvider.h"
#include "app/tables/TableController.h"
#include "common/interface/control/BaseInterface.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/files/Folders.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

namespace Tovu::Quenvar::UI::Tables {
namespace {

using Engine::Global;

TableController& MakeTables() {
    Engine::ResetGlobals();
    Global<Engine::Folders>().SetBuiltInResources(Engine::Folders::Shipped());
    Global<Engine::Folders>().SetReadOnlyData(Engine::Folders::Shipped());
    // Animations advance by a sixtieth of a second per frame however long the frame takes, so runs
    // stay comparable.
    Global<Engine::Clock>().SetFixedStep(1 / 60.0);
    Global<Engine::Screen>().Set(1080, 2340, 480, {});
    Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
    auto& root = Global<Engine::Scene>().Add("root").Add<Interface::BaseInterface>();
    auto& tables = *root.Object().Instantiate(BuildTables, "Tables").Get<TableController>();
    Engine::RunFrames(1);
    return tables;
}

// From the tap to the first frame with all rows in view, each time on another day.
void OpenATable(benchmark::State& state) {
    TableController& tables = MakeTables();
    TimeProvider& clock = *ServiceProvider::TimeProvider();
    for (auto _ : state) {
        // Closing the table, moving the clock 200 days on and the frame that follows stay out of
        // the measured time. The new day keeps the table from opening on rows it already has.
        state.PauseTiming();
        tables.SetShowProgress(0);
        clock.SetJd(clock.Jd() + 200);
        Engine::RunFrames(1);
        state.ResumeTiming();
        tables.ShowTable(static_cast<TableKind>(state.range(0)));
        tables.SetShowProgress(1);
        Engine::RunFrames(1);
    }
    Engine::ResetGlobals();
}
BENCHMARK(OpenATable)->ArgName("kind")->DenseRange(0, 11)->Unit(benchmark::kMillisecond);

// A fling through the table: the mean frame, and the costliest one.
void ScrollATable(benchmark::State& state) {
    TableController& tables = MakeTables();
    tables.ShowTable(static_cast<TableKind>(state.range(0)));
    tables.SetShowProgress(1);
    Engine::RunFrames(1);
    TableList& list = *tables.tableContainer->table;
    double worst = 0;
    for (auto _ : state) {
        // Goes back to the top when less than 1000 is left, which keeps the steps of 60 clear of
        // the end.
        if (list.ScrollPosition() + 1000 > list.TotalSpace()) list.ScrollToPos(0, false, false);
        const auto begin = std::chrono::steady_clock::now();
        list.ScrollToPos(list.ScrollPosition() + 60, false, false);
        Engine::RunFrames(1);
        // The benchmark reports a mean over its iterations, so the slowest frame is timed and kept
        // here.
        worst = std::max(worst,
                         std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
    }
    state.counters["worst_ms"] = worst;
    Engine::ResetGlobals();
}
BENCHMARK(ScrollATable)->ArgName("kind")->DenseRange(0, 11)->Iterations(150)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tovu::Quenvar::UI::Tables
