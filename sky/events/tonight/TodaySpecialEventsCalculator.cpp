/*
 * Chooses from a day's summary what is worth showing or announcing, and adds bodies that stand
 * high at night. SkyTodayEvents is the main path: it takes the day and the night of interest,
 * picks the calendar events that match, appends visible objects and filters the whole. Along this
 * path the time in which an event can be watched travels inside the event, under
 * VisibilityInfo::Key, and an event without it is dropped at the end. SkyTodayShortcutEvents thins
 * that result further, while LocalNotificationEvents reads the summary directly. PrintEvents
 * writes events with their texts to the log.
 */
#include "sky/events/tonight/TodaySpecialEventsCalculator.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <map>
#include <set>
#include <span>

#include "engine/base/Log.h"
#include "sky/events/tonight/Brightness.h"
#include "sky/events/tonight/DataFormatter.h"
#include "sky/events/tonight/EventFormatter.h"
#include "sky/events/tonight/EventTags.h"
#include "sky/events/tonight/EventVisibility.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using enum CalendarEventType;
using Object = CalendarEventObject;
using SkyObjectCalculator::Second;

// Those of the constellations that people recognise.
const std::set<int> kConstellations = {0,  1,  2,  4,  6,  7,  8,  9,  12, 17, 18, 19, 22, 23, 28, 30,
                                       31, 36, 37, 42, 45, 46, 59, 73, 75, 76, 79, 80, 81, 82, 86, 87};

// Higher ranks first; 0 for what is never chosen from the calendar.
int Priority(CalendarEventType type) {
    if (IsEclipse(type)) return 5;
    switch (type) {
        case MeteorShowerPeak:
        case Occultation:
        case Conjunction:
        case ClosestApproach:
        case FarthestApproach:
            return 4;
        case Opposition:
        case Elongation:
        case MoonCloseToPlanet:
            return 3;
        case FullMoon:
            return 2;
        case AboveHorizon:
            return 1;
        default:
            return 0;
    }
}

bool IsAnnounced(CalendarEventType type) {
    // Not the same choice as Priority: rises, sets, culminations and MoonAtPerigee are announced
    // without a rank there, while MeteorShowerPeak and the two approaches have a rank but aren't
    // announced.
    static const std::set<CalendarEventType> types = {Conjunction, MoonAtPerigee, Occultation,  Elongation,
                                                      Opposition,  FullMoon,      AboveHorizon, MoonCloseToPlanet,
                                                      Rise,        Set,           Culmination};
    return IsEclipse(type) || types.contains(type);
}

// Its own ones, which may begin in the last daylight.
bool HasHours(CalendarEventType type) {
    return IsEclipse(type) || type == Occultation;
}

void SetVisibility(CalendarEvent& event, VisibilityInfo info) {
    event.AssociatedInfo[VisibilityInfo::Key] = info.ToDictionary();
}

}  // namespace

bool TodaySpecialEventsCalculator::CheckVisibleToNakedEyeMainObjects(const CalendarEvent& event) {
    // For these four types each planet involved must be among NakedEyeObjects, or the event fails
    // as a whole. Bodies of other kinds, such as stars, aren't tested, and events of other types
    // pass.
    const bool isOfPlanets =
        event.Type == Conjunction || event.Type == Occultation || event.Type == Elongation || event.Type == Opposition;
    return !isOfPlanets || std::ranges::all_of(event.Objects, [](const Object& object) {
        return object.Type != SkyObjectType::Planet || std::ranges::count(NakedEyeObjects, object) > 0;
    });
}

std::vector<CalendarEvent> TodaySpecialEventsCalculator::SkyTodayEvents(const Direction& direction,
                                                                        std::optional<float> maxMagnitude,
                                                                        const Magnitude& magnitude) {
    const TodayPeriods::Interest interest = TodayPeriods::SkyTodayPeriodOfInterest(calculator_, today_.LocalNightJd);
    std::vector<CalendarEvent> events = ServerEvents(interest, direction);
    // The objects go behind the server's events, which matters to SkyTodayShortcutEvents, where
    // the first event to name an object wins. Without a night nothing is added.
    if (interest.night) AddHighObjects(*interest.night, direction, events);

    const double now = today_.NowOrLocalNightJd();
    std::set<Object> named;
    // The order of the tests matters: an object's place is taken only by an event that passed the
    // others. If a body was up early in the night and comes again later, the first period, already
    // over, doesn't use up its place.
    std::erase_if(events, [&](const CalendarEvent& event) {
        const auto visibility = VisibilityInfo::Of(event);
        if (!visibility || visibility->Period.High() <= now) return true;
        const bool isShower = event.Type == MeteorShower || event.Type == MeteorShowerPeak;
        // The negated comparison also drops an event whose magnitude is NaN. Showers pass whatever
        // the limit is.
        if (maxMagnitude && magnitude && !isShower && !(magnitude(event) <= *maxMagnitude)) return true;
        return event.Type == AboveHorizon && (event.Objects.empty() || !named.insert(event.Objects.front()).second);
    });
    return events;
}

std::vector<CalendarEvent> TodaySpecialEventsCalculator::ServerEvents(const TodayPeriods::Interest& interest,
                                                                      const Direction& direction) {
    std::vector<CalendarEvent> chosen;
    for (const CalendarEvent& event : today_.CalendarEvents) {
        const auto visibility = VisibilityInfo::Of(event);
        if (Priority(event.Type) == 0 || !visibility || !CheckVisibleToNakedEyeMainObjects(event)) continue;
        const bool isOfDay = event.Type == ClosestApproach || event.Type == FarthestApproach;
        // An approach is matched with the whole calendar day, a solar eclipse with the daylight
        // and the rest with the night. A day or night that doesn't come leaves its events out.
        const std::optional<DoubleRange> period = isOfDay                      ? DoubleRange{today_.LocalNightJd, 1}
                                                  : IsSolarEclipse(event.Type) ? interest.day
                                                                               : interest.night;
        if (!period) continue;
        const auto common = TodayPeriods::CalcIntersection(*period, visibility->Period);
        // An overlap shorter than Second is a mere touch and doesn't count, unless the event
        // itself is that short: a moment of length 0 inside the night has an overlap of 0 and
        // stays.
        if (!common || (common->length < Second && visibility->Period.length >= Second)) continue;
        const auto clamped = ClampByDirection(event, HasHours(event.Type) ? visibility->Period : *common, direction);
        if (!clamped) continue;
        chosen.push_back(event);
        SetVisibility(chosen.back(), {*clamped, visibility->Extra});
    }
    std::ranges::stable_sort(chosen, [](const CalendarEvent& a, const CalendarEvent& b) {
        const auto rank = [](const CalendarEvent& event) {
            // Of needs no check here, because each chosen event was given its visibility above.
            return std::pair(Priority(event.Type), VisibilityInfo::Of(event)->Period.low);
        };
        return rank(a) > rank(b);
    });
    return chosen;
}

// An object may have several events in one night. Each is clamped on its own, and one that doesn't
// come into the direction disappears.
std::vector<CalendarEvent> TodaySpecialEventsCalculator::VisibleEvents(const Object& object, const DoubleRange& night,
                                                                       const Direction& direction) {
    std::vector<CalendarEvent> events = calculator_.CalcVisibleElevationEvents(object, night.low, night.length);
    std::erase_if(events, [&](CalendarEvent& event) {
        const auto clamped =
            ClampByDirection(event, DoubleRange::CreateFromBounds(event.StartDate, event.EndDate), direction);
        if (clamped) SetVisibility(event, {*clamped});
        return !clamped;
    });
    return events;
}

void TodaySpecialEventsCalculator::AddHighObjects(const DoubleRange& night, const Direction& direction,
                                                  std::vector<CalendarEvent>& events) {
    constexpr std::size_t kMost = 6;
    // Leaves out the Sun, which therefore has to stay first in NakedEyeObjects.
    for (const Object& object : std::span(NakedEyeObjects).subspan(1))
        std::ranges::move(VisibleEvents(object, night, direction), std::back_inserter(events));
    AddAdditionalObjects(night, direction, events);
    // The brightest first, and no further than needed.
    const auto addBrightest = [&](SkyObjectType type, std::span<const int> ids) {
        // Each kind has a limit of its own, counted from the size at its start. With 8 events
        // present the constellations stop at 14; if they give only 4, the stars run from 12 to 18.
        const std::size_t end = events.size() + kMost;
        for (const int id : ids) {
            if (type == SkyObjectType::Constellation && !kConstellations.contains(id)) continue;
            for (CalendarEvent& event : VisibleEvents({type, id}, night, direction)) {
                events.push_back(std::move(event));
                if (events.size() == end) return;
            }
        }
    };
    addBrightest(SkyObjectType::Constellation, Brightness::ConstellationIds());
    addBrightest(SkyObjectType::Star, Brightness::StarsIds());
    addBrightest(SkyObjectType::DeepSpace, Brightness::DsoIds());
}

void TodaySpecialEventsCalculator::AddAdditionalObjects(const DoubleRange& night, const Direction& direction,
                                                        std::vector<CalendarEvent>& events) {
    if (AdditionalNakedEyeObjectsLimit == 0) return;
    const auto sun = calculator_.GetSkyObject(Object::Sun);
    // The map runs from the lowest magnitude, which is the brightest. It is a multimap because two
    // events may share a magnitude.
    std::multimap<float, CalendarEvent> byMagnitude;
    for (const Object& object : AdditionalNakedEyeObjects) {
        const auto body = calculator_.GetSkyObject(object);
        if (!body) continue;
        const auto satellite = std::dynamic_pointer_cast<Satellite>(body);
        for (CalendarEvent& event : VisibleEvents(object, night, direction)) {
            if (satellite && satellite->CheckIntervalInEarthShadow(event.StartDate, event.EndDate)) continue;
            // The magnitude is taken once, in the middle of the whole event and not of the part
            // clamped to the direction.
            const double middle = (event.StartDate + event.EndDate) / 2;
            byMagnitude.emplace(body->GetMagnitude(*sun, middle, calculator_.Navigator()), std::move(event));
        }
    }
    std::size_t left = AdditionalNakedEyeObjectsLimit;
    for (auto& [magnitude, event] : byMagnitude) {
        // The check comes before the push: with a limit of 2, left is 2, 1 and then 0, so the
        // third event ends the loop.
        if (left-- == 0) return;
        events.push_back(std::move(event));
    }
}

std::optional<DoubleRange> TodaySpecialEventsCalculator::ClampByDirection(const CalendarEvent& event,
                                                                          const DoubleRange& period,
                                                                          const Direction& direction) {
    // Only the first object is followed, so an event without objects gives nothing, even when no
    // direction is asked for.
    if (event.Objects.empty()) return std::nullopt;
    const Object& object = event.Objects.front();
    // These names are bound by position and must keep the order of the members of Direction.
    const auto [azimuth, altitude, azimuthTolerance, altitudeTolerance] = direction;
    if (azimuthTolerance <= 0 && altitudeTolerance <= 0) return period;
    // A tolerance of 0 or less switches its axis off, and the search then goes by the other one
    // alone.
    const std::vector<DoubleRange> ranges =
        altitudeTolerance <= 0 ? calculator_.JdByAzimuth(object, period.low, period.length, azimuth, azimuthTolerance)
        : azimuthTolerance <= 0
            ? calculator_.JdByAltitude(object, period.low, period.length, altitude, altitudeTolerance)
            : calculator_.JdByAzimuthAltitude(object, period.low, period.length, azimuth, azimuthTolerance, altitude,
                                              altitudeTolerance);
    // Several stretches may match and one is kept: of 0.02 and 0.05 days the second, of equal ones
    // the earlier in the list.
    const auto longest = std::ranges::max_element(ranges, {}, &DoubleRange::length);
    return longest == ranges.end() ? std::nullopt : std::optional(*longest);
}

std::vector<CalendarEvent> TodaySpecialEventsCalculator::SkyTodayShortcutEvents() {
    // A supermoon is a full Moon that is near: both may name the Moon.
    const auto isMoons = [](CalendarEventType type) { return type == FullMoon || type == MoonAtPerigee; };
    // Holds for each object the type of the event that named it first; as a rule a later event
    // with that object is dropped. If a conjunction with Venus came first, the event of Venus
    // standing above the horizon goes.
    std::map<Object, CalendarEventType> named;
    std::vector<CalendarEvent> events = SkyTodayEvents();
    std::erase_if(events, [&](const CalendarEvent& event) {
        return std::ranges::any_of(event.Objects, [&](const Object& object) {
            const auto [known, isNew] = named.try_emplace(object, event.Type);
            return !isNew && !(isMoons(event.Type) && isMoons(known->second));
        });
    });
    return events;
}

std::vector<CalendarEvent> TodaySpecialEventsCalculator::LocalNotificationEvents(bool includeCalendarEvents,
                                                                                 bool includeIssEvents) {
    std::vector<CalendarEvent> events;
    if (includeCalendarEvents) {
        std::ranges::copy_if(today_.CalendarEvents, std::back_inserter(events),
                             [](const CalendarEvent& event) { return IsAnnounced(event.Type); });
    }
    if (includeIssEvents) {
        // The passes that CalcToday keeps end two days after midnight, so a longer list is worked
        // out here.
        std::ranges::move(IssPasses(10), std::back_inserter(events));
    }
    return events;
}

std::vector<CalendarEvent> TodaySpecialEventsCalculator::IssPasses(double days) {
    return FilterIssEvents(calculator_.CalcCalendarEvents(Object::Iss, today_.NowOrLocalNightJd(), days), calculator_);
}

std::vector<CalendarEvent> TodaySpecialEventsCalculator::PlanetEvents() const {
    std::vector<CalendarEvent> found;
    for (const auto& [planet, events] : today_.PlanetEvents) {
        // Culminations are left out. The result is grouped by body, the Sun and the Moon among
        // them, and isn't sorted by time as a whole.
        std::ranges::copy_if(events, std::back_inserter(found),
                             [](const CalendarEvent& event) { return event.Type == Rise || event.Type == Set; });
    }
    return found;
}

std::vector<CalendarEvent> TodaySpecialEventsCalculator::FakeEvents() {
    // Julian days begin at noon, so the .5 of kDay is a midnight in UTC, and kStart, 0.15102 days
    // later, is about 03:37. The approaches begin and end at the same moment.
    constexpr double kDay = 2458843.5, kStart = 2458843.65102, kEnd = 2458843.75397;
    const Object moon = Object::Moon;
    const auto event = [](const char* id, CalendarEventType type, double start, double end,
                          std::vector<Object> objects) {
        return CalendarEvent{.Id = id, .Type = type, .StartDate = start, .EndDate = end, .Objects = std::move(objects)};
    };
    return {event("Occultation_1", Occultation, 2457987.20111, 2457987.33448, {moon, Object::Venus}),
            event("Occultation_2", Occultation, kStart, kEnd, {moon, {SkyObjectType::Star, 32262}}),
            event("Occultation_3", Occultation, kStart, kEnd, {moon, {SkyObjectType::Star, 2}}),
            event("ClosestApproach_1", ClosestApproach, kDay, kDay, {{SkyObjectType::Comet, 1000027}}),
            event("ClosestApproach_2", ClosestApproach, kDay, kDay, {{SkyObjectType::Asteroid, 2000089}}),
            event("ClosestApproach_3", ClosestApproach, kDay, kDay, {{SkyObjectType::Asteroid, 2000001}}),
            event("MoonCloseToPlanet_1", MoonCloseToPlanet, kStart, kStart, {moon, Object::Mars}),
            event("MoonCloseToPlanet_2", MoonCloseToPlanet, kStart, kStart, {moon, Object::Jupiter})};
}

void TodaySpecialEventsCalculator::PrintEvents(const std::vector<CalendarEvent>& serverEvents,
                                               ISkyObjectsInfoProvider& names) {
    PrintEvents(serverEvents, "Server Events", names);
    PrintEvents(IssEvents(), "ISS Events", names);
    PrintEvents(PlanetEvents(), "Planet Events", names);
    PrintEvents(FakeEvents(), "Fake Events", names);
}

// Takes the list by value, because each event gets its visibility written into it before the texts
// are made.
void TodaySpecialEventsCalculator::PrintEvents(std::vector<CalendarEvent> events, const std::string& tag,
                                               ISkyObjectsInfoProvider& names) {
    using namespace AstroDateFormatter;
    const DataFormatter texts(names);
    const EventFormatter sentences(names);
    const auto night = TodayPeriods::SkyTodayPeriodOfInterest(calculator_, today_.LocalNightJd).night;
    const auto sunsetBefore = [&](double jd) { return calculator_.CalcRiseSetTime(Object::Sun, jd - 1).set; };
    const auto time = [](double jd, const AstronomyTimeZoneInfo& zone) {
        return Format(AstroDate(jd, zone), Style::Medium, Style::Medium);
    };
    Engine::Log::Info("PrintEvents BEGIN: " + tag);
    for (CalendarEvent& event : events) {
        const auto visibility = EventVisibility(calculator_).Calc(event);
        if (visibility) SetVisibility(event, *visibility);
        std::string kind = TagsOf(event.Type).name;
        const char* separator = ": ";
        for (const Object& object : event.Objects) {
            kind += fmt::format("{}{}-{}", separator, static_cast<int>(object.Type), object.Number);
            separator = " ";
        }
        // A sentence is made only for a type with a rank, and for an eclipse only when the moment
        // of the greatest covering is known. The others are marked instead.
        const bool isTold =
            Priority(event.Type) > 0 && (!IsEclipse(event.Type) || (visibility && visibility->CulminationJd()));
        // The beginning is written in the local zone and the alert in a default one, so the two
        // times may not be directly comparable.
        Engine::Log::Info(fmt::format(
            "startDate: {} Name: {} Id: {} \nFormattedName: {}\nSkyTodayMessage: {}\nAlertBody: {}\nAlertFireDate: {}",
            time(event.StartDate, AstronomyTimeZoneInfo::Local()), kind, event.Id.empty() ? "[Local]" : event.Id,
            texts.FormatEventName(event), isTold ? sentences.Format(event, night) : "[Not intended]",
            texts.FormatEventAlertBody(event, calculator_.Location()),
            time(texts.EventFireJd(event, sunsetBefore), AstronomyTimeZoneInfo())));
    }
    Engine::Log::Info("PrintEvents END: " + tag);
}

}  // namespace Tovu::Sky::SkyCalculator
