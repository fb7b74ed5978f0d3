/*
 * Times single positions and whole searches for passes with Google Benchmark. Orbits are built
 * before the timed loops, so reading the elements and choosing the theory do not count.
 */
#include <benchmark/benchmark.h>

#include "astronomy/satellites/passes/PassData.h"

namespace Tovu::Astronomy::Satellites {
namespace {

// The two cases have periods of about 92 and 718 minutes, on either side of the 225 at which Orbit
// changes from SGP4 to SDP4.
void Propagate(benchmark::State& state, const char* line1, const char* line2) {
    const Orbit orbit(Tle("", line1, line2));
    double t = 0;
    // Half a minute further each time, so no date repeats.
    for (auto _ : state) benchmark::DoNotOptimize(orbit.PositionEci(t += 0.5));
}
BENCHMARK_CAPTURE(Propagate, NearTheEarth, "1 25544U 98067A   08264.51782528 -.00002182  00000-0 -11606-4 0  2927",
                  "2 25544  51.6416 247.4627 0006703 130.5360 325.0288 15.72125391563537");
BENCHMARK_CAPTURE(Propagate, InDeepSpace, "1 08195U 75081A   06176.33215444  .00000099  00000-0  11873-3 0   813",
                  "2 08195  64.1586 279.0717 6877146 264.7651  20.2257  2.00491383225656");

// Ten days over one place, of so many satellites.
void Passes(benchmark::State& state) {
    const Orbit orbit(Tle("", "1 25544U 98067A   08264.51782528 -.00002182  00000-0 -11606-4 0  2927",
                          "2 25544  51.6416 247.4627 0006703 130.5360 325.0288 15.72125391563537"));
    const Site site({0.9, 0.2, 0});
    for (auto _ : state) {
        for (int i = 0; i < state.range(0); ++i) {
            // One orbit stands for many satellites: each search begins 14.4 minutes after the
            // last.
            const double from = orbit.Epoch() + i * 0.01;
            benchmark::DoNotOptimize(CalcPassData(site, orbit, from, from + 10));
        }
    }
}
// The time is for the whole batch, so divide by the argument for one satellite.
BENCHMARK(Passes)->Arg(1)->Arg(1000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tovu::Astronomy::Satellites
