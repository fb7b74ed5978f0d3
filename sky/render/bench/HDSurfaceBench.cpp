/*
 * Flies a viewer around a tiled Moon and measures the work of each frame on the thread that runs
 * it. A single body is built from a made-up record, shown through SolarBody and moved relative to
 * the viewer in every frame. Between frames, with the timer paused, the pictures held by the tiles
 * are counted, so the result shows memory beside time. Viewer, navigator, time and host are locals
 * and must live as long as the frames run.
 */
#include <benchmark/benchmark.h>

#include <ctime>
#include <set>
#include <thread>

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Clock.h"
#include "engine/files/Folders.h"
#include "engine/scene/Scene.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/search/TimeManager.h"
#include "sky/render/resources/LodResourceLoaderHelper.h"
#include "sky/render/surfaces/SolarBody.h"
#include "sky/render/templates/BodyTemplates.h"
#include "sky/render/test/GlobeViewer.h"
#include "sky/render/tiles/HDSurface.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using MathLib::QuaternionD;
using MathLib::Vector3D;

// The function answers for each id that is asked for, not only for 31: the parents lead from 31 to
// 3 and from there to 0, which has none and so ends the chain. All of them get the same radius.
std::shared_ptr<PlanetSolarObject> MakeMoon() {
    return SolarConstructor::CreatePlanetObject(31, [](int id) {
        Data::Planet record;
        record.Id = id;
        record.Radius = 1737.4;
        record.Selectable = true;
        record.Name = id == 31 ? "Moon" : "";
        if (id != 0) record.ParentId = id == 31 ? 3 : 0;
        return std::optional(record);
    });
}

// What the main thread has worked, in seconds, whatever else the machine does.
double Worked() {
    // This clock runs only while the calling thread computes, so sleeping and the work of other
    // threads do not count. 2 s and 500,000,000 ns give 2.5.
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// Once around the Moon in a minute, 500 km above the ground, looking ahead; without drawing. The counters tell the
// longest frame, and the most pictures that tiles had at once.
void FlyOverMoon(benchmark::State& state) {
    constexpr int kFrames = 3600;
    constexpr double kDistance = 1 + 500 / 1737.4;
    Engine::ResetGlobals();
    Dispatcher::Instance();
    RegisterBodyTemplates();
    LodResourceLoaderHelper::InstallArchives("Storage");
    Global<Engine::Screen>().Set(1080, 2340, 480, {});
    // Each frame counts as a sixtieth of a second however long it takes, so 3600 frames are the
    // minute of one round.
    Global<Engine::Clock>().SetFixedStep(1 / 60.0);
    const auto moon = MakeMoon();
    const SunNavigator navigator;
    GlobeViewer viewer;
    viewer.tan = std::tan(30 * MathLib::MathEx::Deg2Rad);
    viewer.near = 0.01;
    viewer.farMNear = 1e3;
    viewer.radius = moon->Radius();
    viewer.pixels = static_cast<float>(viewer.Height() / kDistance / viewer.tan);
    SkyHost host;
    host.GetViewer = [&] { return &viewer; };
    host.GetNavigator = [&] { return &navigator; };
    host.GetProjectionHighQuality = [] { return true; };
    TimeManager time;
    // Time stands still, so that only the viewer moves and each run sees the same sky.
    time.SetJdSpeed(0);
    auto& body = Global<Engine::Scene>().Add("Moon").Add<SolarBody>();
    body.surfaceNames = {"Moon"};
    body.Init(*moon, time, "Moon");
    body.SetVisible(true);
    body.SetSurfaceMode("AtlasMode");

    double longest = 0;
    std::size_t mostPictures = 0;
    std::size_t mostBytes = 0;
    int frame = 0;
    for (auto _ : state) {
        // A tenth of a degree per frame: frame 900 is a quarter of the way around.
        const QuaternionD around = QuaternionD::YRotation(MathLib::MathEx::TwoPi * frame++ / kFrames);
        viewer.place = moon->GetPosition(time.Jd(), navigator) + around * Vector3D::back * (kDistance * moon->Radius());
        viewer.turn = around * QuaternionD::YRotation(-0.6);
        const double start = Worked();
        Global<Engine::Clock>().NextFrame();
        Global<Engine::Scene>().BeginFrame();
        // Placed after the viewer has moved and before the scene updates, so that the update sees
        // both as they are in this frame.
        body.Object().SetPosition(viewer.AstroToScene(moon->GetPosition(time.Jd(), navigator), true, false));
        Global<Engine::Scene>().Update();
        longest = std::max(longest, Worked() - start);

        // Counting and sleeping are no part of the frame, so the timer rests until both are done.
        state.PauseTiming();
        std::set<const Engine::Texture*> pictures;
        for (const HiRes::TiledFace* face : body.Object().GetAllBelow<HiRes::TiledFace>()) {
            for (const auto& tile : face->TileList()) {
                for (const auto& texture : tile->texList) {
                    // Tiles can share a picture; the set counts it, and its bytes below, only
                    // once.
                    if (texture) pictures.insert(texture->tex.get());
                }
            }
        }
        std::size_t bytes = 0;
        for (const auto* picture : pictures) {
            // A picture weighs as much as all its mip levels together, not just the largest.
            for (int level = 0; level < picture->MipLevels(); ++level) bytes += picture->Pixels(level).size();
        }
        mostPictures = std::max(mostPictures, pictures.size());
        mostBytes = std::max(mostBytes, bytes);
        std::this_thread::sleep_for(std::chrono::milliseconds(4));  // the screen's turn
        state.ResumeTiming();
    }
    state.counters["longest_ms"] = longest * 1e3;
    state.counters["pictures"] = static_cast<double>(mostPictures);
    state.counters["MB"] = static_cast<double>(mostBytes) / 1e6;
    Engine::ResetGlobals();
}
// The same number as kFrames, so that the path closes exactly once and the counters cover the
// whole round.
BENCHMARK(FlyOverMoon)->Unit(benchmark::kMillisecond)->Iterations(3600);

}  // namespace
}  // namespace Tovu::Sky
