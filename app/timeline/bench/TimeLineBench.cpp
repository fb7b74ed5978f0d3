#include <benchmark/benchmark.h>

#include "app/core/providers/ServiceProvider.h"
#include "app/timeline/TimeMachine.h"
#include "app/timeline/TimeMachineTemplate.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/UIUtils.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

namespace Tovu::Quenvar::UI {
namespace {

// What a frame costs while a finger pulls the line: the whole time machine with its layout, and all that begins anew
// when another day, hour or year comes into view.
void PullTheTimeLine(benchmark::State& state, double pointsAFrame) {
    using Engine::Global;
    Engine::ResetGlobals();
    Global<Engine::Clock>().SetFixedStep(1 / 60.0);
    Global<Engine::Screen>().Set(1080, 2340, 480, {});
    Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
    auto& root = Global<Engine::Scene>().Add("root").Add<Interface::BaseInterface>();
    Engine::SceneObject& object = root.Object().Instantiate(BuildTimeMachine, "TimeMachine");
    Interface::UIUtils::ChangeStyleRecursively(object);
    auto& machine = *object.Get<TimeMachine>();
    machine.UpdateTimeLineScale(static_cast<TimeLineType>(state.range(0)));
    Engine::RunFrames(60);
    auto& scroll = *machine.timeLine->scrollView;
    const double begin = ServiceProvider::TimeProvider()->Jd();
    for (auto _ : state) {
        scroll.ScrollToPos(scroll.Displacement() + pointsAFrame, false, false);
        Engine::RunFrames(1);
    }
    state.counters["days"] = ServiceProvider::TimeProvider()->Jd() - begin;
    Engine::ResetGlobals();
}
// Across the screen in a second and a half; and the costliest frame, in which all three periods are others.
BENCHMARK_CAPTURE(PullTheTimeLine, steadily, 4.0)->ArgName("scale")->DenseRange(0, 2)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(PullTheTimeLine, byAWholePeriod, 360.0)
    ->ArgName("scale")
    ->DenseRange(0, 2)
    ->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Quenvar::UI
