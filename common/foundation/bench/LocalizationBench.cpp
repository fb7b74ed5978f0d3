/*
 * Measures localization: the first text after a fresh start, a text once the engine is running,
 * and a formatted date. Each benchmark works on its own temporary folder and resets the engine's
 * globals at its end, while the folder still exists, since the folder is declared first and
 * destroyed last.
 */
#include <benchmark/benchmark.h>

#include "common/foundation/texts/DateTimeFormatter.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Global.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu {
namespace {

void StartEngine(const Engine::TemporaryFolder& data) {
    Engine::ResetGlobals();
    // Comes first, so that preferences and resources are touched only when the folders already
    // point to the temporary place.
    Engine::Global<Engine::Folders>().KeepAllIn(data.Path());
    Engine::Global<Engine::Preferences>();
    Engine::Global<Engine::Resources>();
    Engine::Global<Engine::SimulatedDevice>();
}

// Reads the cultures and the first table.
void ShowTheFirstText(benchmark::State& state) {
    const Engine::TemporaryFolder data;
    for (auto _ : state) {
        // The restart throws away what the last pass loaded, and the pause keeps its cost out of
        // the measured time.
        state.PauseTiming();
        StartEngine(data);
        state.ResumeTiming();
        benchmark::DoNotOptimize(Localization::Localize("COMMON_OK", "common"));
    }
    Engine::ResetGlobals();
}
BENCHMARK(ShowTheFirstText)->Unit(benchmark::kMicrosecond);

void ShowAText(benchmark::State& state) {
    const Engine::TemporaryFolder data;
    StartEngine(data);
    for (auto _ : state) benchmark::DoNotOptimize(Localization::Localize("COMMON_OK", "common"));
    Engine::ResetGlobals();
}
BENCHMARK(ShowAText);

void WriteADate(benchmark::State& state) {
    const Engine::TemporaryFolder data;
    StartEngine(data);
    using enum Formatters::DateTimeFormatterStyle;
    const CalendarTime time;
    for (auto _ : state) benchmark::DoNotOptimize(Formatters::DateTimeFormatter::Format(time, Medium, Short));
    Engine::ResetGlobals();
}
BENCHMARK(WriteADate);

}  // namespace
}  // namespace Tovu
