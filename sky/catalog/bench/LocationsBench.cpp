/*
 * Measures what the place catalogue costs a user: opening and indexing it, one search per
 * keystroke, and finding a time zone from coordinates. The loading benchmarks do their whole work
 * inside the timed loop, while the search and lookup ones prepare their object first and time just
 * the question. Results go through DoNotOptimize, as the compiler could otherwise drop work whose
 * outcome is not used.
 */
#include <benchmark/benchmark.h>

#include "engine/files/Folders.h"
#include "sky/catalog/places/LocationSearch.h"
#include "sky/catalog/places/LocationsDB.h"
#include "sky/catalog/places/TimeZoneMap.h"

namespace Tovu::Sky {
namespace {

// Filled before main runs, so the folder of shipped files has to be known by then.
const std::string file = Engine::Folders::Shipped() + "/catalogs/locations.sqlite";

// What the list of places takes on its thread until it can be searched. Aim: below 400 ms, as its page opens.
void LoadPlaces(benchmark::State& state, const char* language) {
    // The database is opened anew in each round, so that no round profits from what an earlier
    // connection has read.
    for (auto _ : state) {
        LocationsDB database(file);
        const auto places = database.GetLocations(language);
        LocationSearch search(places);
        benchmark::DoNotOptimize(search);
    }
}
BENCHMARK_CAPTURE(LoadPlaces, English, "en")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LoadPlaces, Japanese, "ja")->Unit(benchmark::kMillisecond);

// One keystroke. Aim: below 2 ms.
void SearchPlaces(benchmark::State& state, const char* text) {
    const LocationSearch search(LocationsDB(file).GetLocations("de"));
    for (auto _ : state) benchmark::DoNotOptimize(search.Find(text));
}
BENCHMARK_CAPTURE(SearchPlaces, OneLetter, "s")->Unit(benchmark::kMicrosecond);
// The umlaut takes the search through text beyond ASCII.
BENCHMARK_CAPTURE(SearchPlaces, OneWord, "münchen")->Unit(benchmark::kMicrosecond);

void LoadTimeZoneMap(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(TimeZoneMap());
}
BENCHMARK(LoadTimeZoneMap)->Unit(benchmark::kMicrosecond);

void FindTimeZone(benchmark::State& state) {
    const TimeZoneMap map;
    double longitude = 0;
    // The longitude moves on by 1.7 degrees per round, so that neighbouring rounds ask for
    // different places. It is never wrapped, and Find receives values far beyond 360.
    for (auto _ : state) benchmark::DoNotOptimize(map.Find(47, longitude += 1.7));
}
BENCHMARK(FindTimeZone);

}  // namespace
}  // namespace Tovu::Sky
