/*
 * Works out the tables that have one row for a date. Recalculate decides at which day the rows
 * begin and how many there are; after that GetData builds a single row when asked, and no figures
 * are stored. A derived class supplies the middle of a row through Values. The order of these
 * values has to match the columns that ColumnsOf lists for the same table, since a cell finds its
 * value by index.
 */
#include "app/tables/DayInfoDataProviders.h"

#include <algorithm>

#include "astronomy/mechanics/time/AstroDate.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "engine/math/Rounding.h"

namespace Tovu::Quenvar::UI::Tables {
namespace {

constexpr int kMonths = 6;

// A moment of 0 does not happen, so there is no length to give: Length(0, 2461397.2) is -1 and not
// a span of millions of days.
double Length(double begin, double end) {
    return begin == 0 || end == 0 ? -1 : end - begin;
}

// Morning first, then evening. With the row's beginning put in front these become values 1 to 6,
// the numbers of the cells that follow the date in a row of two lines.
std::vector<double> Periods(const Sky::MorningEveningPeriodData& light) {
    const double dawn = light.MorningStart.Jd, morning = light.MorningFinish.Jd;
    const double evening = light.EveningStart.Jd, dusk = light.EveningFinish.Jd;
    return {dawn, morning, Length(dawn, morning), evening, dusk, Length(evening, dusk)};
}

std::vector<double> DawnAndDusk(const Sky::MorningEveningPeriodData& twilight) {
    return {twilight.MorningStart.Jd, twilight.EveningFinish.Jd};
}

}  // namespace

void DayInfoDataProvider::Recalculate() {
    const SkyParams shown = Figures().CurrentDayParam();
    // Seen from another place, the dates are the same.
    if (count_ > 0 && shown.TimeZone == first_.TimeZone && JD1() <= shown.Jd && shown.Jd < JD2()) {
        // Takes over the new place but keeps the beginning, so count_ and nearestRow_ still hold.
        first_ = {first_.Jd, shown};
        return;
    }
    // This and the look into row 0 must come before first_ changes, because GetData works the row
    // out from it.
    const double formerDay = first_.Jd;
    const bool isOfFirstRow = count_ > 0 && std::ranges::count(GetData(0), ServiceProvider::TimeProvider()->Jd()) != 0;
    first_ = shown;
    const double end = Astronomy::AstroDate(first_.Jd, first_.TimeZone).AddMonths(kMonths).JulianDate();
    // A change of the clocks between the two midnights adds or takes an hour: 181.96 days are
    // still 182 rows.
    count_ = Engine::Truncate<int>(Engine::RoundHalfToEven(end - first_.Jd));
    // A light may begin on the date before its row. When it is tapped there, the row stays under the finger.
    nearestRow_ = isOfFirstRow && StartOfRow(1) == formerDay ? 1 : 0;
}

// From midday to midday the clocks may be changed by an hour without leaving the date.
double DayInfoDataProvider::StartOfRow(int index) const {
    // Counting whole days from a midnight can end at 23:00 of the date before once the clocks have
    // changed. Half a day more gives 11:00 of the right date, and from there StartOfDay goes back
    // to its midnight.
    return TimeUtils::StartOfDay(first_.Jd + index + 0.5, first_.TimeZone);
}

std::vector<double> DayInfoDataProvider::GetData(int index) const {
    const SkyParams day(StartOfRow(index), first_);
    std::vector<double> data = Values(day);
    data.insert(data.begin(), day.Jd);
    // The next row's beginning, so that rows follow each other without a gap, also on days of 23
    // or 25 hours.
    data.push_back(StartOfRow(index + 1));
    return data;
}

std::vector<double> SunDayInfoDataProvider::Values(const SkyParams& day) const {
    const auto& sun = Figures().SunDataCalculator();
    const RiseSetData data = sun.RiseSet(day);
    return {data.Rise, data.Set, sun.DayLength(day), sun.DayLengthIncreasing(day)};
}

std::vector<double> SunGoldenHourDataProvider::Values(const SkyParams& day) const {
    return Periods(Figures().SunDataCalculator().GoldenHour(day));
}

std::vector<double> SunBlueHourDataProvider::Values(const SkyParams& day) const {
    return Periods(Figures().SunDataCalculator().BlueHour(day));
}

std::vector<double> SunCivilTwilightDataProvider::Values(const SkyParams& day) const {
    return DawnAndDusk(Figures().SunDataCalculator().CivilTwilight(day));
}

std::vector<double> SunNauticalTwilightDataProvider::Values(const SkyParams& day) const {
    return DawnAndDusk(Figures().SunDataCalculator().NauticalTwilight(day));
}

std::vector<double> SunAstronomicalTwilightDataProvider::Values(const SkyParams& day) const {
    return DawnAndDusk(Figures().SunDataCalculator().AstronomicalTwilight(day));
}

// The picture shows the phase in the middle of the Moon's way over the sky, leaning as it does when the day begins.
std::vector<double> MoonDayInfoDataProvider::Values(const SkyParams& day) const {
    const auto& moon = Figures().MoonDataCalculator();
    const SkyParams noon(day.Jd + 0.5, day);
    const RiseSetData data = moon.RiseSet(day);
    // The Moon crosses the meridian some 50 minutes later from day to day, so a date can be
    // without a crossing. The middle of the day stands in then.
    const auto illumination = moon.IlluminationPercentInMeridian(day);
    const auto phaseAngle = moon.IlluminationAngleInMeridian(day);
    // The phase angle has no column of its own. AddMoon finds it as the last value before the
    // row's end.
    return {moon.Angle(day), data.Rise, data.Set, illumination ? *illumination : moon.IlluminationPercent(noon),
            phaseAngle ? *phaseAngle : moon.IlluminationAngle(noon)};
}

std::vector<double> MilkyWayDayInfoDataProvider::Values(const SkyParams& day) const {
    const RiseSetData data = Figures().MilkyWayDataCalculator().RiseSet(day);
    return {data.Rise, data.Set};
}

std::vector<double> MilkyWayVisibilityDataProvider::Values(const SkyParams& day) const {
    const RiseSetData data = Figures().MilkyWayDataCalculator().NightVisibility(day);
    return {data.Rise, data.Set, data.Set - data.Rise};
}

}  // namespace Tovu::Quenvar::UI::Tables
