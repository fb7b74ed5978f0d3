#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "sky/events/calendar/Calculator.h"
#include "sky/events/tonight/DataProvider.h"
#include "sky/model/frames/MoonPhase.h"

namespace Tovu::Sky::SkyCalculator {

// The bodies of the solar system that everybody can see.
inline constexpr CalendarEventObject NakedEyeObjects[] = {
    CalendarEventObject::Sun,  CalendarEventObject::Moon,    CalendarEventObject::Mercury, CalendarEventObject::Venus,
    CalendarEventObject::Mars, CalendarEventObject::Jupiter, CalendarEventObject::Saturn};

// What the sky does on one day at one place. The day begins at a local midnight; times are Julian dates in UTC, 0 for
// what doesn't come.
struct TodaySummary {
    LocationService::Location Location;
    double LocalNightJd = 0;

    double SunRiseTime = 0;
    double SunSetTime = 0;
    double SunNextRiseTime = 0;  // on the next day
    double SunNextSetTime = 0;
    double MoonRiseTime = 0;
    double MoonSetTime = 0;
    double MoonPhaseAngle = 0;
    int MoonPhasePercent = 0;
    Sky::MoonPhase MoonPhase = Sky::MoonPhase::Full;

    std::map<CalendarEventObject, std::vector<CalendarEvent>> PlanetEvents;  // rises, sets and culminations
    std::vector<CalendarEventObject> PlanetsAboveHorizon;                    // at night
    std::vector<CalendarEvent> IssEvents;                                    // passes that can be seen
    std::vector<CalendarEvent> CalendarEvents;  // of the next 30 days, each with its visibility

    // Now, or the beginning of the day when that is another one.
    double NowOrLocalNightJd() const;
    // Passes and events that touch a period, in the order of their beginning.
    std::vector<CalendarEvent> FilterEvents(double fromJd, double toJd) const;
    std::vector<CalendarEvent> GetTodayEvents() const { return FilterEvents(NowOrLocalNightJd(), LocalNightJd + 1); }
    std::vector<CalendarEvent> GetSoonEvents() const { return FilterEvents(LocalNightJd + 1, LocalNightJd + 30); }
    std::vector<CalendarEvent> GetTodayAndSoonEvents() const {
        return FilterEvents(NowOrLocalNightJd(), LocalNightJd + 31);
    }

    Json ToDictionary() const;
    // Nothing without a day and a place.
    static std::optional<TodaySummary> FromDictionary(const Json& dictionary);
};

// Works out a summary; takes some tenths of a second, best on another thread.
TodaySummary CalcToday(double localNightJd, Calculator& calculator, const std::vector<CalendarEvent>& serverEvents);

// The passes among rises, culminations and sets of a station during which it shines in a dark sky.
std::vector<CalendarEvent> FilterIssEvents(const std::vector<CalendarEvent>& events, Calculator& calculator);

// Keeps the summary of a day and a place fresh:
//
//   auto today = std::make_shared<TodayData>(midnight, data, place, zone);
//   token_ = today->Refresh.Subscribe([this] { Show(*today_->Summary()); });
//   today->UpdateData();
//
// It belongs to the main thread; the work is done on another one. Whatever is asked for meanwhile comes after it, the
// latest wish alone.
class TodayData : public std::enable_shared_from_this<TodayData> {
public:
    enum class UpdateDataResult { NotNeeded = 0, WaitForRefresh = 2 };

    TodayData(double localNightJd, std::shared_ptr<DataProvider> data, LocationService::Location location,
              AstronomyTimeZoneInfo zone);

    void SetLocalNightJd(double jd);
    void SetLocation(LocationService::Location location, AstronomyTimeZoneInfo zone);

    // Fetches what is older than a day, and works out what changed. With `onlyDataProvider` it only fetches.
    UpdateDataResult UpdateData(bool onlyDataProvider = false);
    // There is a new summary, or new data.
    Engine::Event<> Refresh;

    // The last one; null before the first.
    const std::shared_ptr<const TodaySummary>& Summary() const { return summary_; }
    // One from an earlier run.
    void SetSummary(TodaySummary summary) { summary_ = std::make_shared<const TodaySummary>(std::move(summary)); }

    bool NeedCalculateData() const;
    bool NeedLoadDataProvider() const;

private:
    void Recalculate();

    double localNightJd_;
    std::shared_ptr<DataProvider> data_;
    LocationService::Location location_;
    AstronomyTimeZoneInfo zone_;
    std::shared_ptr<const TodaySummary> summary_;
    double lastLoadJd_ = 0;
    bool isLoading_ = false;
    bool isSummaryWanted_ = false;  // and not only what is fetched
    bool isCalculating_ = false;
};

}  // namespace Tovu::Sky::SkyCalculator
