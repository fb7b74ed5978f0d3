/*
 * Tells when an event can be watched from the calculator's place, or that it can't. RuleOf turns
 * the type into a rule, and Calc applies it with the Sun's rises and sets and the elevation of the
 * event's first object. Get asks the cache before it calculates, but does not store what it
 * calculates; UpdateCacheForServerEvents does that, and also reads the cache from its file and
 * writes it back. The cache holds for one location. Dates are Julian, so lengths are in days.
 */
#include "sky/events/tonight/EventVisibility.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/time/AstroDate.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/basics/Json.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "sky/catalog/records/JsonHelper.h"
#include "sky/events/calendar/CalendarDataProvider.h"
#include "sky/events/calendar/LocationHelper.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using enum CalendarEventType;

constexpr const char* kStart = "StartJd";
constexpr const char* kFinish = "FinishJd";

// How the time of an event turns into the time to watch it.
enum class Rule {
    None,
    OwnSpan,
    LocalDay,
    NearestNight,
    NextLocalNight,  // the one after the event's day
    ShortByNight,    // while it lasts, when that is at night; an occultation, while it lasts here
    NearestDay,
    LunarEclipse,
    SolarEclipse,
    Shower,
};

// Eclipses are sorted out first, by the helpers that know their kinds. A type that is not listed
// gets None, and Calc then finds nothing to watch.
Rule RuleOf(CalendarEventType type) {
    if (IsLunarEclipse(type)) return Rule::LunarEclipse;
    if (IsSolarEclipse(type)) return Rule::SolarEclipse;
    switch (type) {
        case Rise:
        case Set:
        case Culmination:
        case AboveHorizon:
            return Rule::OwnSpan;
        case ClosestApproach:
        case FarthestApproach:
            return Rule::LocalDay;
        case Conjunction:
        case SolarConjunction:
        case SuperiorSolarConjunction:
        case InferiorSolarConjunction:
        case GreatestBrightness:
        case Dichotomy:
        case MoonAtApogee:
        case MoonAtPerigee:
        case Supermoon:
        case Micromoon:
        case NewMoon:
        case FullMoon:
        case FirstQuarterMoon:
        case LastQuarterMoon:
        case DSOWellPlaced:
            return Rule::NearestNight;
        case Elongation:
        case Opposition:
        case Perihelion:
        case Aphelion:
        case MeteorShowerPeak:
            return Rule::NextLocalNight;
        case CloseApproach:
        case MoonCloseToPlanet:
        case Occultation:
            return Rule::ShortByNight;
        case Equinox:
        case Solstice:
            return Rule::NearestDay;
        case MeteorShower:
            return Rule::Shower;
        default:
            return Rule::None;
    }
}

std::string CachePath() {
    return Engine::Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(),
                               "TodayEventCollection_Visibility_v3.json");
}

// With its dates, since the server can put them right.
std::string KeyOf(const CalendarEvent& event) {
    // An event whose dates have changed gets another key, so its old entry is no longer found and
    // it is calculated anew.
    return fmt::format("{} {} {}", event.Id, event.StartDate, event.EndDate);
}

std::optional<VisibilityInfo> FromEvent(const std::optional<CalendarEvent>& seen) {
    if (!seen) return std::nullopt;
    // What the calculator adds to the event goes along as Extra, where CulminationJd looks for its
    // moment.
    return VisibilityInfo{DoubleRange::CreateFromBounds(seen->StartDate, seen->EndDate), seen->AssociatedInfo};
}

}  // namespace

Json VisibilityInfo::ToDictionary() const {
    Json dictionary = Extra;
    // Written over the copy of Extra, so the period wins if Extra has the same keys.
    dictionary[kStart] = Period.low;
    dictionary[kFinish] = Period.High();
    return dictionary;
}

std::optional<VisibilityInfo> VisibilityInfo::Parse(const Json& dictionary) {
    const auto start = JsonHelper::GetDouble(dictionary, kStart), finish = JsonHelper::GetDouble(dictionary, kFinish);
    if (!start || !finish) return std::nullopt;
    VisibilityInfo info{DoubleRange::CreateFromBounds(*start, *finish), dictionary};
    // Extra keeps only what is not the period, so that ToDictionary and Parse undo each other.
    info.Extra.erase(kStart);
    info.Extra.erase(kFinish);
    return info;
}

std::optional<double> VisibilityInfo::CulminationJd() const {
    return JsonHelper::GetDouble(Extra, Calculator::CulminationJdKey);
}

std::optional<VisibilityInfo> VisibilityInfo::Of(const CalendarEvent& event) {
    return Parse(JsonHelper::Member(event.AssociatedInfo, Key));
}

std::optional<VisibilityInfo> EventVisibility::Get(const CalendarEvent& event) {
    if (const auto known = GetCached(event)) return known;
    return Calc(event);
}

std::optional<VisibilityInfo> EventVisibility::GetCached(const CalendarEvent& event) const {
    // Comes before the cache, since these events need neither an id nor a calculation. Calc relies
    // on it for the same rule.
    if (RuleOf(event.Type) == Rule::OwnSpan)
        return VisibilityInfo{DoubleRange::CreateFromBounds(event.StartDate, event.EndDate)};
    if (event.Id.empty() || !cache_) return std::nullopt;
    const auto known = cache_->infos.find(KeyOf(event));
    // A period that does not end after 0 stands for an event with nothing to see, and is reported
    // like an unknown one.
    if (known == cache_->infos.end() || known->second.Period.High() <= 0) return std::nullopt;
    return known->second;
}

std::optional<VisibilityInfo> EventVisibility::Calc(const CalendarEvent& sent) {
    const Rule rule = RuleOf(sent.Type);
    const bool needsEnd = rule != Rule::OwnSpan && rule != Rule::LocalDay;
    // The two rules left out don't need the order of the dates: one passes them on, the other
    // looks at the start alone.
    if (needsEnd && sent.StartDate > sent.EndDate) return std::nullopt;
    // Whoever sends a wrong end must not make us search for years.
    const double longest = IsEclipse(sent.Type) ? 1 : Calendar::CalendarDataProvider::LongestEvent;
    CalendarEvent event = sent;
    // An eclipse sent as 100 to 900 becomes 100 to 101. Only the copy is cut.
    event.EndDate = std::min(event.EndDate, event.StartDate + longest);
    const double start = event.StartDate;
    const auto localDay = [&] { return TimeUtils::StartOfDay(start, calculator_.TimeZoneInfo()); };
    switch (rule) {
        case Rule::OwnSpan:
            return GetCached(event);
        case Rule::LocalDay:
            // The whole day from local midnight, whether or not the object is up.
            return VisibilityInfo{{localDay(), 1}};
        case Rule::NearestNight:
            return During(event, CalcNearestNight(start));
        case Rule::NextLocalNight:
            // The midnight that ends the event's day. For an event at 15:00 on the 5th, this is
            // the night from the 5th to the 6th, even if the night before was nearer.
            return During(event, CalcNearestNight(localDay() + 1));
        case Rule::NearestDay:
            return During(event, CalcNearestDay(start));
        case Rule::ShortByNight: {
            // The dates must be narrowed to this place before the middle is taken, as the tests
            // below look at that moment alone.
            if (event.Type == Occultation) {
                const auto here = calculator_.CalcOccultation(event);
                if (!here) return std::nullopt;
                event.StartDate = here->low;
                event.EndDate = here->High();
            }
            const double middle = (event.StartDate + event.EndDate) / 2;
            // Only the middle is tested, but the whole span is given back: an event that begins at
            // dusk counts if it is dark and the object is high enough halfway through.
            if (event.Objects.empty() || !IsNight(middle) || !IsHighEnough(event.Objects.front(), middle))
                return std::nullopt;
            return VisibilityInfo{DoubleRange::CreateFromBounds(event.StartDate, event.EndDate)};
        }
        case Rule::LunarEclipse:
            return FromEvent(calculator_.CalcLunarEclipseVisibility(event));
        case Rule::SolarEclipse:
            return FromEvent(calculator_.CalcSolarEclipseVisibility(event));
        case Rule::Shower:
            return WholeShower(event);
        default:
            return std::nullopt;
    }
}

bool EventVisibility::IsNight(double jd) {
    // An unknown elevation counts as 0, and so as no night.
    return calculator_.CalcElevation(CalendarEventObject::Sun, jd).value_or(0) < 0;
}

bool EventVisibility::IsHighEnough(const CalendarEventObject& object, double jd) {
    constexpr double kLowest = 10;
    return calculator_.CalcElevation(object, jd).value_or(0) >= kLowest;
}

bool EventVisibility::IsHighEnough(const CalendarEventObject& object, const DoubleRange& period) {
    // From the cheapest test to the dearest: the search for the highest point runs only if both
    // ends are too low. An object at 5 at each end and at 40 between them passes. A period without
    // length is tested once.
    return IsHighEnough(object, period.low) ||
           (period.length != 0 &&
            (IsHighEnough(object, period.High()) ||
             IsHighEnough(object, calculator_.CalcMaxElevationJd(object, period.low, period.length))));
}

std::optional<VisibilityInfo> EventVisibility::During(const CalendarEvent& event,
                                                      const std::optional<DoubleRange>& period) {
    // The object has to be high enough at some moment; the result is still the whole period, not
    // just the part when it is up.
    if (!period || event.Objects.empty() || !IsHighEnough(event.Objects.front(), *period)) return std::nullopt;
    return VisibilityInfo{*period};
}

// What one kind of the Sun's events begins and the other one ends.
std::optional<DoubleRange> EventVisibility::NearestBetween(double jd, CalendarEventType begins, bool isWanted) {
    // Two days around the moment, so that normally there is an event on each side of it. The code
    // below takes neighbours in the list as neighbours in time.
    const auto events = calculator_.CalcCalendarEvents(CalendarEventObject::Sun, jd - 1, 2, 0, {Rise, Set});
    // The Sun neither rises nor sets. If it is on the wanted side of the horizon, half a day
    // around the moment is taken: 99.75 to 100.25 for 100. This is the only use of isWanted.
    if (events.empty()) return isWanted ? std::optional(DoubleRange{jd - 0.25, 0.5}) : std::nullopt;
    const auto nearest = std::ranges::min_element(
        events, {}, [&](const CalendarEvent& event) { return std::abs(event.StartDate - jd); });
    const double at = nearest->StartDate;
    // Looking for a night at 100, with a sunset at 99.75 and a sunrise at 100.2: the sunrise is
    // nearer and ends the night, so the event before it gives the start, and the result is 99.75
    // to 100.2. At 100.5, with the next sunset at 100.75, that one is nearest and begins the
    // night.
    if (nearest->Type == begins) {
        const auto next = nearest + 1;
        return DoubleRange::CreateFromBounds(at, next == events.end() ? at + 0.5 : next->StartDate);
    }
    // Where the list has no neighbour, half a day stands in for the unknown end.
    return DoubleRange::CreateFromBounds(nearest == events.begin() ? at - 0.5 : (nearest - 1)->StartDate, at);
}

std::optional<DoubleRange> EventVisibility::CalcNearestNight(double jd) {
    return NearestBetween(jd, Set, IsNight(jd));
}

std::optional<DoubleRange> EventVisibility::CalcNearestDay(double jd) {
    // Not the opposite of IsNight: at exactly 0, or when unknown, it is neither day nor night.
    return NearestBetween(jd, Rise, calculator_.CalcElevation(CalendarEventObject::Sun, jd).value_or(0) > 0);
}

std::vector<DoubleRange> EventVisibility::Nights(const DoubleRange& period) {
    std::vector<DoubleRange> nights;
    // 0 means that no night is open. For a period from 10 to 12 that begins in the dark, with
    // sunrises at 10.25 and 11.25 and sunsets at 10.75 and 11.75, the nights are 10 to 10.25,
    // 10.75 to 11.25 and 11.75 to 12.
    double start = IsNight(period.low) ? period.low : 0;
    for (const CalendarEvent& event :
         calculator_.CalcCalendarEvents(CalendarEventObject::Sun, period.low, period.length, 0, {Rise, Set})) {
        if (event.Type == Set) {
            start = event.StartDate;
        } else if (start != 0) {
            nights.push_back(DoubleRange::CreateFromBounds(start, event.StartDate));
            start = 0;
        }
    }
    // A night that goes on past the period is cut at its end.
    if (start != 0) nights.push_back(DoubleRange::CreateFromBounds(start, period.High()));
    return nights;
}

std::optional<VisibilityInfo> EventVisibility::WholeShower(const CalendarEvent& event) {
    if (event.Objects.empty()) return std::nullopt;
    const auto nights = Nights(DoubleRange::CreateFromBounds(event.StartDate, event.EndDate));
    const auto isSeen = [&](const DoubleRange& night) { return IsHighEnough(event.Objects.front(), night); };
    const auto first = std::ranges::find_if(nights, isSeen);
    if (first == nights.end()) return std::nullopt;
    // There is one, since the search from the front has found a night; at worst it is the same
    // one.
    const auto last = std::find_if(nights.rbegin(), nights.rend(), isSeen);
    // From the start of the first good night to the end of the last, with whatever days and poor
    // nights lie between.
    return VisibilityInfo{DoubleRange::CreateFromBounds(first->low, last->High())};
}

std::optional<VisibilityInfo> EventVisibility::CalcMeteorShowerFirstNightVisibilityInfo(const CalendarEvent& event) {
    if (event.Type != MeteorShower || event.StartDate > event.EndDate || event.Objects.empty()) return std::nullopt;
    const CalendarEventObject& shower = event.Objects.front();
    auto period = DoubleRange::CreateFromBounds(event.StartDate, event.EndDate);
    // A shower given with a day or less is widened to its yearly period around that date; if that
    // is unknown, the short one stays.
    if (period.length <= 1) period = NearestPeriodForMeteorShower(shower, period.low).value_or(period);
    for (const DoubleRange& night : Nights(period)) {
        if (IsHighEnough(shower, night)) return VisibilityInfo{night};
    }
    return std::nullopt;
}

std::optional<DoubleRange> EventVisibility::NearestPeriodForMeteorShower(const CalendarEventObject& shower, double jd) {
    const auto days = calculator_.GetMeteorShowerStaticStartFinishDay(shower);
    // Written as a negation so that a date that is not a number is refused too.
    if (!(jd > 0) || !days) return std::nullopt;
    const auto [start, finish] = *days;
    const Astronomy::AstroDate date(jd, AstronomyTimeZoneInfo());
    const int day = date.DayOfYear();
    int startYear = date.year, finishYear = date.year;
    // The shower runs over New Year, so one end belongs to another year. With start 362 and finish
    // 12, day 5 is 7 from the finish and 357 from the start, so the start moves to last year; day
    // 350 is nearer to the start, so the finish moves to the next.
    if (start > finish) {
        if (std::abs(day - finish) <= std::abs(day - start)) {
            --startYear;
        } else {
            ++finishYear;
        }
    }
    const auto dateOf = [](int year, int days) {
        return Astronomy::AstroDate::EachYear(year, days, AstronomyTimeZoneInfo()).JulianDate();
    };
    return DoubleRange::CreateFromBounds(dateOf(startYear, start), dateOf(finishYear, finish));
}

void EventVisibility::UpdateCacheForServerEvents(const std::vector<CalendarEvent>& events, const DoubleRange& period) {
    if (period.low <= 0 || period.length <= 0) return;
    // The file is read only while there is no cache in memory.
    if (!cache_) cache_ = LoadCache();
    const bool isNear = cache_ && LocationHelper::AreNear(cache_->location, calculator_.Location());
    // What is kept stays where it was worked out: else it would travel along with small steps.
    Cache updated{isNear ? cache_->location : calculator_.Location(), {}};
    bool isNew = false;
    for (const CalendarEvent& event : events) {
        if (event.Id.empty()) continue;
        if (isNear) {
            if (const auto known = cache_->infos.find(KeyOf(event)); known != cache_->infos.end()) {
                // Kept even if the event lies outside the period, as this comes before that test.
                // An entry whose event is not in the list is not carried over, which keeps the
                // cache from growing.
                updated.infos.insert(*known);
                continue;
            }
        }
        if (event.EndDate < period.low || event.StartDate > period.High()) continue;
        // What can't be seen gets an entry too, so that the next update finds its key and does not
        // calculate it again.
        updated.infos[KeyOf(event)] = Calc(event).value_or(VisibilityInfo());
        isNew = true;
    }
    cache_ = std::move(updated);
    // Entries that were merely dropped don't cause a write; the file loses them at the next one.
    if (isNew) SaveCache(*cache_);
}

std::optional<EventVisibility::Cache> EventVisibility::LoadCache() {
    const Json content = ParseJson(Engine::Files::ReadText(CachePath()).value_or(""));
    const auto location = LocationHelper::FromDictionary(JsonHelper::Member(content, "location"));
    // Without its location nobody could tell where the entries hold, so all of them are ignored.
    if (!location) return std::nullopt;
    Cache cache{*location, {}};
    const Json& infos = JsonHelper::Member(content, "eventIdToVisibilityInfo");
    if (!infos.is_object()) return cache;
    for (const auto& [id, dictionary] : infos.items()) {
        // An entry without both dates is skipped, and its event is calculated again when it next
        // comes within the period.
        if (auto info = VisibilityInfo::Parse(dictionary)) cache.infos.emplace(id, *std::move(info));
    }
    return cache;
}

void EventVisibility::SaveCache(const Cache& cache) {
    Json infos = Json::object();
    for (const auto& [id, info] : cache.infos) infos[id] = info.ToDictionary();
    const Json content = {{"location", LocationHelper::ToDictionary(cache.location)},
                          {"eventIdToVisibilityInfo", std::move(infos)}};
    Engine::Files::Write(CachePath(), JsonText(content), Engine::Files::Flush::Start);
}

}  // namespace Tovu::Sky::SkyCalculator
