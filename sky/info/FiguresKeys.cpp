/*
 * Maps a kind of object to the ordered list of keys that its figures are asked by. The lists sit
 * in one static table, which is built at the first call and never changed afterwards. FiguresKeys
 * searches it by kind and hands out a view of the list it finds, so callers neither own nor copy
 * anything. PrintObject, for one, feeds these keys one by one to GetValueForKey.
 */
#include "sky/info/FiguresKeys.h"

#include <algorithm>
#include <vector>

namespace Tovu::Sky {
namespace {

using Keys = std::vector<std::string_view>;
// One row of the table. Both fields view string literals, which live as long as the program; text
// built at run time would leave them dangling.
struct Figures {
    std::string_view kind;
    // The order here is the order in which callers get the keys.
    Keys keys;
};

// Returns a reference to the one table, which both calls in FiguresKeys rely on: the iterator
// found and the end it is compared with must belong to the same vector. A key added here needs an
// answer in the GetValueForKey of that kind, matched letter by letter, as InfoConstellation does
// for CONSTELLATION_STAR_COUNT.
const std::vector<Figures>& AllFigures() {
    static const std::vector<Figures> figures = {
        {"star",
         {"CONSTELLATION", "ABSOLUTE_MAGNITUDE", "OTHER_CATALOG", "SPECTRAL_CLASS", "DISTANCE_FROM_SUN", "RA", "DEC",
          "AZM", "ALT", "VISUAL_MAGNITUDE"}},
        {"sun",
         {"RADIUS",
          "RADIUS_RELATIVE",
          "VOLUME",
          "MASS",
          "MASS_RELATIVE",
          "DENSITY",
          "SURFACE",
          "GRAVITY",
          "LDAY",
          "TEMPERATURE_AVG",
          "SPECTRAL",
          "LUMINOSITY",
          "AGE",
          "RA",
          "DEC",
          "AZM",
          "ALT",
          "SET",
          "VISUAL_MAGNITUDE",
          "APPARENT_DIAMETER",
          "DISTANCE_FROM_EARTH"}},
        {"moon",
         {"AVG_DISTANCE_FROM_EARTH",
          "RADIUS",
          "RADIUS_RELATIVE",
          "VOLUME",
          "MASS",
          "DENSITY",
          "SURFACE",
          "GRAVITY",
          "LDAY",
          "LYEAR",
          "ORBIT",
          "TEMPERATURE_HIGH",
          "TEMPERATURE_LOW",
          "RA",
          "DEC",
          "AZM",
          "ALT",
          "VISUAL_MAGNITUDE",
          "APPARENT_DIAMETER",
          "DISTANCE_FROM_EARTH",
          "ILLUMINATION",
          "PHASE_ANGLE",
          "PHASE_NAME",
          "MOON_AGE"}},
        {"planet",
         {"RADIUS",
          "RADIUS_RELATIVE",
          "VOLUME",
          "MASS",
          "DENSITY",
          "SURFACE",
          "GRAVITY",
          "LDAY",
          "LYEAR",
          "ORBIT",
          "ORBIT_RELATIVE",
          "TEMPERATURE_AVG",
          "SATELLITES",
          "RA",
          "DEC",
          "AZM",
          "ALT",
          "VISUAL_MAGNITUDE",
          "APPARENT_DIAMETER",
          "DISTANCE_FROM_EARTH",
          "DISTANCE_FROM_SUN",
          "ILLUMINATION"}},
        {"planet_moons",
         {"AVERAGE_DISTANCE_FROM_PARENT", "RADIUS", "VOLUME", "MASS", "DENSITY", "GRAVITY", "RA", "DEC", "AZM", "ALT",
          "VISUAL_MAGNITUDE", "APPARENT_DIAMETER"}},
        {"constellation",
         {"CONSTELLATION_LATIN_NAME", "CONSTELLATION_STAR_COUNT", "RA", "DEC", "AZM", "ALT", "VISUAL_MAGNITUDE"}},
        {"asterism", {"CONSTELLATION_STAR_COUNT", "RA", "DEC", "AZM", "ALT", "VISUAL_MAGNITUDE"}},
        {"dso",
         {"CONSTELLATION", "DISTANCE_FROM_SUN", "DSO_TYPE", "OTHER_CATALOG", "RA", "DEC", "AZM", "ALT", "DIMENSION",
          "VISUAL_MAGNITUDE"}},
        {"meteor",
         {"CONSTELLATION", "METEOR_BEGIN", "METEOR_END", "METEOR_PEAK", "METEOR_SPEED", "METEOR_RATING", "METEOR_ZHR",
          "RA", "DEC", "AZM", "ALT"}},
        {"satellite",
         {"NORAD_ID",
          "COSPAR_ID",
          "MISSION_TYPE",
          "MISSION_OBJECTIVE",
          "MISSION_COST",
          "MISSION_SIZE",
          "MISSION_RELATIVE_SIZE",
          "MISSION_MASS",
          "MISSION_OPERATOR",
          "MISSION_CREW",
          "MISSION_LAUNCH_DATE",
          "MISSION_LAUNCH_SITE",
          "MISSION_LIFETIME",
          "MISSION_CURRENT_STATE",
          "RA",
          "DEC",
          "AZM",
          "ALT",
          "LAT",
          "LON",
          "ELEV",
          "PERIOD",
          "VISUAL_MAGNITUDE"}},
        {"sso",
         {"PERIOD", "RADIUS", "ALBEDO", "RA", "DEC", "AZM", "ALT", "VISUAL_MAGNITUDE", "APPARENT_DIAMETER",
          "DISTANCE_FROM_EARTH", "DISTANCE_FROM_SUN"}},
    };
    return figures;
}

}  // namespace

std::span<const std::string_view> FiguresKeys(std::string_view figuresKind) {
    // Kinds are compared exactly, case included, and the first match wins, so a second row of the
    // same kind would never be reached. For example, "asterism" gives six keys, from
    // CONSTELLATION_STAR_COUNT to VISUAL_MAGNITUDE, while "Asterism" gives an empty span.
    const auto found = std::ranges::find(AllFigures(), figuresKind, &Figures::kind);
    // The span stays valid until the table is destroyed at program exit.
    return found == AllFigures().end() ? std::span<const std::string_view>() : found->keys;
}

}  // namespace Tovu::Sky
