/*
 * Measures what adding one reminder costs when thirty are already there. The provider works on a
 * temporary folder, and after each timed addition the new reminder is removed again with the
 * timing paused, so that the next iteration starts from the same thirty.
 */
#include <benchmark/benchmark.h>

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/reminders/NotificationProvider.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "engine/base/Global.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/scene/Scene.h"
#include "sky/catalog/places/TimeZoneMap.h"

namespace Tovu::Quenvar {
namespace {

// One more reminder beside thirty others: what the frame takes longer for it. Aim: below 2 ms.
void AddAReminder(benchmark::State& state) {
    using Engine::Global;
    Engine::ResetGlobals();
    const Engine::TemporaryFolder data;
    Global<Engine::Folders>().KeepAllIn(data.Path());
    Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
    States states;
    NotificationProvider reminders(states, nullptr);
    const LocationService::Location place(32.65, -16.9167, 0);
    const AstronomyTimeZoneInfo zone = Sky::TimeZoneOf(place);
    const auto add = [&](int day) {
        reminders.AddNotification("Moonrise", {TimeUtils::GetNowJD() + day, place, zone}, {});
    };
    // Days 1 to 30 from now; the timed one takes day 31 and so is the latest of them.
    for (int day = 1; day <= 30; ++day) add(day);
    for (auto _ : state) {
        add(31);
        state.PauseTiming();
        // Relies on the reminder just added standing last in the list.
        reminders.RemoveNotification(reminders.Notifications().back());
        // Done while the timing is paused, so that file work doesn't count.
        Global<Engine::FileWriter>().Finish();
        state.ResumeTiming();
    }
    Engine::ResetGlobals();
}
BENCHMARK(AddAReminder)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Quenvar
