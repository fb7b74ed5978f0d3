/*
 * Measures the main screen as a whole: running with the clock, being pulled through time, being
 * drawn, and being built from nothing. The cases share a fixture that resets the globals, builds
 * the scene over a temporary folder, turns on the compass tables and lets a second of frames pass
 * before the timing. Frames are stepped by hand, without drawing, so that only the drawing
 * benchmark pays for the graphics.
 */
#include <benchmark/benchmark.h>

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/main/MainInterface.h"
#include "app/screens/main/MainScene.h"
#include "app/templates/Templates.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/host/Window.h"
#include "engine/input/Input.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;

constexpr int kWidth = 1080;
constexpr int kHeight = 2340;

// The whole main screen with all layers, without its drawing.
class MainScreen {
public:
    MainScreen() {
        Engine::ResetGlobals();
        Global<Engine::Folders>().KeepAllIn(data_.Path());
        Global<Engine::Clock>().SetFixedStep(1 / 60.0);
        Global<Engine::Screen>().Set(kWidth, kHeight, 480, {});
        RegisterTemplates();
        States states;
        states.ShouldShowIntro = false;
        states.Save();
        Engine::SceneObject& scene = Global<Engine::Scene>().Root().Instantiate(BuildMainScene, "main");
        screen_ = scene.GetBelow<UI::MainInterface>();
        NextFrame();
        ServiceProvider::LocationProvider()->SetCurrentLocation({46.5, 8, 0});
        screen_->panelManager->CloseAll();
        for (const TableKind kind : TableKinds) screen_->compassManager->SetKind(kind, true);
        for (int i = 0; i < 60; ++i) NextFrame();
    }
    // The body runs before the members are destroyed, so the folder still exists while the globals
    // end.
    ~MainScreen() { Engine::ResetGlobals(); }

    UI::MainInterface& operator*() const { return *screen_; }

    // The clock moves first, because the input takes its frame time from it. The scene then goes
    // through begin, update and end.
    static void NextFrame() {
        auto& scene = Global<Engine::Scene>();
        Global<Engine::Clock>().NextFrame();
        Global<Engine::Input>().NextFrame(Global<Engine::Clock>().FrameTime());
        scene.BeginFrame();
        scene.Update();
        scene.EndFrame();
    }

private:
    const Engine::TemporaryFolder data_;
    UI::MainInterface* screen_ = nullptr;
};

void RunTheClockOfTheMainScreen(benchmark::State& state) {
    const MainScreen screen;
    ServiceProvider::TimeProvider()->SetNow(true);
    for (auto _ : state) MainScreen::NextFrame();
}
BENCHMARK(RunTheClockOfTheMainScreen)->Unit(benchmark::kMillisecond);

// A day in a second.
void PullTheTimeOfTheMainScreen(benchmark::State& state) {
    const MainScreen screen;
    TimeProvider& time = *ServiceProvider::TimeProvider();
    for (auto _ : state) {
        // A Julian date counts days, so a step of 1/60 is 24 minutes, and 60 frames make up the
        // day.
        time.SetJd(time.Jd() + 1 / 60.0);
        MainScreen::NextFrame();
    }
}
BENCHMARK(PullTheTimeOfTheMainScreen)->Unit(benchmark::kMillisecond);

// All of it anew, in software: the processor time of all threads.
void DrawInSoftware(benchmark::State& state, void (UI::MainInterface::*open)()) {
    // Static, because the library may call this function several times to find its number of
    // iterations; the window is made once for them.
    static Engine::Window window({"benchmark", kWidth, kHeight, true});
    const MainScreen screen;
    (*screen).fadeBackground->Object().SetActive(false);
    // Null leaves the bare main screen; otherwise the given method opens a form on top of it.
    if (open) ((*screen).*open)();
    // A second of the fixed clock, for what has just been opened to settle before it is drawn.
    for (int i = 0; i < 60; ++i) MainScreen::NextFrame();
    Global<Engine::Graphics>().DrawFrame();  // compiles the shaders
    for (auto _ : state) {
        Global<Engine::Graphics>().ForgetFrame();
        Global<Engine::Graphics>().DrawFrame();
        window.Present();
    }
}
BENCHMARK_CAPTURE(DrawInSoftware, MainScreen, nullptr)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawInSoftware, SearchForm, &UI::MainInterface::OpenCalculator)
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond);

void OpenTheMainScreen(benchmark::State& state) {
    // The screen lives for one iteration, so the time holds its building, the 61 frames of its
    // constructor and the reset in its destructor.
    for (auto _ : state) const MainScreen screen;
}
BENCHMARK(OpenTheMainScreen)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tovu::Quenvar
