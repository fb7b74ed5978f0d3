/*
 * Measures the calculations for the Sun and the Moon as seen from one place: altitude, rising and
 * setting, and the phases of light. Each benchmark has its own date and moves it on before it
 * calculates, so the step decides how much can be reused from the pass before. Steps range from
 * under a second through one day to jumps of thousands of days.
 */
#include <benchmark/benchmark.h>

#include <cmath>

#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/search/SunObjectCalculator.h"
#include "sky/model/search/SunlightPhaseCalculator.h"
#include "sky/model/test/PlannerSky.h"

namespace Tovu::Sky {
namespace {

// Day after day, as when somebody leafs through a calendar: every day brings its share of new positions from the
// theories.
struct Days {
    // Has to stay before the navigator, whose initializer uses it.
    PlannerSky sky;
    PlanetNavigator navigator = sky.At(48.85, 2.35);
    double jd = PlannerSky::Utc(2024, 1, 1);
};

// Only 0 selects the Sun; any other id, such as 31, means the Moon.
void Altitude(benchmark::State& state, int id) {
    Days c;
    const PlanetSolarObject& body = id == 0 ? *c.sky.sun : *c.sky.moon;
    // Neighbouring instants, 0.86 seconds apart, as in an animation, unlike the whole days below.
    for (auto _ : state) benchmark::DoNotOptimize(body.GetCorrectedAltitude(c.jd += 1e-5, c.navigator));
}
BENCHMARK_CAPTURE(Altitude, Sun, 0);
BENCHMARK_CAPTURE(Altitude, Moon, 31);

void SunRiseSetTransit(benchmark::State& state) {
    Days c;
    for (auto _ : state) {
        benchmark::DoNotOptimize(SunObjectCalculator::RiseSet(*c.sky.sun, {c.jd += 1, {}, {}}, c.navigator));
    }
}
BENCHMARK(SunRiseSetTransit)->Unit(benchmark::kMicrosecond);

void MoonRiseSetTransit(benchmark::State& state) {
    Days c;
    for (auto _ : state) {
        c.jd += 1;
        const PlanetSolarObject& moon = *c.sky.moon;
        // The first crossing can be a rise or a set, whichever comes first that day.
        const double first = SkyObjectCalculator::NextCrossZeroTime(moon, c.navigator, c.jd, c.jd + 1, false);
        // Starts a second later, or the search would find the same crossing again.
        benchmark::DoNotOptimize(SkyObjectCalculator::NextCrossZeroTime(
            moon, c.navigator, first + SkyObjectCalculator::Second, c.jd + 1, false));
        benchmark::DoNotOptimize(SkyObjectCalculator::MeridianTime(moon, c.navigator, c.jd, c.jd + 1));
    }
}
BENCHMARK(MoonRiseSetTransit)->Unit(benchmark::kMicrosecond);

// As when somebody picks dates here and there: nothing is left of the day before.
void MoonDayAtScatteredDate(benchmark::State& state) {
    Days c;
    const double first = c.jd;
    for (auto _ : state) {
        // Wraps within 10,000 days of the first date: the offsets run 6180.3, 2360.6, 8540.9 and
        // so on, so consecutive dates lie thousands of days apart.
        c.jd = first + std::fmod((c.jd - first) + 6180.3, 10000);
        const PlanetSolarObject& moon = *c.sky.moon;
        const double rise = SkyObjectCalculator::NextCrossZeroTime(moon, c.navigator, c.jd, c.jd + 1, false);
        benchmark::DoNotOptimize(SkyObjectCalculator::NextCrossZeroTime(
            moon, c.navigator, rise + SkyObjectCalculator::Second, c.jd + 1, false));
    }
}
BENCHMARK(MoonDayAtScatteredDate)->Unit(benchmark::kMicrosecond);

// All phases of a day in one call, which follows the Sun once through all bounds and searches
// singly only for those it missed.
void AllLightPhases(benchmark::State& state) {
    Days c;
    for (auto _ : state) {
        benchmark::DoNotOptimize(
            SunlightPhaseCalculator::AllSunlightPhasesTimeCalc(*c.sky.sun, c.jd += 1, c.navigator));
    }
}
BENCHMARK(AllLightPhases)->Unit(benchmark::kMicrosecond);

// Asks for one phase of light alone, to set against the cost of all of them above.
void GoldenHour(benchmark::State& state) {
    Days c;
    for (auto _ : state) {
        benchmark::DoNotOptimize(SunObjectCalculator::GoldenHour(*c.sky.sun, {c.jd += 1, {}, {}}, c.navigator));
    }
}
BENCHMARK(GoldenHour)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Sky
