// Turns the lists of named places beside it into what the 3D sky reads.

#include <cstdio>
#include <filesystem>
#include <stdexcept>

#include "engine/files/Files.h"
#include "sky/render/atlas/LocationConverter.h"

// Returns 2 for wrong arguments, 1 when an exception ends the work, and 0 by running off the end,
// which main allows. The first failure stops the run, and what was moved before it stays in place.
int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("usage: compile_atlas <project>\n", stderr);
        return 2;
    }
    namespace Files = Engine::Files;
    try {
        const std::string own = Files::Join(arguments[1], "tools/atlas");
        const std::string atlas = Files::Join(arguments[1], "resources/Atlas");
        const std::vector<std::string> lists = Files::List(own, "*.csv");
        if (lists.empty()) throw std::runtime_error("no lists in " + own);
        std::filesystem::create_directories(atlas);
        for (const std::string& list : lists) {
            // A list x.csv gives the base x in the same folder, from which x_features.bin and
            // x_categories.bin get their names.
            const std::filesystem::path base = std::filesystem::path(list).replace_extension();
            Tovu::Sky::Atlas::LocationConverter::ConvertDataTextToBinary(base);
            for (const char* part : {"_features.bin", "_categories.bin"}) {
                // The results are expected beside the list and are moved from there into the
                // resources.
                const std::string made = base.string() + part;
                const std::string shipped = Files::Join(atlas, base.filename().string() + part);
                if (!Files::Move(made, shipped)) throw std::runtime_error("cannot write " + shipped);
            }
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
