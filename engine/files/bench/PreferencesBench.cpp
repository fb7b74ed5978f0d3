#include <benchmark/benchmark.h>

#include <string>

#include "engine/files/Preferences.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Engine {
namespace {

// What one change costs the main thread in a store of an application long in use.
void SavePreferences(benchmark::State& state) {
    const TemporaryFolder folder;
    PreferenceStore store(folder / "p.json");
    for (int i = 0; i < 300; ++i) store.SetInt("Some.Setting.Number." + std::to_string(i), i);
    int value = 0;
    for (auto _ : state) {
        store.SetInt("Changing", ++value);
        store.Save();
    }
}
BENCHMARK(SavePreferences);

}  // namespace
}  // namespace Engine
