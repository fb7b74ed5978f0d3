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
    if (argc != 2 && argc != 4) {
        std::fprintf(stderr,
                     "usage: compile_places <project folder> [<folder with the published tables> <gazetteer>]\n");
        return 2;
    }
    const std::string table = Join(argv[1], "tools/places/cities.txt");
    const std::string catalogs = Join(argv[1], "resources/catalogs");
    try {
        if (argc == 4) {
            const std::string published = argv[2];
            std::vector<Places::City> cities = Places::ReadPublished(Join(published, "cities.tsv"));
            Places::AddTowns(cities, argv[3]);
            Places::AddTowns(cities, Join(argv[1], "tools/places/towns.txt"));  // which the gazetteer lacks
            Places::CorrectNames(cities, Join(argv[1], "tools/places/names.txt"));
            Places::WriteTimeZones(Join(catalogs, "time-zones.bin"), published, cities);
            Places::WriteTable(table, cities);
            Places::WriteCountries(Join(argv[1], "resources/Localization"), Join(published, "countries.tsv"));
        }
        Places::WriteDatabase(Join(catalogs, "locations.sqlite"), Places::ReadTable(table));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "compile_places: %s\n", error.what());
        return 1;
    }
}
