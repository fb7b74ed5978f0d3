/*
 * Draws the pictures and the symbol font of a project into the resources folder below the path in
 * its one argument. The same list of icons serves the font and the pictures of 24 by 24. It
 * returns 2 for a wrong number of arguments and 1 after an exception, whose message it prints.
 */
#include <cstdio>
#include <exception>
#include <filesystem>

#include "tools/pictures/EclipseColors.h"
#include "tools/pictures/Frames.h"
#include "tools/pictures/Galaxy.h"
#include "tools/pictures/Icons.h"
#include "tools/pictures/Moon.h"
#include "tools/pictures/Picture.h"
#include "tools/pictures/Placeholders.h"
#include "tools/pictures/ShareGround.h"
#include "tools/pictures/StarLight.h"
#include "tools/pictures/SymbolFont.h"

int main(int argumentCount, char** arguments) {
    if (argumentCount != 2) {
        std::fputs("usage: draw_pictures <project>\n", stderr);
        return 2;
    }
    try {
        const std::string resources = std::string(arguments[1]) + "/resources";
        const std::string folder = resources + "/Textures/Interface";
        // Also makes missing folders above this one, among them Textures, and accepts those that
        // exist.
        std::filesystem::create_directories(folder);
        const std::vector<Pictures::Icon> icons = Pictures::Icons();
        Pictures::WriteSymbolFont(resources + "/Fonts/Symbols.ttf", icons);
        for (const Pictures::Icon& icon : icons) Pictures::Write(folder, icon.name, {24, 24}, icon.shape);
        for (const Pictures::Icon& icon : Pictures::Applications()) {
            // Maps a side of 36 back to 24, as 36 / 1.5 = 24, and scales the result up alike. It
            // holds icon by reference, so it must not outlive this turn of the loop.
            const Pictures::Shape larger = [&](Pictures::Vector2 point) { return icon.shape(point / 1.5f) * 1.5f; };
            Pictures::Write(folder, icon.name, {36, 36}, larger);
        }
        Pictures::Write(folder, "target", {116, 116}, Pictures::Target());
        Pictures::WriteFrames(folder);
        Pictures::WriteMoon(folder);
        Pictures::WriteShareGround(folder);
        Pictures::WritePlaceholders(resources + "/Textures/Gallery");
        Pictures::WriteGalaxy(resources + "/Textures/Sky");
        Pictures::WriteEclipseColors(resources + "/Textures/Planets/Sprites");
        Pictures::WriteStarLight(resources + "/Textures");
        Pictures::WriteFlare(resources + "/Textures");
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}
