/*
 * Measures the start of the services up to the point where the stored reminders are read. A first
 * start outside the timing stores 50 of them in a temporary folder, and each round then starts
 * from that folder with fresh globals.
 */
#include <benchmark/benchmark.h>

#include "app/core/providers/Initializers.h"
#include "common/services/Startup.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/base/Log.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Quenvar {
namespace {

// The services on top of a started engine, with 50 reminders to read.
void StartTheServices(benchmark::State& state) {
    const Engine::TemporaryFolder data;
    Engine::Log::SetEcho(false);
    // The folders are redirected before the preferences are created, so that these already belong
    // to the temporary folder. The calls without a use of their result just create the object.
    const auto startEngine = [&] {
        Engine::ResetGlobals();
        Engine::Global<Engine::Folders>().KeepAllIn(data.Path());
        Engine::Global<Engine::Preferences>();
        Engine::Global<Engine::SimulatedDevice>();
    };
    const auto start = [] {
        Tovu::RegisterServiceTypes();
        RegisterServiceTypes();
        StartServices();
        return NotificationScript::Instance()->ScheduledLocalNotifications();
    };
    startEngine();
    start();
    std::vector<LocalNotification> reminders(50);
    for (LocalNotification& reminder : reminders) {
        reminder = {
            0, Engine::Global<Engine::Clock>().Utc() + std::chrono::hours(24), "body", "title", {{"Jd", "1.5"}}};
    }
    NotificationScript::Instance()->ScheduleLocalNotifications(reminders);
    for (auto _ : state) {
        // Setting up the engine is not part of what is measured.
        state.PauseTiming();
        startEngine();
        state.ResumeTiming();
        benchmark::DoNotOptimize(start());
    }
    // Drops the globals while the temporary folder they use still exists; it goes at the end of
    // the function.
    Engine::ResetGlobals();
    Engine::Log::SetEcho(true);
}
BENCHMARK(StartTheServices)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tovu::Quenvar
