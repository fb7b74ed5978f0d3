#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "common/services/place/Location.h"
#include "common/services/reminders/LocalNotification.h"
#include "sky/catalog/records/CalendarEvent.h"
#include "sky/model/registry/ISkyObjectsInfoProvider.h"

namespace Tovu::Sky::SkyCalculator {

// Names events in the person's language, and reminds of them:
//
//   DataFormatter texts(*names);
//   texts.FormatEventName(event)              // "Conjunction: Venus, Jupiter"
//   texts.FormatEventAlertBody(event, place)  // "Venus and Jupiter meet in the sky."
//   texts.EventFireJd(event, sunsetBefore)    // when to say so
//
// Dates are Julian, UTC.
class DataFormatter {
public:
    explicit DataFormatter(ISkyObjectsInfoProvider& names) : names_(names) {}

    // Seconds; the first two are times of the day in UTC.
    double MorningFireTime = 10 * 3600;  // of equinoxes and solstices
    double EveningFireTime = 20 * 3600;  // the latest for what the night brings
    double ShortTimeDelay = 5 * 60;      // how long before what has a time of its own

    std::string FormatEventObjectTitle(const CalendarEventObject& object) const {
        return names_.GetTitle({object.Type, object.Number});
    }
    std::string FormatEventName(const CalendarEvent& event) const;
    // As whoever made the event calls it.
    std::string FormatEventFullName(const CalendarEvent& event) const;
    static std::string FormatEventTypeName(const CalendarEvent& event, bool useDefault = false);
    static std::string FormatEventTypeNamePlural(const CalendarEvent& event, bool useDefault = false);

    // What a reminder says. Empty for a solstice without a place, which tells whether the day is long or short.
    std::string FormatEventAlertBody(const CalendarEvent& event,
                                     const std::optional<LocationService::Location>& location) const;
    std::string FormatEventAlertBody(const CalendarEvent& event, const std::string& postfix) const;
    // "in 5 minutes"
    std::string FormatEventDelay() const;

    // When to remind. The function tells the last sunset before a moment, 0 when there is none.
    double EventFireJd(const CalendarEvent& event,
                       const std::function<double(double)>& calcNearestSunSetBeforeJd) const;
    // Those that come between two times of the day, in seconds of UTC.
    static std::vector<LocalNotification> FilterByTime(std::vector<LocalNotification> notifications,
                                                       double startTimeInSeconds, double finishTimeInSeconds);

private:
    ISkyObjectsInfoProvider& names_;
};

}  // namespace Tovu::Sky::SkyCalculator
