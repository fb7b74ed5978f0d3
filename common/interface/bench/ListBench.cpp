/*
 * Measures a list of 10,000 rows in two ways: moving it and laying it out frame by frame, and
 * calculating its offsets alone. Both benchmarks build their list in fresh globals and reset them
 * again at the end, so no scene is carried from one to the next.
 */
#include <benchmark/benchmark.h>

#include "common/interface/control/BaseInterface.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/lists/ListItem.h"
#include "common/interface/templates/Lists.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface {
namespace {

struct Places : ListControl {
    Places() { anchor = {Anchor::BothSides, Anchor::BothSides}; }
    int ItemCount(int) const override { return 10000; }
    float GetItemSpace(int, int) const override { return ListItem::Height; }
    Control* CreateItem(int, int index) override {
        const ListItemOptions options{.text = std::to_string(index), .comment = "44.0° S, 170.5° E", .icon = "place"};
        return Object().Instantiate(MakeListItem(options), "row").Get<Control>();
    }
};

// A frame of a list of 10,000 rows that moves by this many points a frame. At 56 points, each frame makes a row.
void Scroll10000Rows(benchmark::State& state) {
    Engine::ResetGlobals();
    auto& root = Engine::Global<Engine::Scene>().Add("root").Add<BaseInterface>();
    auto& list = root.Object().AddChild("list").Add<Places>();
    root.Layout(nullptr);
    double pos = 0;
    std::size_t rows = 0;
    for (auto _ : state) {
        pos += static_cast<double>(state.range());
        // Goes back to the top: at 56 points a frame this happens in frame 8,929, when the
        // position would be 500,024. That one frame has to show quite other rows.
        if (pos > 500000) pos = 0;
        list.ScrollToPos(pos, false, false);
        root.Layout(nullptr);
        rows = std::max(rows, list.VisibleItems().size());

        // Without the update, rows that left would pile up over the run; the pause keeps their
        // removal out of the measured time.
        state.PauseTiming();
        Engine::Global<Engine::Scene>().Update();  // frees the rows that left
        state.ResumeTiming();
    }
    state.counters["rows"] = static_cast<double>(rows);
    Engine::ResetGlobals();
}
BENCHMARK(Scroll10000Rows)->Arg(0)->Arg(4)->Arg(56)->Unit(benchmark::kMicrosecond);

void Measure10000Rows(benchmark::State& state) {
    Engine::ResetGlobals();
    auto& list = Engine::Global<Engine::Scene>().Add("list").Add<Places>();
    for (auto _ : state) list.CalculateOffsets();
    Engine::ResetGlobals();
}
BENCHMARK(Measure10000Rows)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Interface
