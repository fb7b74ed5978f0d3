/*
 * Shows a line of special letters and, below it, a grid of icons in the colours of their subjects.
 * BuildPicturesPage makes the icons as children of one object, in the order of kIcons, and fixes
 * them to its upper left corner. IconGrid then places them whenever it is laid out, so their
 * number in a row follows the width of the page.
 */
#include <algorithm>

#include "common/interface/display/SpriteBase.h"
#include "common/interface/templates/Pictures.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

constexpr const char* kIcons[] = {
    "sun",        "sunPath",     "sunrise",      "sunset",       "noon",          "goldenHour",     "twilight",
    "dawn",       "dusk",        "dayLength",    "moon",         "moonPath",      "moonrise",       "moonset",
    "moonAge",    "moonPhase",   "illumination", "milkyWay",     "milkyWayPath",  "milkyWayRise",   "milkyWaySet",
    "eye",        "altitude",    "azimuth",      "shadowRatio",  "size",          "duration",       "begin",
    "end",        "hand",        "compass",      "camera",       "gridAzimuthal", "gridEquatorial", "gridOff",
    "halfSphere", "wholeSphere", "eventBefore",  "nextEvent",    "now",           "bell",           "sky",
    "search",     "help",        "apps",         "share",        "mail",          "star",           "starFilled",
    "clock",      "calendar",    "place",        "crosshair",    "settings",      "menu",           "back",
    "close",      "check",       "chevronLeft",  "chevronRight", "chevronUp",     "chevronDown",    "plus",
    "minus",      "info",        "lock",         "trash",        "edit",          "play",           "pause",
};

// As many columns as fit, from edge to edge.
struct IconGrid : Control {
    static constexpr float kIcon = 24;
    static constexpr float kCell = 46;

    // With a width of 288 the room is 264, which holds 5 steps of at least 46, hence 6 columns
    // 52.8 apart; the last icon ends exactly at 288. Icon 7 comes to column 1 of row 1, at 52.8
    // and 46. Every child needs a Control, as the result of GetComponent is used unchecked.
    void OnLayout() override {
        const float room = Size(true).x - kIcon;
        // At least one step, or a width below 70 would lead to a division by zero.
        const int steps = std::max(1, static_cast<int>(room / kCell));
        for (int i = 0; i < Object().ChildCount(); ++i) {
            Control& icon = *GetComponent(*Object().Child(i));
            icon.borderMin.x = static_cast<float>(i % (steps + 1)) * room / static_cast<float>(steps);
            icon.borderMax.y = static_cast<float>(i / (steps + 1)) * kCell;
        }
    }
};

}  // namespace

void BuildPicturesPage(Engine::SceneObject& page) {
    AddCaption(page, "\u0543 5:12  \u0521 18°  \u0522 124°  \u0533 61 %  \u0545", {0, 16}, "SizeBody", "Text");
    Engine::SceneObject& object = page.AddChild("Icons");
    auto& grid = object.Add<IconGrid>();
    grid.anchor = {Anchor::BothSides, Anchor::BothSides};
    grid.borderMax.y = 56;
    for (const std::string name : kIcons) {
        // The beginning of the name decides: "sunrise" gets SunColor, but "noon" and
        // "illumination" get IconNormal. A new icon with one of these beginnings takes its colour
        // too.
        const char* color = name.starts_with("moon")    ? "MoonColor"
                            : name.starts_with("milky") ? "MilkyWayColor"
                            : name.starts_with("sun")   ? "SunColor"
                                                        : "IconNormal";
        auto& icon = *object.Instantiate(MakeIcon({.picture = name, .colorTag = color}), name).Get<Sprite>();
        // OnLayout moves an icon by its left and upper borders, which works as a position only
        // with this anchor.
        icon.anchor = {Anchor::MinSide, Anchor::MaxSide};
    }
}

}  // namespace Tovu::Interface
