/*
 * Works out what the sky does on one day at one place and keeps that summary current without
 * holding up the main thread. TodayData fetches server data when it is stale, then hands copies of
 * its settings to a pool thread, where CalcToday fills a TodaySummary from a calculator made for
 * that run. The finished summary comes back through the Dispatcher and is replaced as a whole, not
 * changed in place. The flags isLoading_ and isCalculating_ let one job run at a time. A summary
 * can also be written to a dictionary and read back.
 */
#include "sky/events/tonight/TodayData.h"

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/catalog/records/EnumNames.h"
#include "sky/catalog/records/JsonHelper.h"
#include "sky/events/calendar/LocationHelper.h"
#include "sky/events/tonight/EventVisibility.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/satellites/ISatellitesLoader.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using enum CalendarEventType;
using Object = CalendarEventObject;
using SkyObjectCalculator::Second;

constexpr double kSoon = 30;  // days

// Writing and reading both walk this table, so a number added here is stored and restored without
// more code. After a key is renamed, dictionaries written before give 0 for it.
constexpr std::pair<const char*, double TodaySummary::*> kNumbers[] = {
    {"localNightJD", &TodaySummary::LocalNightJd},     {"sunRiseTime", &TodaySummary::SunRiseTime},
    {"sunSetTime", &TodaySummary::SunSetTime},         {"sunNextRiseTime", &TodaySummary::SunNextRiseTime},
    {"sunNextSetTime", &TodaySummary::SunNextSetTime}, {"moonRiseTime", &TodaySummary::MoonRiseTime},
    {"moonSetTime", &TodaySummary::MoonSetTime},       {"moonPhaseAngle", &TodaySummary::MoonPhaseAngle}};

template <class T>
Json WriteList(const std::vector<T>& list) {
    Json written = Json::array();
    for (const T& element : list) written.push_back(element.ToDictionary());
    return written;
}

// Anything but an array gives an empty list. An element that can't be read is dropped while the
// others stay, so the result may be shorter than what was written.
template <class T>
std::vector<T> ReadList(const Json& written) {
    std::vector<T> list;
    if (!written.is_array()) return list;
    for (const Json& element : written) {
        if (auto read = T::FromDictionary(element)) list.push_back(*std::move(read));
    }
    return list;
}

}  // namespace

// The day is half open, so the next midnight is already outside. With LocalNightJd at 100.5 a
// clock at 101.2 gives 101.2, but one at 101.5 gives 100.5.
double TodaySummary::NowOrLocalNightJd() const {
    const double now = TimeUtils::GetNowJD();
    return now >= LocalNightJd && now < LocalNightJd + 1 ? now : LocalNightJd;
}

std::vector<CalendarEvent> TodaySummary::FilterEvents(double fromJd, double toJd) const {
    std::vector<CalendarEvent> events;
    for (const auto* list : {&IssEvents, &CalendarEvents}) {
        std::ranges::copy_if(*list, std::back_inserter(events), [&](const CalendarEvent& event) {
            // Both differences must exceed Second, so a mere touch doesn't count. For a period
            // from 10 to 11, an event from 9 to 10 gives 10 - 10 = 0 and is left out; one from 9
            // to 10.5 gives 0.5 and stays.
            return toJd - event.StartDate > Second && event.EndDate - fromJd > Second;
        });
    }
    std::ranges::stable_sort(events, {}, &CalendarEvent::StartDate);
    return events;
}

Json TodaySummary::ToDictionary() const {
    Json dictionary;
    for (const auto& [key, number] : kNumbers) dictionary[key] = this->*number;
    dictionary["moonPhasePercent"] = MoonPhasePercent;
    dictionary["moonPhase"] = EnumNames<Sky::MoonPhase>[static_cast<std::size_t>(MoonPhase)];
    Json planets = Json::array();
    // Keys of a JSON object are strings, while this map is keyed by whole objects. Each entry
    // therefore becomes a pair of the planet and its list, which FromDictionary takes apart by
    // position.
    for (const auto& [planet, events] : PlanetEvents)
        planets.push_back(Json::array({planet.ToDictionary(), WriteList(events)}));
    dictionary["planetEvents"] = std::move(planets);
    dictionary["planetAboveHorizon"] = WriteList(PlanetsAboveHorizon);
    dictionary["issEvents"] = WriteList(IssEvents);
    dictionary["calendarEvents"] = WriteList(CalendarEvents);
    dictionary["location"] = LocationHelper::ToDictionary(Location);
    return dictionary;
}

std::optional<TodaySummary> TodaySummary::FromDictionary(const Json& dictionary) {
    using JsonHelper::Member;
    TodaySummary summary;
    for (const auto& [key, number] : kNumbers) summary.*number = JsonHelper::GetDouble(dictionary, key).value_or(0);
    const auto location = LocationHelper::FromDictionary(Member(dictionary, "location"));
    // A missing number was read as 0 above, so this refuses a dictionary without a day. Written as
    // a negation it refuses NaN as well.
    if (!location || !(summary.LocalNightJd > 0)) return std::nullopt;
    summary.Location = *location;
    summary.MoonPhasePercent = static_cast<int>(JsonHelper::GetLong(dictionary, "moonPhasePercent").value_or(0));
    const std::string phase = JsonHelper::ParseString(Member(dictionary, "moonPhase")).value_or("");
    summary.MoonPhase = EnumByName<Sky::MoonPhase>(phase).value_or(Sky::MoonPhase::None);
    if (const Json& planets = Member(dictionary, "planetEvents"); planets.is_array()) {
        for (const Json& entry : planets) {
            if (!entry.is_array() || entry.size() < 2 || !entry[1].is_array()) continue;
            if (const auto planet = Object::FromDictionary(entry[0]))
                summary.PlanetEvents[*planet] = ReadList<CalendarEvent>(entry[1]);
        }
    }
    summary.PlanetsAboveHorizon = ReadList<Object>(Member(dictionary, "planetAboveHorizon"));
    summary.IssEvents = ReadList<CalendarEvent>(Member(dictionary, "issEvents"));
    summary.CalendarEvents = ReadList<CalendarEvent>(Member(dictionary, "calendarEvents"));
    return summary;
}

// Slides over the list three events at a time; only a rise, a culmination and a set in a row can
// become a pass. After a match the next two windows begin with the culmination and the set and
// fall out by their types. Each rise needs at least one object, since the first is taken as the
// station.
std::vector<CalendarEvent> FilterIssEvents(const std::vector<CalendarEvent>& events, Calculator& calculator) {
    constexpr double kLowest = 10;
    // In the sunlight for a while, high enough to be seen.
    const auto shines = [&](const Satellite& satellite, const Object& station, double from, double to) {
        // Sunlight and height must come together at one moment: a station that is lit only while
        // low, and high only while in the shadow, isn't seen. The search ends at the first moment
        // that fits.
        for (double jd = from; jd < to; jd += Second) {
            if (!satellite.CheckInEarthShadow(jd) && calculator.CalcElevation(station, jd).value_or(0) >= kLowest)
                return true;
        }
        return false;
    };
    std::vector<CalendarEvent> passes;
    for (std::size_t i = 0; i + 2 < events.size(); ++i) {
        const CalendarEvent &rise = events[i], &highest = events[i + 1], &set = events[i + 2];
        // The first pass may be under way.
        if (rise.Type != Rise || highest.Type != Culmination || set.Type != Set) continue;
        const Object& station = rise.Objects.front();
        const double best = highest.StartDate;
        // An elevation that can't be worked out counts as 0 and fails either test: the Sun is then
        // not below the horizon, and the station is below kLowest.
        if (calculator.CalcElevation(Object::Sun, best).value_or(0) >= 0 ||
            calculator.CalcElevation(station, best).value_or(0) < kLowest)
            continue;
        // If the body isn't a Satellite, the shadow can't be tested, and the pass is kept for its
        // height and the dark sky alone.
        const auto satellite = std::dynamic_pointer_cast<Satellite>(calculator.GetSkyObject(station));
        if (satellite && !shines(*satellite, station, rise.StartDate, set.StartDate)) continue;
        CalendarEvent pass = rise;
        pass.Type = AboveHorizon;
        pass.EndDate = set.StartDate;
        pass.AssociatedInfo[Calculator::CulminationJdKey] = best;
        passes.push_back(std::move(pass));
    }
    return passes;
}

TodaySummary CalcToday(double localNightJd, Calculator& calculator, const std::vector<CalendarEvent>& serverEvents) {
    const double midnight = localNightJd;
    TodaySummary today;
    today.LocalNightJd = midnight;
    today.Location = calculator.Location();
    const auto sun = calculator.CalcRiseSetTime(Object::Sun, midnight);
    const auto sunNext = calculator.CalcRiseSetTime(Object::Sun, midnight + 1, true);
    const auto moon = calculator.CalcRiseSetTime(Object::Moon, midnight);
    today.SunRiseTime = sun.rise;
    today.SunSetTime = sun.set;
    today.SunNextRiseTime = sunNext.rise;
    today.SunNextSetTime = sunNext.set;
    today.MoonRiseTime = moon.rise;
    today.MoonSetTime = moon.set;
    today.MoonPhaseAngle = calculator.CalcMoonPhaseAngle(midnight);
    today.MoonPhasePercent = calculator.CalcMoonPhasePercent(calculator.CalcMoonPhaseTime(midnight));
    today.MoonPhase = calculator.CalcNamedMoonPhase(midnight);
    for (const Object& planet : NakedEyeObjects)
        today.PlanetEvents[planet] = calculator.CalcCalendarEvents(planet, midnight, 1);
    today.PlanetsAboveHorizon =
        calculator.CalcPlanetsAboveHorizon({std::begin(NakedEyeObjects), std::end(NakedEyeObjects)}, midnight);

    const double now = today.NowOrLocalNightJd();
    // The third argument is a length and not an end: it reaches to two days after midnight. With
    // now at midnight + 0.75 it is 1.25 days.
    today.IssEvents = FilterIssEvents(calculator.CalcCalendarEvents(Object::Iss, now, midnight + 2 - now), calculator);

    EventVisibility visibility(calculator);
    visibility.UpdateCacheForServerEvents(serverEvents, {midnight - 1, kSoon});
    for (const CalendarEvent& event : serverEvents) {
        const auto info = visibility.GetCached(event);
        // What counts is when the event can be watched, not its own dates. One without a known
        // answer, or whose time ended by now, is left out.
        if (!info || info->Period.High() <= now || info->Period.low >= now + kSoon) continue;
        today.CalendarEvents.push_back(event);
        today.CalendarEvents.back().AssociatedInfo[VisibilityInfo::Key] = info->ToDictionary();
    }
    std::ranges::stable_sort(today.CalendarEvents, {}, &CalendarEvent::StartDate);
    return today;
}

TodayData::TodayData(double localNightJd, std::shared_ptr<DataProvider> data, LocationService::Location location,
                     AstronomyTimeZoneInfo zone)
    : localNightJd_(localNightJd), data_(std::move(data)), location_(std::move(location)), zone_(std::move(zone)) {}

void TodayData::SetLocalNightJd(double jd) {
    if (jd > 0) localNightJd_ = jd;
}

void TodayData::SetLocation(LocationService::Location location, AstronomyTimeZoneInfo zone) {
    location_ = std::move(location);
    zone_ = std::move(zone);
    data_->SetTimeZone(zone_);
}

bool TodayData::NeedCalculateData() const {
    return !summary_ || std::abs(localNightJd_ - summary_->LocalNightJd) > Second ||
           !LocationHelper::AreNear(location_, summary_->Location);
}

// lastLoadJd_ starts at 0, far from any present Julian date, so the first call asks for a load.
// The absolute difference also notices a clock that was set back by a day or more.
bool TodayData::NeedLoadDataProvider() const {
    const auto& request = data_->ServerDataRequest();
    return (request.contains(DataProvider::IssRequest) && !DataProvider::HasIss()) ||
           std::abs(TimeUtils::GetNowJD() - lastLoadJd_) >= 1;
}

TodayData::UpdateDataResult TodayData::UpdateData(bool onlyDataProvider) {
    const bool isBusy = isLoading_ || isCalculating_;
    // While a job runs, a wish for a summary sticks: UpdateData() followed by UpdateData(true)
    // during the load leaves this true. With no job running it is set afresh, so an old wish
    // doesn't carry over.
    isSummaryWanted_ = !onlyDataProvider || (isBusy && isSummaryWanted_);
    if (isBusy) return UpdateDataResult::WaitForRefresh;
    if (NeedLoadDataProvider()) {
        isLoading_ = true;
        // The callback holds a weak pointer, so a TodayData given up during the load isn't kept
        // alive and the answer is dropped. For this the object has to be owned by a shared_ptr.
        data_->LoadServerData([self = weak_from_this()](bool success) {
            const auto today = self.lock();
            if (!today) return;
            today->isLoading_ = false;
            if (success) today->lastLoadJd_ = TimeUtils::GetNowJD();
            // Without anything new, what was worked out still holds.
            if (!today->isSummaryWanted_ || !(success || today->NeedCalculateData())) return today->Refresh();
            today->Recalculate();
        });
        return UpdateDataResult::WaitForRefresh;
    }
    if (onlyDataProvider || !NeedCalculateData()) return UpdateDataResult::NotNeeded;
    Recalculate();
    return UpdateDataResult::WaitForRefresh;
}

void TodayData::Recalculate() {
    using Initializer::ServiceInitializer;
    isCalculating_ = true;
    auto* records = ServiceInitializer::Instance<SkyObjectsDataProvider>();
    const auto* objects = ServiceInitializer::Instance<IObjects>();
    const auto* satellites = objects ? objects->SatellitesLoader() : nullptr;
    // Bodies of its own: nobody else uses them.
    Engine::Global<Engine::ThreadPool>().Run([self = weak_from_this(), midnight = localNightJd_, place = location_,
                                              zone = zone_, data = data_,
                                              records = records ? records->shared_from_this() : nullptr,
                                              days = satellites ? satellites->ValidPeriod() : 10]() mutable {
        // Stays null if the work below doesn't reach its end; the summary from before then remains
        // in place.
        std::shared_ptr<const TodaySummary> summary;
        Engine::Log::Guard("TodayData.Recalculate", [&] {
            Calculator calculator(std::make_shared<SkyObjectCache>(records, days), place, zone);
            summary = std::make_shared<const TodaySummary>(CalcToday(midnight, calculator, *data->ServerEvents()));
        });
        // The data belongs to the main thread, also when nobody else holds it any more.
        Dispatcher::Add([self, summary = std::move(summary), data = std::move(data)] {
            const auto today = self.lock();
            if (!today) return;
            today->isCalculating_ = false;
            if (summary) today->summary_ = summary;
            // The day or the place changed during the work, so it starts over at once and Refresh
            // waits for the newer result. Without a summary there is no new start here, which
            // keeps a lasting failure from going round in circles.
            if (summary && today->NeedCalculateData()) return today->Recalculate();
            today->Refresh();
        });
    });
}

}  // namespace Tovu::Sky::SkyCalculator
