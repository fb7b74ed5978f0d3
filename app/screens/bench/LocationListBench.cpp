/*
 * Measures one frame of the place search after its text has changed, for a single letter, a whole
 * word and an emptied field. The panel is built in a fresh set of globals over a temporary folder,
 * and the timing starts only when its list has loaded.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/places/LocationPickPanel.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/BaseInterface.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

namespace Tovu::Quenvar::UI {
namespace {

// The frame after a keystroke: the search through all places, and the rows that show what it found. Aim: below 4 ms.
void TypeInTheSearchField(benchmark::State& state, const char* text) {
    using Engine::Global;
    Engine::ResetGlobals();
    const Engine::TemporaryFolder data;
    Global<Engine::Folders>().KeepAllIn(data.Path());
    Global<Engine::Clock>().SetFixedStep(1 / 60.0);
    Global<Engine::Screen>().Set(1080, 2340, 480, {});
    Dispatcher::Instance();
    Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
    auto& root = Global<Engine::Scene>().Add("root").Add<Interface::BaseInterface>();
    auto& panel = *root.Object().Instantiate(BuildLocationPickPanel, "Places").Get<LocationPickPanel>();
    panel.SetState(false);
    panel.Open();
    // At least 60 frames, one second of the fixed clock, and then as many more as the list needs.
    // The sleep lets real time pass too, which the fixed step doesn't.
    for (int i = 0; i < 60 || !panel.locationList->IsLoaded(); ++i) {
        Engine::RunFrames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    for (auto _ : state) {
        state.PauseTiming();
        // Another text goes in first and gets its own two frames untimed, so that the timed frame
        // meets a real change.
        panel.searchEdit->SetText("x");
        Engine::RunFrames(2);
        panel.searchEdit->SetText(text);
        state.ResumeTiming();
        Engine::RunFrames(1);
    }
    // Comes before the temporary folder goes at the end of the function.
    Engine::ResetGlobals();
}
BENCHMARK_CAPTURE(TypeInTheSearchField, oneLetter, "s")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(TypeInTheSearchField, oneWord, "reykjavik")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(TypeInTheSearchField, nothing, "")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Quenvar::UI
