/*
 * Lists the sizes of type, then the colours of text, as plain captions one below another. A single
 * y runs through both loops, so another size moves the colours down: seven sizes of 52 points each
 * put the first colour at 40 + 364 = 404.
 */
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {

void BuildTypePage(Engine::SceneObject& page) {
    struct Line {
        const char* sizeTag;
        const char* text;
    };
    constexpr Line kLines[] = {
        {"SizeDisplay", "21:29"},
        {"SizeHeadline", "Golden hour"},
        {"SizeTitle", "Tonight in the desert"},
        {"SizeLabel", "Milky Way core visible"},
        {"SizeBody", "Moonrise at 23:48, 61 % lit"},
        {"SizeSmall", "Azimuth 124.3°, altitude 18.0°"},
        {"SizeCaption", "All times are local"},
    };
    float y = 40;
    for (const Line& line : kLines) {
        AddCaption(page, line.text, {0, y}, line.sizeTag, "Text");
        y += 52;
    }
    constexpr const char* kColors[] = {"Text",      "TextQuiet",     "TextFaint", "SunColor",
                                       "MoonColor", "MilkyWayColor", "Valid",     "Invalid"};
    for (const char* color : kColors) {
        // The tag serves as both text and colour, so a line names the colour it is drawn in.
        AddCaption(page, color, {0, y}, "SizeBody", color);
        y += 32;
    }
}

}  // namespace Tovu::Interface
