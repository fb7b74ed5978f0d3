#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "sky/events/calendar/Calculator.h"
#include "sky/events/tonight/TodayData.h"
#include "sky/events/tonight/TodayPeriods.h"
#include "sky/model/registry/ISkyObjectsInfoProvider.h"

namespace Tovu::Sky::SkyCalculator {

// Chooses from the summary of a day what is worth going out for:
//
//   TodaySpecialEventsCalculator special(summary, calculator);
//   for (const CalendarEvent& event : special.SkyTodayEvents()) VisibilityInfo::Of(event)->Period;
//
// Each event carries the time in which it can be watched. The calculator stands at the summary's place, and it all
// belongs to that one's thread.
class TodaySpecialEventsCalculator {
public:
    TodaySpecialEventsCalculator(const TodaySummary& today, Calculator& calculator)
        : today_(today), calculator_(calculator) {}

    // Satellites, comets and the like, of which the brightest ones are looked for, too.
    std::vector<CalendarEventObject> AdditionalNakedEyeObjects;
    std::size_t AdditionalNakedEyeObjectsLimit = 0;

    // A part of the sky that one can see, from a window perhaps; degrees. A tolerance of 0 leaves that angle free.
    struct Direction {
        double azimuth = 0;
        double altitude = 0;
        double azimuthTolerance = 0;
        double altitudeTolerance = 0;
    };
    // The best ones first: what the calendar has, then what stands high at night, at most six constellations, stars and
    // deep-sky objects each. A limit of magnitude leaves showers alone.
    using Magnitude = std::function<float(const CalendarEvent&)>;
    std::vector<CalendarEvent> SkyTodayEvents() { return SkyTodayEvents(Direction()); }
    std::vector<CalendarEvent> SkyTodayEvents(const Direction& direction, std::optional<float> maxMagnitude = {},
                                              const Magnitude& magnitude = {});
    // One event for each object, for the short menu of an icon.
    std::vector<CalendarEvent> SkyTodayShortcutEvents();
    // What people are reminded of unasked.
    std::vector<CalendarEvent> LocalNotificationEvents(bool includeCalendarEvents, bool includeIssEvents);

    // For developers: what there is, and in the log all that would be said about it.
    std::vector<CalendarEvent> IssEvents() { return IssPasses(7); }
    std::vector<CalendarEvent> PlanetEvents() const;
    static std::vector<CalendarEvent> FakeEvents();
    void PrintEvents(const std::vector<CalendarEvent>& serverEvents, ISkyObjectsInfoProvider& names);
    void PrintEvents(std::vector<CalendarEvent> events, const std::string& tag, ISkyObjectsInfoProvider& names);

    // Whether all planets that take part can be seen without a telescope.
    static bool CheckVisibleToNakedEyeMainObjects(const CalendarEvent& event);

private:
    std::vector<CalendarEvent> ServerEvents(const TodayPeriods::Interest& interest, const Direction& direction);
    std::vector<CalendarEvent> IssPasses(double days);
    void AddHighObjects(const DoubleRange& night, const Direction& direction, std::vector<CalendarEvent>& events);
    void AddAdditionalObjects(const DoubleRange& night, const Direction& direction, std::vector<CalendarEvent>& events);
    // The longest time in that part of the sky.
    std::optional<DoubleRange> ClampByDirection(const CalendarEvent& event, const DoubleRange& period,
                                                const Direction& direction);
    // Those of its times above the horizon that pass, each with its visibility.
    std::vector<CalendarEvent> VisibleEvents(const CalendarEventObject& object, const DoubleRange& night,
                                             const Direction& direction);

    const TodaySummary& today_;
    Calculator& calculator_;
};

}  // namespace Tovu::Sky::SkyCalculator
