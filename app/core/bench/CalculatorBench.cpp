/*
 * Measures how long the sky calculations take in three uses: a calendar of a whole year, one frame
 * of a dragged time line and a search for the Moon over a month. They start from the same day in
 * Paris. Results go through DoNotOptimize, because the compiler could otherwise drop calculations
 * whose values nobody reads. What lies inside the timed loop matters: the calendar builds its
 * factory there, while the time line keeps one for the whole run.
 */
#include <benchmark/benchmark.h>

#include "app/core/calculators/AzimuthAltitudeInverseCalculator.h"
#include "app/core/calculators/CalculatorFactory.h"
#include "app/core/test/Days.h"

namespace Tovu::Quenvar {
namespace {

SkyParams FirstDay() {
    return Day("Europe/Paris", 48.85, 2.35, 2024, 1, 1);
}

// All that a calendar of a year shows for one place.
void YearOfDays(benchmark::State& state) {
    for (auto _ : state) {
        // Made anew in each round, so that nothing a factory has kept shortens the next year.
        const CachedCalculatorFactory factory;
        const auto sun = factory.SunDataCalculator();
        const auto moon = factory.MoonDataCalculator();
        const auto milkyWay = factory.MilkyWayDataCalculator();
        const SkyParams first = FirstDay();
        for (int i = 0; i < 365; ++i) {
            // The place and time zone of the first day with another date. 2024 is a leap year, so
            // 365 days end on 30 December.
            const SkyParams day(first.Jd + i, first);
            benchmark::DoNotOptimize(sun->RiseSet(day));
            for (const auto light :
                 {BasicSunDataCalculator::Light::BlueHour, BasicSunDataCalculator::Light::GoldenHour,
                  BasicSunDataCalculator::Light::CivilTwilight, BasicSunDataCalculator::Light::NauticalTwilight,
                  BasicSunDataCalculator::Light::AstronomicalTwilight}) {
                benchmark::DoNotOptimize(sun->LightPhase(light, day));
            }
            benchmark::DoNotOptimize(sun->ShortEventsData(day));
            benchmark::DoNotOptimize(moon->RiseSet(day));
            benchmark::DoNotOptimize(moon->IlluminationPercentInMeridian(day));
            benchmark::DoNotOptimize(milkyWay->Visibility(day));
        }
        // Long events are asked for once over the whole period, not day by day.
        benchmark::DoNotOptimize(sun->LongEventsData(first, 365));
        benchmark::DoNotOptimize(moon->LongEventsData(first, 365));
    }
}
BENCHMARK(YearOfDays)->Unit(benchmark::kMillisecond);

// One frame while the time line is dragged: a day in ten seconds, with everything on the screen.
void DraggedClock(benchmark::State& state) {
    const CachedCalculatorFactory factory;
    const auto sun = factory.SunDataCalculator();
    const auto moon = factory.MoonDataCalculator();
    const auto milkyWay = factory.MilkyWayDataCalculator();
    SkyParams now = FirstDay();
    for (auto _ : state) {
        // A day in ten seconds at 60 frames a second is 600 frames, so each moves the time on by
        // 144 seconds.
        now.Jd += 1.0 / 600;
        // The start of the day stays the same for about 600 rounds while `now` changes in each.
        // Values of a day can thus be asked for again with equal parameters, those of the moment
        // can't.
        const SkyParams day(TimeUtils::StartOfDay(now.Jd, now.TimeZone), now);
        // The casts give the list one common type. Its pointers own nothing; sun, moon and
        // milkyWay keep the calculators alive.
        for (const BasicPositionDataCalculator* body :
             {static_cast<const BasicPositionDataCalculator*>(sun.get()),
              static_cast<const BasicPositionDataCalculator*>(moon.get()),
              static_cast<const BasicPositionDataCalculator*>(milkyWay.get())}) {
            benchmark::DoNotOptimize(body->PositionData(now));
            benchmark::DoNotOptimize(body->RiseSet(day));
        }
        benchmark::DoNotOptimize(sun->GoldenHour(day));
        benchmark::DoNotOptimize(sun->BlueHour(day));
        benchmark::DoNotOptimize(sun->CivilTwilight(day));
        benchmark::DoNotOptimize(sun->NauticalTwilight(day));
        benchmark::DoNotOptimize(sun->AstronomicalTwilight(day));
        benchmark::DoNotOptimize(sun->ShortEventsData(day));
        benchmark::DoNotOptimize(sun->DayLengthIncreasing(day));
        benchmark::DoNotOptimize(sun->ShadowLength(now));
        benchmark::DoNotOptimize(moon->IlluminationPercent(now));
        benchmark::DoNotOptimize(moon->IlluminationPercentInMeridian(day));
        benchmark::DoNotOptimize(moon->Angle(now));
        benchmark::DoNotOptimize(moon->Phase(now));
        benchmark::DoNotOptimize(milkyWay->Visibility(now));
        benchmark::DoNotOptimize(milkyWay->Visible(now));
        benchmark::DoNotOptimize(milkyWay->PlaneRotation(now));
    }
}
BENCHMARK(DraggedClock)->Unit(benchmark::kMicrosecond);

// A portion of the search for the Moon above a landmark.
void MonthOfMoonInPlace(benchmark::State& state) {
    const auto moon = BasicCalculatorFactory().MoonDataCalculator();
    SkyParams from = FirstDay();
    for (auto _ : state) {
        benchmark::DoNotOptimize(AzimuthAltitudeInverseCalculator::JdByAzimuthAltitude(*moon, from, 30, 90, 2, 6, 2));
        // Goes on to the next 30 days, so that a round doesn't repeat the search of the one
        // before.
        from.Jd += 30;
    }
}
BENCHMARK(MonthOfMoonInPlace)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tovu::Quenvar
