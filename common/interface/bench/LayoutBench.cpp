#include <benchmark/benchmark.h>

#include "common/interface/control/BaseInterface.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface {
namespace {

// A steady frame of 500 rows with a box, an icon and a text: 2,000 controls in which nothing changes.
void LayOut2000Controls(benchmark::State& state) {
    Engine::ResetGlobals();
    auto& root = Engine::Global<Engine::Scene>().Add("root").Add<BaseInterface>();
    for (int i = 0; i < 500; ++i) {
        Engine::SceneObject& row = root.Object().AddChild("row");
        row.Add<Control>().designSize = {300, 48};
        row.Instantiate(MakeBox({}), "Box");
        row.Instantiate(MakeIcon({.picture = "sunrise"}), "Icon");
        row.Instantiate(MakeText({.text = "Sunrise at 5:41"}), "Text");
    }
    root.Layout(nullptr);
    for (auto _ : state) root.Layout(nullptr);
    Engine::ResetGlobals();
}
BENCHMARK(LayOut2000Controls)->Unit(benchmark::kMicrosecond);

// What a changed line costs: measuring, fitting and its new glyphs.
void ShowANewText(benchmark::State& state) {
    Engine::ResetGlobals();
    auto& root = Engine::Global<Engine::Scene>().Add("root").Add<BaseInterface>();
    auto& text = *root.Object().Instantiate(MakeText({}), "Text").Get<SpriteText>();
    for (int second = 0; auto _ : state) {
        text.SetText("Sunrise in " + std::to_string(second++) + " s");
        root.Layout(nullptr);
    }
    Engine::ResetGlobals();
}
BENCHMARK(ShowANewText)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Interface
