/*
 * Reads the tables of one project folder, given as the only argument, and writes databases and
 * localized names back into it. One Names object is handed from reader to reader, and its result
 * is written last, after the readers have had their chance to add to it. The fixed sky has to come
 * before the deep sky, the showers and the calendar, which take it or its stars as input.
 */
#include <cstdio>
#include <exception>

#include "engine/files/Files.h"
#include "tools/catalogue/Calendar.h"
#include "tools/catalogue/Databases.h"
#include "tools/catalogue/DeepSky.h"

// Turns published tables of the sky into the databases that the project ships, and the names of what is in them.
int main(int argc, char** argv) {
    using Engine::Files::Join;
    if (argc != 2) {
        std::fprintf(stderr, "usage: compile_catalogue <project>\n");
        return 2;
    }
    const std::string published = Join(argv[1], "tools/published");
    const std::string tables = Join(argv[1], "tools/catalogue");
    const std::string catalogs = Join(argv[1], "resources/catalogs");
    try {
        using namespace Catalogue;
        Names names(Join(published, "names/names.tsv"), Join(tables, "names.tsv"));
        const Boundaries boundaries(Join(published, "constellations/boundaries.tsv"));
        Tables catalogue;
        catalogue.sky = ReadFixedSky(published, boundaries, Join(tables, "asterisms.tsv"),
                                     Join(argv[1], "tools/deepsky/figures.txt"), names);
        catalogue.deepSky = ReadDeepSky(published, boundaries, catalogue.sky, tables, names);
        catalogue.planets = ReadPlanets(published, names);
        catalogue.smallBodies = ReadSmallBodies(published, names);
        catalogue.satellites = ReadSatellites(published, names);
        catalogue.showers = ReadShowers(published, boundaries, catalogue.sky, names);
        WriteSkyObjects(Join(catalogs, "sky_objects.sqlite"), catalogue);
        WriteObjects(Join(catalogs, "objects.sqlite"), catalogue, published, Join(catalogs, "locations.sqlite"));
        WriteMedia(Join(catalogs, "media.sqlite"));
        // The calendar needs the stars and showers that were read above.
        WriteCalendar(Join(catalogs, "calendar_events.sqlite"),
                      ComputeCalendar(2026, 2035, catalogue.sky.stars, catalogue.showers));
        names.Write(Join(argv[1], "resources/Localization"));
    } catch (const std::exception& error) {
        // Nothing is rolled back: if WriteMedia throws, the two databases before it are already
        // written.
        std::fprintf(stderr, "compile_catalogue: %s\n", error.what());
        return 1;
    }
}
