/*
 * Builds the rows of a single day for the Sun, the Moon and the Milky Way: one at every regular
 * step, with rows for events sorted in between. Recalculate fixes the day and the start of each
 * row, while the figures of a row are calculated when GetData asks for it. The derived classes
 * supply the events and the values.
 */
#include "app/tables/CurrentInfoDataProviders.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "astronomy/mechanics/time/TimeUtils.h"

namespace Tovu::Quenvar::UI::Tables {
namespace {

// One row every ten minutes.
constexpr int kRowsADay = 144;

}  // namespace

void CurrentInfoDataProvider::Recalculate() {
    day_ = Figures().CurrentDayParam();
    // Asked from the time zone, because a day on which the clocks change has 23 or 25 hours.
    end_ = TimeUtils::StartOfNextDay(day_.Jd, day_.TimeZone);
    rows_.clear();
    for (const EventData& event : Events(day_)) {
        // The searches can overlap and find an event twice, with slightly different times. The
        // same type within a minute counts as the same event.
        const bool isKnown = std::ranges::any_of(rows_, [&](const Row& row) {
            return row.event == event.Type && std::abs(row.begin - event.Jd()) < SkyParams::Minute;
        });
        if (event.Jd() >= day_.Jd && event.Jd() < end_ && !isKnown) rows_.push_back({event.Jd(), event.Type});
    }
    // The half step keeps rounding from adding a row at the day's end: with 24 hours, i = 143
    // passes and 144 does not. A day of 23 hours gets 138 rows.
    for (int i = 0; day_.Jd + (i + 0.5) / kRowsADay < end_; ++i) {
        rows_.push_back({day_.Jd + static_cast<double>(i) / kRowsADay, std::nullopt});
    }
    // Events were added first and the sort is stable, so an event stands before a regular row of
    // the same moment.
    std::ranges::stable_sort(rows_, {}, &Row::begin);
}

std::vector<double> CurrentInfoDataProvider::GetData(int index) const {
    const double begin = At(index).begin;
    std::vector<double> data = Values({begin, day_});
    data.insert(data.begin(), begin);
    // A row ends where the next one begins, and the last one at the end of the day. The start
    // comes first and this end last, with the values between them.
    data.push_back(index + 1 < Count() ? At(index + 1).begin : end_);
    return data;
}

int CurrentInfoDataProvider::NearestRow() const {
    const double now = ClockAmongRows();
    const auto next = std::ranges::upper_bound(rows_, now, {}, &Row::begin);
    // Before the day, the last row is taken, or 0 if there are none. Otherwise it is the last row
    // that has begun: at 12:05 the one of 12:00, if no event came between.
    if (now < day_.Jd || next == rows_.begin()) return std::max(0, Count() - 1);
    return static_cast<int>(next - rows_.begin()) - 1;
}

// In bright nights a day's last light ends after midnight, and then it stands in the table of the next date.
std::vector<EventData> SunCurrentInfoDataProvider::Events(const SkyParams& day) const {
    const double before = TimeUtils::StartOfPreviousDay(day.Jd, day.TimeZone);
    // Events of the day before that do not reach into this day are dropped in Recalculate.
    return Figures().SunDataCalculator().ShortEventsData({before, day}, 3);
}

std::vector<double> SunCurrentInfoDataProvider::Values(const SkyParams& at) const {
    const auto& sun = Figures().SunDataCalculator();
    const Sky::PositionData position = sun.PositionData(at);
    return {position.Altitude, position.Azimuth, sun.ShadowLength(at)};
}

// A calculation finds one rise and one set. In the far north there may be another one before the next midnight.
std::vector<EventData> MoonCurrentInfoDataProvider::Events(const SkyParams& day) const {
    const auto& moon = Figures().MoonDataCalculator();
    std::vector<EventData> events = moon.ShortEventsData(day);
    // The second search starts half a day later. Recalculate drops what both have found and what
    // lies past midnight.
    std::ranges::copy(moon.ShortEventsData({day.Jd + 0.5, day}), std::back_inserter(events));
    return events;
}

std::vector<double> MoonCurrentInfoDataProvider::Values(const SkyParams& at) const {
    const auto& moon = Figures().MoonDataCalculator();
    const Sky::PositionData position = moon.PositionData(at);
    return {position.Altitude, position.Azimuth, moon.IlluminationPercent(at)};
}

std::vector<double> MilkyWayCurrentInfoDataProvider::Values(const SkyParams& at) const {
    const auto& milkyWay = Figures().MilkyWayDataCalculator();
    const Sky::PositionData position = milkyWay.PositionData(at);
    // All values of a row are numbers, so the sign carries the yes or no.
    return {position.Altitude, position.Azimuth, milkyWay.Visible(at) ? 1.0 : -1.0};
}

}  // namespace Tovu::Quenvar::UI::Tables
