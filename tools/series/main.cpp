#include <cstdio>
#include <exception>

#include "tools/series/LunarSeries.h"
#include "tools/series/PlanetSeries.h"

// Turns the published series of the Moon and the planets into the tables that are built in.
int main(int argc, char** argv) {
    if (argc != 3) {
        std::fprintf(stderr, "usage: compile_series <folder with elp2000-82b and vsop87> <folder for the tables>\n");
        return 2;
    }
    const std::filesystem::path published = argv[1], tables = argv[2];
    try {
        CompileLunarSeries(published / "elp2000-82b", tables / "elp2000-82b.txt");
        CompilePlanetSeries(published / "vsop87", tables / "vsop87.txt");
    } catch (const std::exception& error) {
        std::fprintf(stderr, "compile_series: %s\n", error.what());
        return 1;
    }
}
