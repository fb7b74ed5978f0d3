#include <cstdio>
#include <exception>

#include "tools/series/LunarSeries.h"
#include "tools/series/PlanetSeries.h"
#include "tools/series/TrojanSeries.h"

// Turns the published series of the Moon and the planets into the tables that are built in, and calculates what the
// published ones lack.
int main(int argc, char** argv) {
    if (argc != 2) {
        std::fprintf(stderr, "usage: compile_series <project>\n");
        return 2;
    }
    const std::filesystem::path project = argv[1];
    const std::filesystem::path published = project / "tools/published";
    const std::filesystem::path tables = project / "astronomy/mechanics/series";
    try {
        CompileLunarSeries(published / "elp2000-82b", tables / "elp2000-82b.txt");
        CompilePlanetSeries(published / "vsop87", tables / "vsop87.txt");
        CompileTrojanSeries(tables / "htc20.txt");
    } catch (const std::exception& error) {
        std::fprintf(stderr, "compile_series: %s\n", error.what());
        return 1;
    }
}
