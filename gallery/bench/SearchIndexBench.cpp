/*
 * Measures a search index over many place names: first how it fills in small portions, then how
 * long a lookup takes in it. Both benchmarks draw on one shared list of items, read from the
 * shipped catalog on first use. Filling reports the longest single portion, because that is what a
 * frame would feel, and gives the total as a counter.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "common/screens/search/SearchIndex.h"
#include "engine/files/Folders.h"
#include "sky/catalog/places/LocationsDB.h"

namespace Tovu::Interface::Search {
namespace {

constexpr std::size_t kNames = 100000;

// As many names of places.
const SearchIndex::Items& Places() {
    // Built once, in the first call, and then kept. The benchmarks share the items by pointer, so
    // reading the database is not repeated for each index.
    static const SearchIndex::Items places = [] {
        SearchIndex::Items items;
        auto locations = Sky::LocationsDB(Engine::Folders::Shipped() + "/catalogs/locations.sqlite").GetLocations();
        // The minimum keeps the resize from growing the list with empty places: 250000 are cut to
        // 100000, but 40000 stay 40000.
        locations.resize(std::min(locations.size(), kNames));
        for (const auto& place : locations) {
            auto item = std::make_shared<SearchItem>();
            item->displayName = place.Name;
            item->isSelectable = item->isSearchable = true;
            items.push_back(std::move(item));
        }
        return items;
    }();
    return places;
}

// The costliest of the frames in which the index fills, 100 names each.
void FillSearchIndex(benchmark::State& state) {
    for (auto _ : state) {
        SearchIndex index;
        for (const SearchItemPtr& item : Places()) index.AddItem(item);
        double longest = 0;
        double sum = 0;
        // Adding only queues the items; the loop runs until none wait, however many portions that
        // takes.
        while (index.WaitingItems() > 0) {
            const std::clock_t begin = std::clock();  // of the processor: others may be at work
            index.UpdateIndex(100);
            const double time = static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC;
            longest = std::max(longest, time);
            sum += time;
        }
        // The library is given the longest portion in seconds, not the sum. The sum goes to a
        // counter, which is overwritten, so the last iteration's value is shown.
        state.SetIterationTime(longest);
        state.counters["all_ms"] = sum * 1000;
    }
    state.counters["names"] = static_cast<double>(Places().size());
}
// The iterations are fixed because the reported time is a small part of the real work; left to
// itself, the library would repeat the filling until those small times added up.
BENCHMARK(FillSearchIndex)->UseManualTime()->Iterations(10)->Unit(benchmark::kMicrosecond);

void SearchNames(benchmark::State& state, const char* word) {
    SearchIndex index;
    for (const SearchItemPtr& item : Places()) index.AddItem(item);
    // Indexing happens before the timed loop, so that only the lookups are measured.
    index.UpdateIndex();
    std::size_t found = 0;
    for (auto _ : state) found = index.FindExactSubstring(word).size();
    state.counters["found"] = static_cast<double>(found);
}
// Words of one, three and nine letters, to compare a lookup that can match very many names with
// one that can match few.
BENCHMARK_CAPTURE(SearchNames, a, "a")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SearchNames, san, "san")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SearchNames, reykjavik, "reykjavik")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Interface::Search
