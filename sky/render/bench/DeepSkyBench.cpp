/*
 * Measures what one frame costs with an object in the scene for each deep-space record of the
 * catalogue. The set-up gives the host a viewer and a navigator, registers the templates and the
 * provider of information, and only then adds the objects. Viewer, navigator and time are locals
 * that the host's functions or the objects refer to, so they have to outlive the frames.
 */
#include <benchmark/benchmark.h>

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/search/TimeManager.h"
#include "sky/render/deepsky/DSOInfoProvider.h"
#include "sky/render/deepsky/DeepSkyTemplates.h"
#include "sky/render/test/GlobeViewer.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Initializer::ServiceInitializer;

// A view of 60 degrees.
struct Eye : GlobeViewer {
    // The height of the screen spans 60 degrees, so an object of 6 degrees takes a tenth of it.
    // The cast throws std::bad_cast for an object of another type.
    float PixelSize(const SkyObject& object, double) const override {
        return dynamic_cast<const DeepSpaceObject&>(object).AngularDiameter() * Height() / 60;
    }
};

// All of the catalogue, without drawing.
void DeepSkyFrame(benchmark::State& state) {
    Engine::ResetGlobals();
    Engine::TemporaryFolder folder;
    Global<Engine::Folders>().KeepAllIn(folder / "own");
    Global<Engine::Screen>().Set(1080, 2340, 480, {});
    Dispatcher::Instance();
    Eye viewer;
    viewer.tan = 0.577;
    SunNavigator navigator;
    TimeManager time;
    SkyHost host;
    host.GetViewer = [&] { return &viewer; };
    host.GetNavigator = [&] { return &navigator; };
    RegisterDeepSkyTemplates();
    const auto records = std::make_shared<SkyObjectsDataProvider>();
    ServiceInitializer::RegisterInstance<DSOInfoProvider>(std::make_shared<DSOInfoProvider>(records));
    auto& root = Global<Engine::Scene>().Root();
    int count = 0;
    for (const auto& record : records->GetAll<Data::DeepSpace>()) {
        // The running number gives each object a name of its own, and ends as the count reported
        // below.
        AddDeepSpaceObject(root, std::make_shared<DeepSpaceObject>(*record), time, std::to_string(++count));
    }
    // Ten frames pass unmeasured, so that work done only in the first ones stays out of the
    // result.
    Engine::RunFrames(10);
    for (auto _ : state) Engine::RunFrames(1);
    state.counters["objects"] = count;
    Engine::ResetGlobals();
}
BENCHMARK(DeepSkyFrame)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Sky
