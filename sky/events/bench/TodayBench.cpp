/*
 * Measures how long the summary of a day takes, and the special events drawn from such summaries
 * over ten days. Both benchmarks set up one Today outside the timed loop and ask it for a new
 * Calculator in each pass, so making the bodies is part of the time.
 */
#include <benchmark/benchmark.h>

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "sky/catalog/events/CalendarEventsDB.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/events/tonight/TodaySpecialEventsCalculator.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

// London, with all events that ship. Bodies are made anew each time, as for a worker.
class Today {
public:
    // The globals are dropped first and the folder is set before the events are asked for, so that
    // the database starts out in the temporary folder.
    Today() {
        Engine::ResetGlobals();
        Engine::Global<Engine::Folders>().KeepAllIn(folder_.Path());
        Dispatcher::Instance();
        events = Engine::Global<CalendarEventsDB>().GetEvents();
        records_ = std::make_shared<SkyObjectsDataProvider>();
    }
    // Runs before the members are destroyed, so the globals go while their folder still exists.
    ~Today() { Engine::ResetGlobals(); }

    Calculator London() const {
        return {std::make_shared<SkyObjectCache>(records_), LocationService::Location(51.5, 0, 0),
                AstronomyTimeZoneInfo()};
    }

    double day = Astronomy::AstroDate(2026, 5, 8, AstronomyTimeZoneInfo()).JulianDate();
    std::vector<CalendarEvent> events;

private:
    Engine::TemporaryFolder folder_;
    std::shared_ptr<SkyObjectsDataProvider> records_;
};

void SummaryOfToday(benchmark::State& state) {
    Today today;
    for (auto _ : state) {
        Calculator london = today.London();
        benchmark::DoNotOptimize(CalcToday(today.day, london, today.events));
    }
}
BENCHMARK(SummaryOfToday)->Unit(benchmark::kMillisecond);

void SpecialEventsOfTenDays(benchmark::State& state) {
    Today today;
    for (auto _ : state) {
        Calculator london = today.London();
        // One calculator serves all ten days, so later days find the bodies the first has made.
        // The time shown is for the ten together.
        for (int i = 0; i < 10; ++i) {
            const TodaySummary summary = CalcToday(today.day + i, london, today.events);
            benchmark::DoNotOptimize(TodaySpecialEventsCalculator(summary, london).SkyTodayEvents());
        }
    }
}
BENCHMARK(SpecialEventsOfTenDays)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tovu::Sky::SkyCalculator
