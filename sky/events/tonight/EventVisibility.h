#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "common/foundation/basics/Range.h"
#include "sky/events/calendar/Calculator.h"

namespace Tovu::Sky::SkyCalculator {

// When an event can be watched from a place.
struct VisibilityInfo {
    DoubleRange Period;
    Json Extra = Json::object();  // of an eclipse the moment of the greatest covering

    Json ToDictionary() const;
    static std::optional<VisibilityInfo> Parse(const Json& dictionary);
    std::optional<double> CulminationJd() const;

    // What an event of the summary carries with it.
    static constexpr const char* Key = "visibility";
    static std::optional<VisibilityInfo> Of(const CalendarEvent& event);
};

// Finds out when events can be watched from the place of a calculator:
//
//   EventVisibility visibility(calculator);
//   visibility.UpdateCacheForServerEvents(events, month);
//   if (const auto info = visibility.Get(event)) info->Period;
//
// The answers about a server's events are kept in a file, for one place. It belongs to the thread of its calculator.
class EventVisibility {
public:
    explicit EventVisibility(Calculator& calculator) : calculator_(calculator) {}

    // Nothing for what can't be watched.
    std::optional<VisibilityInfo> Get(const CalendarEvent& event);
    // Without computing anything.
    std::optional<VisibilityInfo> GetCached(const CalendarEvent& event) const;
    std::optional<VisibilityInfo> Calc(const CalendarEvent& event);

    // Computes those that touch the period and are not known for this place.
    void UpdateCacheForServerEvents(const std::vector<CalendarEvent>& events, const DoubleRange& period);

    // Around a moment, by the Sun's rises and sets. Nothing where there is none for days.
    std::optional<DoubleRange> CalcNearestNight(double jd);
    std::optional<DoubleRange> CalcNearestDay(double jd);

    // The days of a shower's record as dates; one over New Year is the nearest.
    std::optional<DoubleRange> NearestPeriodForMeteorShower(const CalendarEventObject& shower, double jd);
    // The first night in which the radiant stands high enough.
    std::optional<VisibilityInfo> CalcMeteorShowerFirstNightVisibilityInfo(const CalendarEvent& event);

private:
    struct Cache {
        LocationService::Location location;
        std::map<std::string, VisibilityInfo> infos;  // of length 0 at 0 for what can't be watched
    };
    static std::optional<Cache> LoadCache();
    static void SaveCache(const Cache& cache);

    bool IsNight(double jd);
    bool IsHighEnough(const CalendarEventObject& object, double jd);
    bool IsHighEnough(const CalendarEventObject& object, const DoubleRange& period);
    std::optional<DoubleRange> NearestBetween(double jd, CalendarEventType begins, bool isWanted);
    std::vector<DoubleRange> Nights(const DoubleRange& period);
    std::optional<VisibilityInfo> During(const CalendarEvent& event, const std::optional<DoubleRange>& period);
    std::optional<VisibilityInfo> WholeShower(const CalendarEvent& event);

    Calculator& calculator_;
    std::optional<Cache> cache_;
};

}  // namespace Tovu::Sky::SkyCalculator
