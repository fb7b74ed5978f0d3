/*
 * Times the catalogue of sky objects in three roles: read at start, searched by text, and changed
 * by a page from the feed. Opening belongs to the measurement in the first benchmark alone; the
 * other two open the catalogue once and time the repeated call. Writing happens on a copy in a
 * temporary folder, which leaves the shipped file untouched.
 */
#include <benchmark/benchmark.h>

#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "sky/catalog/objects/SkyObjectsDB.h"

namespace Tovu::Sky {
namespace {

const std::string catalogueFile = Engine::Folders::Shipped() + "/catalogs/sky_objects.sqlite";

// What the model of the sky reads before it can show anything.
void OpenCatalogue(benchmark::State& state) {
    for (auto _ : state) {
        // Opened within the loop, since the connection is part of what the start has to wait for.
        SkyObjectsDB catalogue(catalogueFile);
        benchmark::DoNotOptimize(catalogue.GetNamedStars());
        benchmark::DoNotOptimize(catalogue.GetAll<Data::Constellation>());
        benchmark::DoNotOptimize(catalogue.GetAll<Data::DeepSpace>());
        benchmark::DoNotOptimize(catalogue.GetAll<Data::MeteorShower>());
    }
}
BENCHMARK(OpenCatalogue)->Unit(benchmark::kMillisecond);

// In all columns with a name or a number, over all stars.
void SearchStars(benchmark::State& state) {
    SkyObjectsDB catalogue(catalogueFile);
    const std::vector<std::string> columns = {"l10nTag", "hip", "hr", "hd"};
    for (auto _ : state) benchmark::DoNotOptimize(catalogue.GetStars(columns, "sir", 20, 0));
}
BENCHMARK(SearchStars)->Unit(benchmark::kMillisecond);

void WritePageOfChanges(benchmark::State& state) {
    // Declared before the catalogue and therefore destroyed after it, so the folder is still there
    // when the connection closes.
    const Engine::TemporaryFolder folder;
    Engine::Files::Write(folder / "sky.sqlite", *Engine::Files::Read(catalogueFile));
    SkyObjectsDB catalogue(folder / "sky.sqlite");
    SkyObjectsChanges changes;
    for (const Data::DeepSpace& object : catalogue.GetAll<Data::DeepSpace>()) {
        // A page holds at most 500 changes. Each one writes an object back under its own key with
        // the content it already has.
        if (changes.size() < 500) changes[KeyOf(object)] = object;
    }
    // The same page is applied in each round, so later rounds meet the rows of the earlier ones
    // and do not work on a growing set of objects.
    for (auto _ : state) catalogue.ApplySkyObjectsChangesFeed(changes, "page");
}
BENCHMARK(WritePageOfChanges)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tovu::Sky
