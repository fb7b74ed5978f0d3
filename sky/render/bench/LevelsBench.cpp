/*
 * Measures the two costs of a large map: loading it while frames go on, and drawing it for the
 * first time. The first benchmark starts an asynchronous load and runs frames until it completes,
 * timing each frame apart from the whole. The second makes a new texture for each pass and times
 * only its first drawing, once for each of three pixel formats.
 */
#include <benchmark/benchmark.h>

#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/host/Window.h"
#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "sky/render/resources/LodResourceLoader.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Seconds = std::chrono::duration<double>;

// A map of 2048 pixels out of its archive, from the question to the texture. The counters tell what the frames that
// pass meanwhile cost: together, and the longest one.
void LoadMapOf2048Pixels(benchmark::State& state) {
    double all = 0;
    double longest = 0;
    for (auto _ : state) {
        // Starts each pass afresh, so that a map kept by the globals of the last one cannot answer
        // at once.
        Engine::ResetGlobals();
        const auto work = LodResourceLoader::MainLoader().LoadTextureAsync(
            "Planets/Main/Earth", 4, {}, ResourceSourceType::StreamingAssetsAssetBundle);
        while (!work->IsCompleted()) {
            const auto start = std::chrono::steady_clock::now();
            Global<Engine::Clock>().NextFrame();
            Global<Engine::Scene>().BeginFrame();
            Global<Engine::Scene>().Update();
            const double time = Seconds(std::chrono::steady_clock::now() - start).count();
            all += time;
            longest = std::max(longest, time);
            // Lies outside the frame's own measure, but inside the real time of the whole load.
            std::this_thread::sleep_for(std::chrono::microseconds(500));
        }
        if (!work->LoadedResource()) state.SkipWithError("the map is missing");
    }
    // Divided by the number of passes: 30 ms in 10 passes are shown as 3. The longest frame below
    // is the maximum over all passes and is not divided.
    state.counters["frames_ms"] = benchmark::Counter(all * 1e3, benchmark::Counter::kAvgIterations);
    state.counters["longest_ms"] = longest * 1e3;
}
// Real time, because much of the wait is sleep, which processor time would leave out.
BENCHMARK(LoadMapOf2048Pixels)->Unit(benchmark::kMillisecond)->UseRealTime();

// What the frame costs in which such a map is drawn first.
void ShowMapOf2048Pixels(benchmark::State& state) {
    Engine::ResetGlobals();
    // Static, since this function runs several times, at least once for each format, and the
    // window is made only the first time.
    static Engine::Window window({"benchmark", 16, 16, true});
    Global<Engine::Screen>().Set(16, 16, 160, {});
    const auto format = static_cast<Engine::PixelFormat>(state.range(0));
    const auto target = Engine::RenderTexture::Temporary(16, 16);
    for (auto _ : state) {
        state.PauseTiming();
        // A new texture each time, because only the first drawing of one is of interest. Making it
        // is not timed.
        const auto map = std::make_shared<Engine::Texture>(2048, 1024, format, !Engine::IsCompressed(format));
        state.ResumeTiming();
        Global<Engine::Graphics>().Blit(map, target);
        // A draw may merely be queued; reading the result back needs it to be finished, so its
        // cost falls within the measure.
        Global<Engine::Graphics>().ReadPixels();
    }
}
BENCHMARK(ShowMapOf2048Pixels)
    ->Unit(benchmark::kMillisecond)
    ->Arg(static_cast<int>(Engine::PixelFormat::Rgb24))
    ->Arg(static_cast<int>(Engine::PixelFormat::Rgba32))
    ->Arg(static_cast<int>(Engine::PixelFormat::Dxt1));

}  // namespace
}  // namespace Tovu::Sky
