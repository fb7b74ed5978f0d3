/*
 * Measures the time of a date's way through a time zone and back, and of the precession angles,
 * with the memory that a zone and a date take.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "astronomy/mechanics/rotation/Precession.h"
#include "astronomy/mechanics/time/AstroDate.h"

namespace Tovu::Astronomy {
namespace {

void DateThroughAZoneAndBack(benchmark::State& state) {
    // A zone is read once and kept.
    static const size_t before = mallinfo2().uordblks;
    static const auto zone = AstronomyTimeZoneInfo::FindSystemTimeZoneById("Europe/Berlin").value();
    static const size_t after = mallinfo2().uordblks;
    double jd = 2460000.5;
    for (auto _ : state) {
        benchmark::DoNotOptimize(AstroDate(jd, zone).JulianDate());
        jd += 0.37;
        if (jd > 2480000) jd = 2460000.5;
    }
    state.counters["zone_kB"] = (after - before) / 1024.0;
    state.counters["date_B"] = sizeof(AstroDate);
}
BENCHMARK(DateThroughAZoneAndBack);

void PrecessionAnglesOfADate(benchmark::State& state) {
    double jd = 2460000.5;
    for (auto _ : state) benchmark::DoNotOptimize(VondrakPrecessionAngles::Calculate(jd += 1));
}
BENCHMARK(PrecessionAnglesOfADate);

}  // namespace
}  // namespace Tovu::Astronomy
