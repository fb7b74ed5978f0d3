/*
 * Turns calendar events and the bodies in them into JSON and back, and holds the rules for
 * comparing and classifying them. Reading checks before it builds: id, type and start date decide
 * whether there is an event at all, while the other members fall back to a default or are dropped.
 * Writing and reading walk the same table of text keys, so a tag added there works in both
 * directions.
 */
#include "sky/catalog/records/CalendarEvent.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/foundation/basics/Json.h"
#include "sky/catalog/records/EnumNames.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using Type = CalendarEventType;

constexpr std::pair<const char*, std::string CalendarEvent::*> kTags[] = {
    {"typeTag", &CalendarEvent::TypeTag},
    {"nameTag", &CalendarEvent::NameTag},
    {"descriptionTag", &CalendarEvent::DescriptionTag},
    {"wikiUrlTag", &CalendarEvent::WikiUrlTag},
    {"hintTag", &CalendarEvent::HintTag},
    {"fullnameTag", &CalendarEvent::FullnameTag},
};

// ParseInt alone would also take 3.7 or the text "3" as 3. Only JSON integers pass here, and those
// beyond 32 bits still read as nothing.
std::optional<int> Integer(const Json& dictionary, const char* key) {
    const Json& value = JsonHelper::Member(dictionary, key);
    return value.is_number_integer() ? JsonHelper::ParseInt(value) : std::nullopt;
}

// EnumByValue knows names only for 0 to 63, so the computed types, 1024 to 1027, need a check of
// their own.
bool IsComputed(int type) {
    return type >= static_cast<int>(Type::Rise) && type <= static_cast<int>(Type::AboveHorizon);
}

bool IsSameMoment(double a, double b) {
    constexpr double second = 1 / 86400.0;
    return std::abs(a - b) < second;
}

}  // namespace

Json CalendarEventObject::ToDictionary() const {
    return {{"number", Number}, {"type", static_cast<int>(Type)}};
}

std::optional<CalendarEventObject> CalendarEventObject::FromDictionary(const Json& dictionary) {
    const std::optional<int> type = Integer(dictionary, "type");
    const std::optional<int> number = Integer(dictionary, "number");
    if (!type || !number || !EnumByValue<SkyObjectType>(*type)) return std::nullopt;
    return CalendarEventObject{static_cast<SkyObjectType>(*type), *number};
}

Json CalendarEvent::ToDictionary() const {
    Json dictionary = {{"type", static_cast<int>(Type)}, {"startDate", StartDate}, {"endDate", EndDate}};
    for (const auto& [key, tag] : kTags) {
        // An empty text becomes null, which FromDictionary reads as empty again.
        dictionary[key] = (this->*tag).empty() ? Json() : Json(this->*tag);
    }
    dictionary["associatedInfo"] = AssociatedInfo;
    if (!Id.empty()) dictionary["id"] = Id;
    Json& objects = dictionary["objects"] = Json::array();
    for (const CalendarEventObject& object : Objects) objects.push_back(object.ToDictionary());
    return dictionary;
}

std::optional<CalendarEvent> CalendarEvent::FromDictionary(const Json& dictionary) {
    using JsonHelper::Member;
    const Json& id = Member(dictionary, "id");
    const bool hasId = dictionary.is_object() && dictionary.contains("id");
    const std::optional<int> type = Integer(dictionary, "type");
    const std::optional<double> start = JsonHelper::GetDouble(dictionary, "startDate");
    // An event may lack an id, but an id that is no string, null included, rejects it.
    if ((hasId && !id.is_string()) || !type || !start) return std::nullopt;
    if (!EnumByValue<CalendarEventType>(*type) && !IsComputed(*type)) return std::nullopt;

    CalendarEvent event;
    if (hasId) event.Id = id.get<std::string>();
    event.Type = static_cast<CalendarEventType>(*type);
    event.StartDate = *start;
    event.EndDate = JsonHelper::GetDouble(dictionary, "endDate").value_or(0);
    for (const auto& [key, tag] : kTags) event.*tag = JsonHelper::ParseString(Member(dictionary, key)).value_or("");
    if (const Json& objects = Member(dictionary, "objects"); objects.is_array()) {
        for (const Json& object : objects) {
            // An unreadable object is skipped and the event kept.
            if (const auto parsed = CalendarEventObject::FromDictionary(object)) event.Objects.push_back(*parsed);
        }
    }
    if (const Json& info = Member(dictionary, "associatedInfo"); info.is_object()) event.AssociatedInfo = info;
    return event;
}

// An event with an id never equals one without. Between computed events the order of Objects
// counts, and equality does not carry over: of starts at 0, 0.6 and 1.2 seconds, neighbours match
// but the first and last do not.
bool operator==(const CalendarEvent& a, const CalendarEvent& b) {
    if (!a.Id.empty() || !b.Id.empty()) return a.Id == b.Id;
    return a.Type == b.Type && IsSameMoment(a.StartDate, b.StartDate) && IsSameMoment(a.EndDate, b.EndDate) &&
           a.Objects == b.Objects;
}

// Relies on the server's types being numbered below Rise: FullMoon, 27, passes, while Culmination,
// 1026, does not.
bool IsAllDay(const CalendarEvent& event) {
    return !IsEclipse(event.Type) && event.Type != Type::MoonCloseToPlanet && event.Type != Type::Occultation &&
           event.Type < Type::Rise;
}

// Only the first object counts, and front() needs the test for empty before it.
bool HasIss(const CalendarEvent& event) {
    return !event.Objects.empty() && event.Objects.front() == CalendarEventObject::Iss;
}

}  // namespace Tovu::Sky::SkyCalculator
