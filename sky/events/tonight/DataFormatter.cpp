/*
 * Turns sky events into text for lists and notifications, and decides when a notification should
 * fire. Texts are looked up by keys built from the event's type or tags, and their placeholders
 * are then filled with object titles; objects without a title are passed over or lead to a general
 * text. Fire times start from the event's visibility period if one is attached, otherwise from its
 * own start. Day boundaries are those of UTC, and the settings for times of day and delays are in
 * seconds, while event dates are in days.
 */
#include "sky/events/tonight/DataFormatter.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Global.h"
#include "sky/events/tonight/EventTags.h"
#include "sky/events/tonight/EventVisibility.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using enum CalendarEventType;
using Objects = std::vector<CalendarEventObject>;

constexpr double kSecondsToDays = 1 / 86400.0;

std::string Localize(const std::string& key) {
    return Localization::Localize(key, "event");
}

// The one object that an event is about.
Objects MainObject(const CalendarEvent& event) {
    // For these two types the Moon is always a partner, so the other body is wanted. For any other
    // type the first object is taken, even if it is the Moon; without a match the list is empty.
    const bool isWithMoon = event.Type == MoonCloseToPlanet || event.Type == Occultation;
    const auto found = std::ranges::find_if(
        event.Objects, [&](const auto& object) { return !isWithMoon || object != CalendarEventObject::Moon; });
    return found == event.Objects.end() ? Objects() : Objects{*found};
}

// Those that stand in its name.
Objects NamedObjects(const CalendarEvent& event) {
    switch (event.Type) {
        case ClosestApproach:
        case FarthestApproach:
        case Conjunction:
        case Elongation:
        case Opposition:
            return event.Objects;
        case Occultation: {
            Objects hidden = event.Objects;
            std::erase(hidden, CalendarEventObject::Moon);
            return hidden;
        }
        case MoonCloseToPlanet:
        case Perihelion:
        case MeteorShower:
        case MeteorShowerPeak:
            return MainObject(event);
        default:
            return {};
    }
}

// 0:00 of its day in UTC.
double DayOf(double jd) {
    return TimeUtils::StartOfDay(jd, AstronomyTimeZoneInfo());
}

std::string TypeName(const std::string& key, bool useDefault) {
    return Localization::Localize(key, "eventTypes", useDefault ? Localization::DefaultLanguage : "");
}

}  // namespace

std::string DataFormatter::FormatEventName(const CalendarEvent& event) const {
    std::string name = Localize(TagsOf(event.Type).name);
    // The colon is used before the first title and a comma before each later one. An object
    // without a title is skipped before the separator changes, so it leaves no stray punctuation.
    std::string separator = Localization::RegionCultureInfo().colon;
    for (const CalendarEventObject& object : NamedObjects(event)) {
        const std::string title = FormatEventObjectTitle(object);
        if (title.empty()) continue;
        name += separator + title;
        separator = ", ";
    }
    return name;
}

std::string DataFormatter::FormatEventFullName(const CalendarEvent& event) const {
    std::string name =
        Localization::Localize(event.FullnameTag.empty() ? event.NameTag : event.FullnameTag, "eventNames");
    int number = 0;
    for (const CalendarEventObject& object : event.Objects) {
        const std::string title = FormatEventObjectTitle(object);
        // The number goes up only for objects that have a title. If the first of two has none, the
        // second fills %{RT_object1}.
        if (!title.empty()) name = Replace(name, fmt::format("%{{RT_object{}}}", ++number), title);
    }
    return name;
}

std::string DataFormatter::FormatEventTypeName(const CalendarEvent& event, bool useDefault) {
    return TypeName(event.TypeTag, useDefault);
}

std::string DataFormatter::FormatEventTypeNamePlural(const CalendarEvent& event, bool useDefault) {
    return TypeName(event.TypeTag + "_PLURAL", useDefault);
}

std::string DataFormatter::FormatEventAlertBody(const CalendarEvent& event,
                                                const std::optional<LocationService::Location>& location) const {
    std::string postfix = TagsOf(event.Type).alert;
    if (postfix.empty()) {  // now this, now that
        // The parity of the current millisecond picks one of two texts, so repeated calls for the
        // same event may differ.
        const auto now = Engine::Global<Engine::Clock>().Utc().time_since_epoch();
        postfix = now / std::chrono::milliseconds(1) % 2 == 0 ? "Default0" : "Default1";
    }
    if (event.Type == Conjunction && event.Objects.size() > 2) postfix += "3";
    if (event.Type == Solstice) {
        // Whether the day is the longest or the shortest depends on the hemisphere, so without a
        // place there is no text at all.
        if (!location) return {};
        const bool isJune = Astronomy::AstroDate(event.StartDate, AstronomyTimeZoneInfo()).month == 6;
        // June in the north gives true != false, so "Long"; June in the south gives true != true,
        // so "Short". December turns both around.
        postfix += isJune != (location->Latitude < 0) ? "Long" : "Short";
    }
    return FormatEventAlertBody(event, postfix);
}

std::string DataFormatter::FormatEventAlertBody(const CalendarEvent& event, const std::string& postfix) const {
    std::string text = Localize("event_push_alert_" + postfix);
    const auto replace = [&](const std::string& placeholder, const CalendarEventObject& object) {
        const std::string title = FormatEventObjectTitle(object);
        if (!title.empty()) text = Replace(text, placeholder, title);
    };
    for (const CalendarEventObject& object : MainObject(event)) replace("%object%", object);
    // Here the number is the position in the list, whether or not earlier objects have titles, so
    // a nameless one leaves its placeholder standing for the check below.
    for (std::size_t i = 0; i < event.Objects.size(); ++i) replace(fmt::format("%object{}%", i + 1), event.Objects[i]);
    // Somebody has no name.
    if (text.find("%object") != text.npos) text = Localize("event_push_alert_Default0");
    // This has to follow the fallback, because the general text may need the event's name too.
    text = Replace(text, "%event%", FormatEventName(event));
    return Replace(text, "%%TIME_OFFSET%%", FormatEventDelay());
}

std::string DataFormatter::FormatEventDelay() const {
    constexpr std::pair<double, const char*> kCodes[] = {{7200, "2h"}, {3600, "1h"}, {1800, "30m"}, {900, "15m"},
                                                         {300, "5m"},  {60, "1m"},   {30, "30s"}};
    // The delay is a floating-point number of seconds, so it is matched with a small tolerance.
    // 3600 gives the key ending in 1h; a value outside the table, such as 1200, gives 0s.
    const auto* found =
        std::ranges::find_if(kCodes, [&](const auto& code) { return std::abs(code.first - ShortTimeDelay) < 1e-5; });
    return Localize(std::string("TIME_OFFSET_") + (found == std::end(kCodes) ? "0s" : found->second));
}

double DataFormatter::EventFireJd(const CalendarEvent& event,
                                  const std::function<double(double)>& calcNearestSunSetBeforeJd) const {
    const auto visibility = VisibilityInfo::Of(event);
    const double start = visibility ? visibility->Period.low : event.StartDate;
    switch (event.Type) {
        case Equinox:
        case Solstice:
            return DayOf(event.StartDate) + MorningFireTime * kSecondsToDays;
        case Rise:
        case Set:
        case Culmination:
        case AboveHorizon:
            return start - ShortTimeDelay * kSecondsToDays;
        default:
            break;
    }
    if (IsEclipse(event.Type)) return start - ShortTimeDelay * kSecondsToDays;
    const double sunset = calcNearestSunSetBeforeJd(start);
    // The evening hour belongs to the day of the sunset, not of the event: for something at 02:00
    // that is the evening before. A result of zero or less from the callback means no sunset, and
    // then the event's own day is used.
    double evening = DayOf(sunset > 0 ? sunset : start) + EveningFireTime * kSecondsToDays;
    // The notification never comes after sunset, even if the evening hour is set later.
    if (sunset > 0) evening = std::min(evening, sunset);
    // Without a sunset, an event at 02:00 and an evening hour of 18:00 give a time 16 hours too
    // late, so the day before is taken.
    return evening > start ? evening - 1 : evening;
}

std::vector<LocalNotification> DataFormatter::FilterByTime(std::vector<LocalNotification> notifications,
                                                           double startTimeInSeconds, double finishTimeInSeconds) {
    std::erase_if(notifications, [&](const LocalNotification& notification) {
        // Subtracting the start of the UTC day leaves the time of day in seconds. Both limits are
        // inclusive, and the range cannot cross midnight: a start greater than the finish removes
        // everything.
        const std::chrono::duration<double> time =
            notification.fireDate - std::chrono::floor<std::chrono::days>(notification.fireDate);
        return time.count() < startTimeInSeconds || time.count() > finishTimeInSeconds;
    });
    return notifications;
}

}  // namespace Tovu::Sky::SkyCalculator
