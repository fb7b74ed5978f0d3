/*
 * Measures what the star catalogue costs: positions of the bright stars, and the filling of the
 * object registry in steps or in one go. Each benchmark sets up an Application first, because the
 * database and the registry rely on its folder and services. The two that fill the registry do so
 * anew in every iteration, since a second run on the same data would no longer be a first use.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <memory>
#include <thread>
#include <vector>

#include "common/foundation/startup/Dispatcher.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/scene/test/Frames.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/fixed/Star.h"
#include "sky/model/registry/BaseObjects.h"
#include "sky/model/test/PlannerSky.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Initializer::ServiceInitializer;
using Initializer::ServiceRef;

// An application that was just installed.
struct Application {
    // The order matters: old globals go first, and the folder is set before anything can open a
    // file elsewhere.
    Application() {
        Engine::ResetGlobals();
        Global<Engine::Folders>().KeepAllIn(folder.Path());
        Dispatcher::Instance();
        auto& updates = Global<Engine::Scene>().Add("Updates").Add<Service::UpdateManager>();
        ServiceInitializer::RegisterInstance<Service::UpdateManager>(ServiceRef(&updates));
        ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(
            ServiceRef(std::make_shared<SkyObjectsDataProvider>()));
    }
    // This body runs before the folder member is destroyed, so the globals are gone while their
    // files still exist.
    ~Application() { Engine::ResetGlobals(); }

    static void Frame() { Engine::RunFrames(1); }

    Engine::TemporaryFolder folder;
};

// Altitude and azimuth of all stars that the naked eye sees.
void AllBrightStars(benchmark::State& state) {
    const Application application;
    std::vector<std::unique_ptr<Star>> stars;
    for (const Data::Star& record : Global<SkyObjectsDB>().GetAll<Data::Star>()) {
        // Fainter stars have larger magnitudes; 6.5 is the usual limit of the naked eye.
        if (record.Magnitude <= 6.5) stars.push_back(std::make_unique<Star>(record));
    }
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(48.85, 2.35);
    double jd = PlannerSky::Utc(2024, 1, 1);
    for (auto _ : state) {
        // Not quite a second (0.86 s) per pass, so that no result of the same instant can be
        // reused.
        jd += 1e-5;
        for (const auto& star : stars) {
            benchmark::DoNotOptimize(star->GetAltitude(jd, navigator));
            benchmark::DoNotOptimize(star->GetAzimuth(jd, navigator));
        }
    }
    // Reported with the time, which covers all stars together and can be divided by this count.
    state.counters["stars"] = static_cast<double>(stars.size());
}
BENCHMARK(AllBrightStars)->Unit(benchmark::kMicrosecond);

// The time is that of the longest frame until the sky is filled, copying the database included.
void FirstUseOfTheCatalogue(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    for (auto _ : state) {
        const Application application;
        const auto objects = std::make_shared<BaseObjects>();
        // One frame goes by unmeasured, so that the start of the application isn't charged to the
        // catalogue.
        Application::Frame();
        double longest = 0;
        bool isReady = false;
        const auto measure = [&](const auto& work) {
            const auto start = Clock::now();
            work();
            // Keeps the longest piece of work, not the sum: 3, 9 and 4 ms give 9.
            longest = std::max(longest, std::chrono::duration<double>(Clock::now() - start).count());
        };
        // The call itself may hold up a frame, so it is measured like one.
        measure([&] { objects->InitializeAsync([&] { isReady = true; }); });
        while (!isReady) {
            measure(Application::Frame);
            // Outside the measurement: the pause between frames doesn't count as work.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        state.SetIterationTime(longest);
    }
}
BENCHMARK(FirstUseOfTheCatalogue)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(5);

// One frame that is held up.
void WholeCatalogueAtOnce(benchmark::State& state) {
    for (auto _ : state) {
        // Making and removing the application stays out of the time.
        state.PauseTiming();
        auto application = std::make_unique<Application>();
        const auto objects = std::make_shared<BaseObjects>();
        state.ResumeTiming();
        objects->Initialize();
        state.PauseTiming();
        application.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(WholeCatalogueAtOnce)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
}  // namespace Tovu::Sky
