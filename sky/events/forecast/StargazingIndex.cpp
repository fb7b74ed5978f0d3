/*
 * Writes the rating of a night to JSON and reads it back. One table of keys and member pointers
 * drives both directions, so a number added to it is saved and loaded alike; the place and the
 * whole-number rating are handled apart.
 */
#include "sky/events/forecast/StargazingIndex.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "sky/catalog/records/JsonHelper.h"
#include "sky/events/calendar/LocationHelper.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

// Holds only members of type double, which is why MagicValue isn't here. Changing a key makes that
// number read as 0 from JSON saved before.
constexpr std::pair<const char*, double StargazingIndex::*> kValues[] = {
    {"localNightJD", &StargazingIndex::LocalNightJd},
    {"moonFormulaValue", &StargazingIndex::MoonFormulaValue},
    {"planetsFormulaValue", &StargazingIndex::PlanetsFormulaValue},
    {"lightPollution", &StargazingIndex::LightPollution},
    {"cloudiness", &StargazingIndex::Cloudiness},
    {"cloudinessFormulaValue", &StargazingIndex::CloudinessFormulaValue},
    {"visibility", &StargazingIndex::Visibility},
    {"visibilityFormulaValue", &StargazingIndex::VisibilityFormulaValue},
};

}  // namespace

Json StargazingIndex::ToDictionary() const {
    Json dictionary;
    for (const auto& [key, value] : kValues) dictionary[key] = this->*value;
    dictionary["location"] = LocationHelper::ToDictionary(Location);
    dictionary["magicValue"] = MagicValue;
    return dictionary;
}

// Only the place and the night are required, since a rating means nothing without them. Other
// numbers that are missing become 0, the same value that stands for unknown in the weather fields.
std::optional<StargazingIndex> StargazingIndex::FromDictionary(const Json& dictionary) {
    const auto place = LocationHelper::FromDictionary(JsonHelper::Member(dictionary, "location"));
    if (!place || !JsonHelper::GetDouble(dictionary, "localNightJD")) return std::nullopt;
    StargazingIndex index;
    index.Location = *place;
    for (const auto& [key, value] : kValues) index.*value = JsonHelper::GetDouble(dictionary, key).value_or(0);
    index.MagicValue = static_cast<int>(JsonHelper::GetLong(dictionary, "magicValue").value_or(0));
    return index;
}

}  // namespace Tovu::Sky::SkyCalculator
