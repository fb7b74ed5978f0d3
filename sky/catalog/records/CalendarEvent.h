#pragma once

#include <compare>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "sky/catalog/records/SkyObjectType.h"

namespace Tovu::Sky::SkyCalculator {

enum class CalendarEventType {
    // From the server, which sends these names.
    TotalLunarEclipse = 0,
    PartialLunarEclipse,
    PenumbralLunarEclipse,
    TotalSolarEclipse,
    PartialSolarEclipse,
    AnnularSolarEclipse,
    HybridSolarEclipse,
    ClosestApproach,
    Conjunction,
    CloseApproach,
    MoonCloseToPlanet = 10,
    SolarConjunction,
    SuperiorSolarConjunction,
    InferiorSolarConjunction,
    Occultation,
    Elongation,
    Opposition,
    GreatestBrightness,
    Dichotomy,
    Perihelion,
    Aphelion = 20,
    MoonAtApogee,
    MoonAtPerigee,
    Supermoon,
    Micromoon,
    HighestPoint,
    NewMoon,
    FullMoon,
    FirstQuarterMoon,
    LastQuarterMoon,
    Equinox = 30,
    Solstice,
    DSOWellPlaced,
    MeteorShower,
    MeteorShowerPeak,
    Custom,
    Transit,
    OrbitInsertion,
    NewPhotoReleased,
    Discovery,
    Anniversary = 40,
    SpacecraftFailure,
    SpacecraftFlyby,
    SpacecraftLanding,
    SpacecraftLastContact,
    SpacecraftLaunch,
    FarthestApproach = 46,

    // Computed for a place.
    Rise = 1024,
    Set,
    Culmination,
    AboveHorizon,
};

constexpr bool IsLunarEclipse(CalendarEventType type) {
    return type >= CalendarEventType::TotalLunarEclipse && type <= CalendarEventType::PenumbralLunarEclipse;
}
constexpr bool IsSolarEclipse(CalendarEventType type) {
    return type >= CalendarEventType::TotalSolarEclipse && type <= CalendarEventType::HybridSolarEclipse;
}
constexpr bool IsEclipse(CalendarEventType type) {
    return IsLunarEclipse(type) || IsSolarEclipse(type);
}

// Who takes part in an event, as the catalogue numbers it.
struct CalendarEventObject {
    SkyObjectType Type = SkyObjectType::None;
    int Number = 0;

    static const CalendarEventObject Sun, Mercury, Venus, Earth, Moon, Mars, Jupiter, Saturn, Uranus, Neptune, Pluto,
        Iss;

    Json ToDictionary() const;
    // Nothing for what is no such object; the same goes for events.
    static std::optional<CalendarEventObject> FromDictionary(const Json& dictionary);

    friend constexpr auto operator<=>(const CalendarEventObject&, const CalendarEventObject&) = default;
};

inline constexpr CalendarEventObject CalendarEventObject::Sun{SkyObjectType::Planet, 0};
inline constexpr CalendarEventObject CalendarEventObject::Mercury{SkyObjectType::Planet, 1};
inline constexpr CalendarEventObject CalendarEventObject::Venus{SkyObjectType::Planet, 2};
inline constexpr CalendarEventObject CalendarEventObject::Earth{SkyObjectType::Planet, 3};
inline constexpr CalendarEventObject CalendarEventObject::Moon{SkyObjectType::Planet, 31};
inline constexpr CalendarEventObject CalendarEventObject::Mars{SkyObjectType::Planet, 4};
inline constexpr CalendarEventObject CalendarEventObject::Jupiter{SkyObjectType::Planet, 5};
inline constexpr CalendarEventObject CalendarEventObject::Saturn{SkyObjectType::Planet, 6};
inline constexpr CalendarEventObject CalendarEventObject::Uranus{SkyObjectType::Planet, 7};
inline constexpr CalendarEventObject CalendarEventObject::Neptune{SkyObjectType::Planet, 8};
inline constexpr CalendarEventObject CalendarEventObject::Pluto{SkyObjectType::Planet, 91};
inline constexpr CalendarEventObject CalendarEventObject::Iss{SkyObjectType::Satellite, 25544};

// What happens in the sky, from the server or computed for a place. Dates are Julian, UTC.
//
//   CalendarEvent event{.Type = CalendarEventType::FullMoon, .StartDate = jd, .EndDate = jd};
//
// The tags are the keys of its texts in the languages of the interface.
struct CalendarEvent {
    std::string Id;  // empty for a computed event
    CalendarEventType Type = CalendarEventType::Custom;
    double StartDate = 0;
    double EndDate = 0;  // that of the start for what lasts no time, 0 when nobody knows
    std::string TypeTag;
    std::string NameTag;
    std::string DescriptionTag;
    std::string WikiUrlTag;
    std::string HintTag;
    std::string FullnameTag;
    std::vector<CalendarEventObject> Objects;
    Json AssociatedInfo = Json::object();  // further values that others attach

    Json ToDictionary() const;
    static std::optional<CalendarEvent> FromDictionary(const Json& dictionary);

    // Those of a server are told apart by their ids; computed ones are the same when they differ by less than a second.
    friend bool operator==(const CalendarEvent& a, const CalendarEvent& b);
};

// Whether it belongs to a day and not to an hour.
bool IsAllDay(const CalendarEvent& event);
// Whether it is one of the International Space Station.
bool HasIss(const CalendarEvent& event);

}  // namespace Tovu::Sky::SkyCalculator
