#include <cstdio>
#include <exception>
#include <filesystem>

#include "tools/pictures/Frames.h"
#include "tools/pictures/Icons.h"
#include "tools/pictures/Picture.h"

int main(int argumentCount, char** arguments) {
    if (argumentCount != 2) {
        std::fputs("usage: draw_pictures <resources>\n", stderr);
        return 2;
    }
    try {
        const std::string folder = std::string(arguments[1]) + "/Textures/Interface";
        std::filesystem::create_directories(folder);
        for (const Pictures::Icon& icon : Pictures::Icons()) Pictures::Write(folder, icon.name, {24, 24}, icon.shape);
        Pictures::WriteFrames(folder);
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}
