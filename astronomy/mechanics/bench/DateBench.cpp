#include <benchmark/benchmark.h>

#include "astronomy/mechanics/AstroDate.h"
#include "astronomy/mechanics/Precession.h"

namespace Tovu::Astronomy {
namespace {

void DateThroughAZoneAndBack(benchmark::State& state) {
    const AstronomyTimeZoneInfo zone = AstronomyTimeZoneInfo::FindSystemTimeZoneById("Europe/Berlin").value();
    double jd = 2460000.5;
    for (auto _ : state) {
        benchmark::DoNotOptimize(AstroDate(jd, zone).JulianDate());
        jd += 0.37;
        if (jd > 2480000) jd = 2460000.5;
    }
}
BENCHMARK(DateThroughAZoneAndBack);

void PrecessionAnglesOfADate(benchmark::State& state) {
    double jd = 2460000.5;
    for (auto _ : state) benchmark::DoNotOptimize(VondrakPrecessionAngles::Calculate(jd += 1));
}
BENCHMARK(PrecessionAnglesOfADate);

}  // namespace
}  // namespace Tovu::Astronomy
