/*
 * Answers what a night's rating asks about the sky by passing each question to the calculator and
 * reshaping the reply, so that callers deal in plain planet numbers and times.
 */
#include "sky/events/forecast/StargazingIndexDelegate.h"

#include "astronomy/mechanics/time/TimeUtils.h"

namespace Tovu::Sky::SkyCalculator {

double StargazingIndexDelegate::LocalNightJD() const {
    return TimeUtils::StartOfToday(calculator_->TimeZoneInfo());
}

std::vector<int> StargazingIndexDelegate::PlanetNumsAboveHorizon(const std::vector<int>& planets, double jd) const {
    std::vector<CalendarEventObject> objects;
    for (const int planet : planets) objects.push_back({SkyObjectType::Planet, planet});
    std::vector<int> visible;
    for (const CalendarEventObject& object : calculator_->CalcPlanetsAboveHorizon(objects, jd))
        visible.push_back(object.Number);
    return visible;
}

StargazingIndexDelegate::RiseSet StargazingIndexDelegate::SunRiseSetTime(double jd) const {
    const auto [rise, set] = calculator_->CalcRiseSetTime(CalendarEventObject::Sun, jd);
    return {rise, set};
}

bool StargazingIndexDelegate::IsSunUp(double jd) const {
    // A missing elevation counts as 0, and 0 is not above the horizon, so a Sun of unknown height
    // reads as down.
    return calculator_->CalcElevation(CalendarEventObject::Sun, jd).value_or(0) > 0;
}

}  // namespace Tovu::Sky::SkyCalculator
