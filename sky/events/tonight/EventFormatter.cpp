/*
 * Puts an event into a sentence in two steps: FormatVariant picks the key of a localized text, and
 * Format fills in the names, times and hours which that text asks for. The text decides what is
 * needed: a value that it does not mention may be missing, but one that it mentions and the event
 * lacks makes the whole result empty, with a line in the log. Dates are Julian, so differences are
 * in days. Eclipses and occultations take their times from the visibility stored with the event,
 * which has to be there before.
 */
#include "sky/events/tonight/EventFormatter.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Log.h"
#include "sky/events/tonight/EventTags.h"
#include "sky/events/tonight/EventVisibility.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using enum CalendarEventType;

constexpr double kHour = 1 / 24.0;

// How long something is up after the night begins and before it ends. It may have risen earlier, or set later.
struct Up {
    double after;
    double before;

    // For a night from 0.25 to 0.75 and a planet up from 0.1 to 0.35, after is 0.1 and before is
    // 0.65: it is an evening object, up for 2.4 hours of the dark. Either number is below zero
    // when the event misses the night altogether.
    Up(const CalendarEvent& event, const DoubleRange& night)
        : after(std::min(1.0, event.EndDate - night.low)), before(std::min(1.0, night.High() - event.StartDate)) {}
    double Shorter() const { return std::min(after, before); }
};

// Empty where neither a sunset nor a sunrise is there to count from.
std::string AboveHorizonVariant(const CalendarEvent& event, const DoubleRange& night) {
    const double length = std::min(1.0, night.length);
    const double overlap =
        std::clamp(std::min(event.EndDate, night.High()) - std::max(event.StartDate, night.low), 0.0, 1.0);
    // Up all night, but for less than an hour, or less than half of a night shorter than two
    // hours. In a night of 0.5 days, an overlap of 0.47 leaves out 0.03, which is under 1/24.
    if (length - overlap < std::min(kHour, length / 2)) return "07";
    // Has to follow the test above, so that what stays up through such a long night still gets its
    // variant.
    if (night.length > 1) return {};
    const Up up(event, night);
    const double time = up.Shorter();
    // The first match wins, so the order matters in short nights, where half the night may itself
    // be under two hours. In a night of 0.5 days, 0.22 is within an hour of the half and gives row
    // 3, while 0.1 gives row 4.
    const int row = time < kHour / 2                      ? 0
                    : time < kHour                        ? 1
                    : time < 2 * kHour                    ? 2
                    : std::abs(time - length / 2) < kHour ? 3
                                                          : 4;
    constexpr const char* kEvening[] = {"01", "04", "02", "05", "03"};
    constexpr const char* kMorning[] = {"08", "11", "09", "06", "10"};
    // When both are equal, the morning is taken.
    return (up.after < up.before ? kEvening : kMorning)[row];
}

// Shadows come to each place at another time.
std::optional<double> StartOf(const CalendarEvent& event) {
    if (!IsEclipse(event.Type) && event.Type != Occultation) return event.StartDate;
    const auto visibility = VisibilityInfo::Of(event);
    // Without a visibility there is no start, and Format gives up if the text asks for one.
    return visibility ? std::optional(visibility->Period.low) : std::nullopt;
}

// When one should look.
std::optional<double> MomentOf(const CalendarEvent& event) {
    if (IsEclipse(event.Type)) {
        const auto visibility = VisibilityInfo::Of(event);
        return visibility ? visibility->CulminationJd() : std::nullopt;
    }
    if (event.Type == Conjunction) return event.StartDate;
    // The middle of the pass.
    if (event.Type == AboveHorizon && HasIss(event)) return (event.StartDate + event.EndDate) / 2;
    return std::nullopt;
}

// Whole hours in the night.
std::string Hours(const CalendarEvent& event, const std::optional<DoubleRange>& night) {
    if (event.Type != AboveHorizon || !night) return {};
    // Cuts off the fraction: 0.1 days are 2.4 hours and give "2". Less than an hour gives "0",
    // which still counts as a value for the text.
    return std::to_string(static_cast<int>(Up(event, *night).Shorter() / kHour));
}

// The kind of a small body that comes near.
std::string Type(const CalendarEvent& event) {
    if ((event.Type != ClosestApproach && event.Type != FarthestApproach) || event.Objects.empty()) return {};
    switch (event.Objects.front().Type) {
        case SkyObjectType::Comet:
            return Localization::Localize("OBJECT_COMET", "astroterms");
        case SkyObjectType::Asteroid:
            return Localization::Localize("OBJECT_ASTEROID", "astroterms");
        default:
            return {};
    }
}

}  // namespace

std::string EventFormatter::FormatVariant(const CalendarEvent& event, const std::optional<DoubleRange>& night) {
    const std::string key = std::string("eventShortDesc_") + TagsOf(event.Type).description;
    switch (event.Type) {
        case AboveHorizon: {
            // A pass of the station needs no night, unlike the rest of this case.
            if (HasIss(event)) return "eventShortDesc_ISSAboveHorizon_01";
            const std::string variant = night ? AboveHorizonVariant(event, *night) : "";
            return variant.empty() ? "" : key + "_" + variant;
        }
        case MoonCloseToPlanet:
            return event.Objects.size() > 2 ? key + "_3obj" : key;
        default:
            // A type without a description leaves the bare prefix with its underscore at the end,
            // and that means there is no sentence for it.
            return key.ends_with('_') ? "" : key;
    }
}

std::string EventFormatter::Format(const CalendarEvent& event, const std::optional<DoubleRange>& night) const {
    const auto fail = [](const char* what) {
        Engine::Log::Error(std::string("EventFormatter: can't ") + what);
        return std::string();
    };
    const std::string key = FormatVariant(event, night);
    if (key.empty()) return fail("receive variant");
    std::string text = Localization::Localize(key, "eventDescriptions");
    // Whether the event has what the sentence asks for.
    const auto replace = [&](const std::string& placeholder, const std::string& value) {
        // What the text does not mention cannot fail, even when its value is empty.
        if (text.find(placeholder) == text.npos) return true;
        text = Replace(text, placeholder, value);
        return !value.empty();
    };
    for (std::size_t i = 0; i < event.Objects.size(); ++i) {
        // Doubled braces stand for single ones, so the first object replaces "%{RT_object1}".
        if (!replace(fmt::format("%{{RT_object{}}}", i + 1), Name(event.Objects[i]))) return fail("replace objects");
    }
    // One that is still left asks for more objects than the event has.
    if (text.find("%{RT_object") != text.npos) return fail("replace objects");
    if (!replace("%{RT_type}", Type(event))) return fail("replace type");
    const auto time = [&](const std::optional<double>& jd) {
        using namespace AstroDateFormatter;
        return jd ? FormatTime(AstroDate(*jd, zone_), Style::Short) : "";
    };
    if (!replace("%{RT_start_time}", time(StartOf(event)))) return fail("replace start time");
    if (!replace("%{RT_time}", time(MomentOf(event)))) return fail("replace time");
    if (!replace("%{RT_hours}", Hours(event, night))) return fail("replace hours");
    return text;
}

std::vector<std::string> EventFormatter::ObjectNames(const CalendarEvent& event) const {
    // The range of objects to name, its end excluded; unless a case changes it, only the first
    // object.
    std::size_t first = 0, end = 1;
    switch (event.Type) {
        case ClosestApproach:
        case FarthestApproach:
        case Elongation:
        case Opposition:
        case MeteorShowerPeak:
            break;
        case MoonCloseToPlanet:
        case Occultation:
            first = 1;
            end = 2;
            break;
        case Conjunction:
        case AboveHorizon:
            end = event.Objects.size();
            break;
        default:
            return {};
    }
    std::vector<std::string> names;
    for (std::size_t i = first; i < std::min(end, event.Objects.size()); ++i) {
        // An object without a title is left out, so the list can be shorter than the range, or
        // empty.
        if (std::string name = Name(event.Objects[i]); !name.empty()) names.push_back(std::move(name));
    }
    return names;
}

}  // namespace Tovu::Sky::SkyCalculator
