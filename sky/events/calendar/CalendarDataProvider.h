#pragma once

#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "engine/base/Event.h"
#include "sky/catalog/records/CalendarEvent.h"

namespace Tovu::Sky::Calendar {

// The events of the shipped calendar, as a server keeps them up to date: once a day, and whenever it is asked to.
//
//   CalendarDataProvider calendar;
//   for (const CalendarEvent& event : calendar.GetEvents({.jd = jd, .period = 7})) ...
//
// Answers never change; any thread may ask. The rest belongs to the main thread.
class CalendarDataProvider : public std::enable_shared_from_this<CalendarDataProvider> {
public:
    using CalendarEvent = SkyCalculator::CalendarEvent;
    using Events = std::shared_ptr<const std::vector<CalendarEvent>>;

    static constexpr double LongestEvent = 90;  // days

    // The dates of meteor showers are days: they begin at midnight in this zone, at first in UTC.
    void SetTimeZone(const AstronomyTimeZoneInfo& zone);

    // In the order of their beginning.
    Events GetEvents();
    std::optional<CalendarEvent> GetEvent(const std::string& id);
    struct Window {
        double jd = 0;
        double period = 1;
        bool startDuringPeriod = false;  // otherwise they may have begun before
        std::optional<SkyCalculator::CalendarEventObject> object;
    };
    std::vector<CalendarEvent> GetEvents(const Window& window);

    // Asks the server, today and from now on every day.
    void Update();
    Engine::Event<bool /* success */, bool /* notModified */> CalendarDataUpdated;

private:
    static Events Shifted(std::vector<CalendarEvent> events, const AstronomyTimeZoneInfo& zone);

    std::mutex mutex_;
    AstronomyTimeZoneInfo zone_;
    Events events_;  // null until somebody asks, and when they are others now
    Engine::Subscription daily_;
};

}  // namespace Tovu::Sky::Calendar
