/*
 * Measures a frame with a thousand satellites, from moving the clock to updating the scene. Each
 * satellite is a model made from a catalogue record, paired with a scene object that shows it. In
 * each frame time advances first, then the Earth, then each satellite with its visibility, and the
 * scene comes last, so that it works with positions of the same moment.
 */
#include <benchmark/benchmark.h>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/Scene.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/satellites/Convert.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/search/TimeManager.h"
#include "sky/model/test/PlannerSky.h"
#include "sky/model/test/StillViewer.h"
#include "sky/render/travellers/SatelliteSceneObject.h"
#include "sky/render/travellers/SatelliteTemplate.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;

// Calls everything visible, so that no satellite is spared its work for being out of view and the
// load stays the same from frame to frame.
struct WideViewer : StillViewer {
    bool IsVisible(const SkyObject&, double) const override { return true; }
    double TargetFov(const SkyObject&) const override { return 60; }
    float Height() const override { return 2340; }
};

// A thousand of them over the Earth, with tails, while the clock runs fast; without drawing.
void SatellitesFrame(benchmark::State& state) {
    Engine::ResetGlobals();
    Global<Engine::Screen>().Set(1080, 2340, 480, {});
    Global<Engine::Clock>().SetFixedStep(1 / 60.0);
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(0, 0);
    WideViewer viewer;
    viewer.place = {0, 0, -10};
    viewer.tan = 0.5;
    SkyHost host;
    host.GetViewer = [&] { return &viewer; };
    host.GetNavigator = [&] { return &navigator; };
    host.GetProjectionHighQuality = [] { return true; };
    TimeManager time;
    time.SetJdSpeed(0.01);

    const auto records = std::make_shared<SkyObjectsDataProvider>()->GetAll<Data::Satellite>();
    // The models are shared, while the scene objects belong to the scene: the plain pointers hold
    // only until the globals are reset.
    std::vector<std::pair<std::shared_ptr<Satellite>, SatelliteSceneObject*>> all;
    for (std::size_t i = 0; i < 1000; ++i) {
        // Starts over when the catalogue has fewer than a thousand records: with 300, number 300
        // is made from record 0 again, but as a satellite of its own.
        const auto satellite = Data::Convert(*records[i % records.size()], sky.earth, Satellite::ValidTimeInterval);
        auto& shown = *Global<Engine::Scene>().Root().Instantiate(BuildSatellite, "").Get<SatelliteSceneObject>();
        shown.Create(satellite, time);
        all.emplace_back(satellite, &shown);
    }
    for (auto _ : state) {
        Global<Engine::Clock>().NextFrame();
        Global<Engine::Scene>().BeginFrame();
        // The same step as the engine's fixed one, so that both clocks advance together.
        const double jd = time.Update(1 / 60.0f);
        // Goes before the satellites, which were made with this Earth, so that they find it
        // already at the new time.
        sky.earth->UpdatePositions(jd, navigator, &viewer);
        for (const auto& [satellite, shown] : all) {
            satellite->UpdatePositions(jd, navigator, &viewer);
            shown->UpdateVisibility();
        }
        Global<Engine::Scene>().Update();
    }
    Engine::ResetGlobals();
}
BENCHMARK(SatellitesFrame)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tovu::Sky
