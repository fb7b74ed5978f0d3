/*
 * Times how long it takes to set two points, one for the Sun and one for the Moon, to the place on
 * their ways nearest to a given direction. The scene is built once before the loop and no frame is
 * run, so the two calls and the small step of the azimuth are all that is measured.
 */
#include <benchmark/benchmark.h>

#include "app/compass/sphere/DynamicPoint.h"
#include "app/compass/sphere/Elements.h"
#include "app/core/providers/ServiceProvider.h"
#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/scene/Scene.h"

namespace Tovu::Quenvar {
namespace {

// One frame while the observer turns: the points that slide along the ways of the Sun and the Moon.
void SlidingPoints(benchmark::State& state) {
    Engine::ResetGlobals();
    const Engine::TemporaryFolder data;
    Engine::Global<Engine::Folders>().KeepAllIn(data.Path());
    Engine::SceneObject& root = Engine::Global<Engine::Scene>().Root();
    root.AddChild("Services").Add<ServiceProvider>();
    const SkyDataProvider& sky = *ServiceProvider::SkyDataProvider();
    DynamicPoint* points[2];
    const BasicPositionDataCalculator* bodies[] = {&sky.SunDataCalculator(), &sky.MoonDataCalculator()};
    for (int i = 0; i < 2; ++i) {
        points[i] = &root.Instantiate(Elements::BuildPoint, "point").Add<DynamicPoint>();
        points[i]->caption = root.AddChild("time").Instantiate(Elements::BuildRegularLabel, "time").Get<Caption>();
        points[i]->Init(sky, *bodies[i], false);
    }
    float azimuth = 90;
    for (auto _ : state) {
        // Climbs by 0.3 from 90 until it reaches 270, then starts over, so one sweep takes about
        // 600 rounds.
        azimuth = azimuth < 270 ? azimuth + 0.3f : 90;
        for (DynamicPoint* point : points) point->SetToNearest(sky, {azimuth, 25});
    }
    Engine::ResetGlobals();
}
BENCHMARK(SlidingPoints)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Quenvar
