/*
 * Times the lunar and planetary theories, first as bare series, then as orbits and at last behind
 * an OrbitCache, and reports the memory each way needs. The arguments move on with each call, so
 * that no answer can simply be repeated. Table and stack sizes are worked out from the types and
 * tables, while the heap is measured.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "astronomy/mechanics/bodies/BodyMath.h"
#include "astronomy/mechanics/bodies/OrbitCache.h"
#include "astronomy/mechanics/orbits/LunarElp82Orbit.h"
#include "astronomy/mechanics/orbits/VSOP87Orbits.h"
#include "astronomy/mechanics/series/LunarTables.h"
#include "astronomy/mechanics/series/Vsop87Tables.h"

namespace Tovu::Astronomy {
namespace {

using namespace Planets::Theory;

template <class... T>
double Kilobytes(const std::span<T>&... tables) {
    // The fold has no starting value, so a call needs at least one table.
    return (tables.size_bytes() + ...) / 1024.0;
}

void MoonByItsWholeSeries(benchmark::State& state) {
    double t = 0;
    for (auto _ : state) benchmark::DoNotOptimize(SumLunarSeries(t += 1e-6));
    const LunarTables& tables = LunarTables::Elp2000;
    state.counters["tables_kB"] = Kilobytes(tables.products, tables.large.places, tables.large.coefficients,
                                            tables.small.runs, tables.small.places, tables.small.coefficients);
    state.counters["stack_kB"] = LunarTables::Phasors * sizeof(Wave) / 1024.0;
}
BENCHMARK(MoonByItsWholeSeries)->Unit(benchmark::kMicrosecond);

void MoonByItsLargeTerms(benchmark::State& state) {
    double t = 0;
    for (auto _ : state) benchmark::DoNotOptimize(SumLargeLunarTerms(t += 1e-6));
}
BENCHMARK(MoonByItsLargeTerms)->Unit(benchmark::kMicrosecond);

// Every other step asks the series.
void MoonInHalfHours(benchmark::State& state) {
    // Made outside the loop, since the orbit must keep its state from one step to the next.
    LunarElp82Orbit moon;
    double jd = 2460000.5;
    for (auto _ : state) benchmark::DoNotOptimize(moon.PositionAtTime(jd += 1 / 48.0));
    state.counters["object_kB"] = sizeof(moon) / 1024.0;
}
BENCHMARK(MoonInHalfHours)->Unit(benchmark::kMicrosecond);

// The name picks the orbit and the tables serve the counter alone, so the two must be given for
// the same planet.
void PlanetByItsSeries(benchmark::State& state, const char* name, const Vsop87Tables& tables) {
    const auto orbit = VSOP87Orbits::CreateVSOP87Orbit(name);
    double jd = 2460000.5;
    for (auto _ : state) benchmark::DoNotOptimize(orbit->PositionAtTime(jd += 0.1));
    state.counters["tables_kB"] = Kilobytes(tables.frequencies, tables.runs, tables.places, tables.coefficients);
}
BENCHMARK_CAPTURE(PlanetByItsSeries, Earth, "vsop87-earth", Vsop87Tables::Earth)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(PlanetByItsSeries, Uranus, "vsop87-uranus", Vsop87Tables::Uranus)->Unit(benchmark::kMicrosecond);

// 7,300 positions, from an empty cache.
void YearThroughTheCache(benchmark::State& state, std::shared_ptr<Orbit> (*makeOrbit)()) {
    const auto body = std::make_shared<BodyMath>(makeOrbit(), nullptr, nullptr, BodyMath::EclipticFrame());
    for (auto _ : state) {
        const size_t before = mallinfo2().uordblks;
        // A new cache in each round makes the curve start empty, while the body is kept. Building
        // the cache is part of the time measured.
        const auto cache = OrbitCache::Create(body, {}, false, 1);
        for (int i = 0; i < 7300; ++i) benchmark::DoNotOptimize(cache->GetPositionFromCache(2460000.5 + i * 0.05));
        // Read while the cache is still alive; the value of the last round stays.
        state.counters["heap_kB"] = (mallinfo2().uordblks - before) / 1024.0;
    }
}
BENCHMARK_CAPTURE(YearThroughTheCache, Earth, [] {
    return VSOP87Orbits::CreateVSOP87Orbit("vsop87-earth");
})->Unit(benchmark::kMicrosecond);
// The return type is spelled out because a lambda that returns a pointer to LunarElp82Orbit would
// not convert to the function pointer asked for.
BENCHMARK_CAPTURE(YearThroughTheCache, Moon, []() -> std::shared_ptr<Orbit> {
    return std::make_shared<LunarElp82Orbit>();
})->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Astronomy
