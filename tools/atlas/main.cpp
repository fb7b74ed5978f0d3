// Turns the lists of named places into what the 3D sky reads:
//
//   compile_atlas tools/atlas resources/Atlas

#include <cstdio>
#include <filesystem>
#include <stdexcept>

#include "engine/files/Files.h"
#include "sky/render/atlas/LocationConverter.h"

int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs("compile_atlas tools/atlas resources/Atlas\n", stderr);
        return 2;
    }
    namespace Files = Engine::Files;
    try {
        const std::vector<std::string> lists = Files::List(arguments[1], "*.csv");
        if (lists.empty()) throw std::runtime_error(std::string("no lists in ") + arguments[1]);
        std::filesystem::create_directories(arguments[2]);
        for (const std::string& list : lists) {
            const std::filesystem::path base = std::filesystem::path(list).replace_extension();
            Tovu::Sky::Atlas::LocationConverter::ConvertDataTextToBinary(base);
            for (const char* part : {"_features.bin", "_categories.bin"}) {
                const std::string made = base.string() + part;
                const std::string shipped = Files::Join(arguments[2], base.filename().string() + part);
                if (!Files::Move(made, shipped)) throw std::runtime_error("cannot write " + shipped);
            }
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
