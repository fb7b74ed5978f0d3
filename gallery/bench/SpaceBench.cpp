/*
 * Measures the processor work of frames in the space and star scenes, with nothing drawn. A scene
 * is opened from fresh globals at a fixed date, screen size and clock step, and steered by typed
 * commands. The steady cases let it settle and then time frame after frame. The flight case
 * instead times its frames one by one and reports the slowest, in this thread's own processor
 * time.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <string>
#include <thread>

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "gallery/space/SpaceScene.h"
#include "gallery/stars/StarsScene.h"
#include "sky/render/bodies/SolarSceneObject.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;

// The clock goes first, since the input is given the frame time it has just set.
void NextFrame() {
    Global<Engine::Clock>().NextFrame();
    Global<Engine::Input>().NextFrame(Global<Engine::Clock>().FrameTime());
    Global<Engine::Scene>().BeginFrame();
    Global<Engine::Scene>().Update();
    Global<Engine::Scene>().EndFrame();
}

// The Return key stays down for one whole frame, so that the scene can see it pressed. The call
// therefore advances the scene by a frame, and the release is noticed in the next one.
void Type(const std::string& command) {
    Global<Engine::Input>().Type(command);
    Global<Engine::Input>().PressKey(Engine::Key::Return);
    NextFrame();
    Global<Engine::Input>().ReleaseKey(Engine::Key::Return);
}

// The reset must come first: the clock and the screen are globals, and settings made before it
// would be lost. The date is midnight UTC on 10 March of the given year, which fixes where the
// bodies stand and makes runs comparable.
void Open(const Engine::Template& scene, int year = 2026) {
    Engine::ResetGlobals();
    Global<Engine::Clock>().SetUtc(std::chrono::sys_days(std::chrono::year(year) / 3 / 10));
    Global<Engine::Screen>().Set(1080, 2340, 480, {});
    Global<Engine::Clock>().SetFixedStep(1 / 60.0);
    Dispatcher::Instance();
    Global<Engine::Scene>().Root().Instantiate(scene, "scene");
}

void Frame(benchmark::State& state, const Engine::Template& scene, const char* commands, int year) {
    Open(scene, year);
    Type(commands);
    // At 1/60 a step these are about 1.7 seconds of scene time, outside the measurement, for the
    // view to move to its target.
    for (int i = 0; i < 100; ++i) NextFrame();
    for (auto _ : state) NextFrame();
    Engine::ResetGlobals();
}

// The work of a frame beside one planet, without drawing: 34 bodies move, each with its name.
void SpaceFrame(benchmark::State& state, const char* commands, int year = 2026) {
    Frame(state, BuildSpaceScene, commands, year);
}
BENCHMARK_CAPTURE(SpaceFrame, BesideTheEarth, "look Earth")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SpaceFrame, BesideSaturn, "look Saturn")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SpaceFrame, BesideTheSun, "look Sun")->Unit(benchmark::kMicrosecond);
// The same comet in two years, as its look depends on the date.
BENCHMARK_CAPTURE(SpaceFrame, BesideAComet, "look Halley", 1986)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SpaceFrame, BesideItsBareNucleus, "look Halley", 2026)->Unit(benchmark::kMicrosecond);

// The same for the naked-eye sky, with lines and names.
void StarsFrame(benchmark::State& state, const char* commands) {
    Frame(state, BuildStarsScene, commands, 2026);
}
BENCHMARK_CAPTURE(StarsFrame, AtOrion, "Orion")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(StarsFrame, AtCygnus, "Cygnus")->Unit(benchmark::kMicrosecond);

// Seconds that this thread has worked, whatever else the machine did.
double OwnTime() {
    timespec time{};
    // The clock counts processor time of the calling thread alone, so sleeping and the work of
    // loader threads do not add to it.
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

// The slowest frame of a flight to a world that comes up for the first time, with all its maps.
constexpr const char* kWorlds[] = {"Sun",    "Mercury", "Venus",  "Earth", "Moon",  "Mars",  "Jupiter",  "Io",
                                   "Saturn", "Titan",   "Uranus", "Pluto", "Ceres", "Vesta", "1P/Halley"};
void SlowestFrame(benchmark::State& state) {
    const char* world = kWorlds[state.range(0)];
    state.SetLabel(world);
    // 480 frames, which are 8 seconds of scene time.
    constexpr int kFrames = 8 * 60;  // a flight and some more
    for (auto _ : state) {
        Open(BuildSpaceScene);
        double slowest = 0;
        const auto run = [&](int frames) {
            for (int i = 0; i < frames; ++i) {
                const double start = OwnTime();
                NextFrame();
                slowest = std::max(slowest, OwnTime() - start);
                std::this_thread::sleep_for(std::chrono::milliseconds(2));  // others read and unpack meanwhile
            }
        };
        // Neptune is not in the list of worlds, so the flight to a listed one begins elsewhere.
        Type("look Neptune");
        run(60);
        Type(world);
        run(kFrames);
        state.SetIterationTime(slowest);
        const auto* object = Global<Engine::Scene>().FindByName(world)->Get<SolarSceneObject>();
        // Without this a world whose maps had not arrived would show a flattering time; the run is
        // marked as failed instead.
        if (!object->BodyObject()->IsReady()) state.SkipWithError("it is not there yet");
    }
    Engine::ResetGlobals();
}
// One iteration for each world, because it comes up for the first time only once. The 15 names
// give the numbers 0 to 14, both ends included.
BENCHMARK(SlowestFrame)
    ->DenseRange(0, std::size(kWorlds) - 1)
    ->UseManualTime()
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tovu::Sky
