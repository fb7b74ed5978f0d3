/*
 * Carries one list of cities through a fixed order of steps: read it, add towns, correct names,
 * settle time zones, then save it as cities.txt. The database is built from that saved table, and
 * the country data is written independently of the list.
 */
#include <cstdio>
#include <exception>

#include "engine/files/Files.h"
#include "tools/places/Cities.h"
#include "tools/places/Countries.h"
#include "tools/places/Database.h"
#include "tools/places/TimeZones.h"

// Turns tables of cities, countries and time zones into what the project ships.
int main(int argc, char** argv) {
    using Engine::Files::Join;
    if (argc != 2 && argc != 3) {
        std::fprintf(stderr, "usage: compile_places <project> [cities500.txt of GeoNames]\n");
        return 2;
    }
    const std::string own = Join(argv[1], "tools/places");
    const std::string table = Join(own, "cities.txt");
    const std::string published = Join(argv[1], "tools/published/places");
    const std::string catalogs = Join(argv[1], "resources/catalogs");
    try {
        using namespace Places;
        const bool hasGazetteer = argc == 3;
        // Without a gazetteer, the source is the table that line of steps saves below, so one
        // run's output can be the next run's input. AddTowns skips ids already listed, so
        // towns.txt does not double its towns then.
        std::vector<City> cities = hasGazetteer ? ReadPublished(Join(published, "cities.tsv")) : ReadTable(table);
        if (hasGazetteer) AddTowns(cities, argv[2]);
        AddTowns(cities, Join(own, "towns.txt"));  // which the gazetteer lacks
        CorrectNames(cities, Join(own, "names.txt"));
        WriteTimeZones(Join(catalogs, "time-zones.bin"), published, cities);
        WriteTable(table, cities);
        // Reading the table back makes the database hold just what the table keeps.
        WriteDatabase(Join(catalogs, "locations.sqlite"), ReadTable(table));
        WriteCountries(Join(argv[1], "resources/Localization"), Join(published, "countries.tsv"));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "compile_places: %s\n", error.what());
        return 1;
    }
}
