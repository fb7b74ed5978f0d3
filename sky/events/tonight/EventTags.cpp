/*
 * Maps each type of event to the parts of its keys in the string tables. TagsOf goes through a
 * constant table and hands out a reference into it, which stays valid as long as the program runs.
 * A type without a row gets the first one, so there is a result for every type.
 */
#include "sky/events/tonight/EventTags.h"

#include <algorithm>

namespace Tovu::Sky::SkyCalculator {
namespace {

using enum CalendarEventType;

// Custom has to stay first, since TagsOf falls back on it by position. Fields left out keep their
// empty defaults: CloseApproach shares its name with ClosestApproach but has no description, so
// EventFormatter finds no sentence for it. Rows may share texts, as the three lunar eclipses do
// with one description.
constexpr EventTags kTags[] = {
    {Custom, "Custom"},  // and whatever is not here
    {Rise, "Rise", "Rise"},
    {Set, "Set", "Set"},
    {Culmination, "Culmination", "Culmination"},
    {AboveHorizon, "ISSAboveHorizon", "ISS", "AboveHorizon"},
    {NewMoon, "NewMoon", "Default0"},
    {FirstQuarterMoon, "FirstQuarterMoon", "Default0"},
    {FullMoon, "FullMoon", "Default0", "FullMoon"},
    {LastQuarterMoon, "LastQuarterMoon", "Default0"},
    {MoonAtPerigee, "MoonAtPerigee", "Perigee", "MoonAtPerigee"},
    {MoonAtApogee, "MoonAtApogee", "Apogee", "MoonAtApogee"},
    {MoonCloseToPlanet, "MoonCloseToPlanet", "MoonCloseToPlanet", "MoonCloseToPlanet"},
    {Occultation, "Occultation", "Occultation", "Occultation"},
    {Conjunction, "Conjunction", "Conjunction", "Conjunction"},
    {Opposition, "Opposition", "Opposition", "Opposition"},
    {Elongation, "Elongation", "Elongation", "Elongation"},
    {Perihelion, "Perihelion", "Perihelion"},
    {CloseApproach, "ClosestApproach"},
    {ClosestApproach, "ClosestApproach", "ClosestApproach", "ClosestApproach"},
    {FarthestApproach, "FarthestApproach", "FarthestApproach", "FarthestApproach"},
    {MeteorShower, "MeteorShower", "MeteorShower"},
    {MeteorShowerPeak, "MeteorShowerPeak", "MeteorShower", "MeteorShowerPeak"},
    {Equinox, "Equinox", "Equinox"},
    {Solstice, "Solstice", "Solstice"},
    {TotalLunarEclipse, "LunarEclipse", "DefaultTime", "LunarEclipse"},
    {PartialLunarEclipse, "PartialLunarEclipse", "DefaultTime", "LunarEclipse"},
    {PenumbralLunarEclipse, "PenumbralLunarEclipse", "DefaultTime", "LunarEclipse"},
    {TotalSolarEclipse, "TotalSolarEclipse", "DefaultTime", "SolarEclipse"},
    {PartialSolarEclipse, "SolarEclipse", "DefaultTime", "SolarEclipse"},
    {AnnularSolarEclipse, "AnnularSolarEclipse", "DefaultTime", "SolarEclipse"},
    {HybridSolarEclipse, "HybridSolarEclipse", "DefaultTime", "SolarEclipse"},
};

}  // namespace

const EventTags& TagsOf(CalendarEventType type) {
    const auto* found = std::ranges::find(kTags, type, &EventTags::type);
    // If a type had two rows, the first would count.
    return found == std::end(kTags) ? kTags[0] : *found;
}

}  // namespace Tovu::Sky::SkyCalculator
