#include "app/tables/CurrentInfoDataProviders.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "astronomy/mechanics/time/TimeUtils.h"

namespace Tovu::Quenvar::UI::Tables {
namespace {

constexpr int kRowsADay = 144;

const SkyDataProvider& Figures() {
    return *ServiceProvider::SkyDataProvider();
}

}  // namespace

void CurrentInfoDataProvider::Recalculate() {
    day_ = Figures().CurrentDayParam();
    end_ = TimeUtils::StartOfNextDay(day_.Jd, day_.TimeZone);
    rows_.clear();
    for (const EventData& event : Events(day_)) {
        if (event.Jd() >= day_.Jd && event.Jd() < end_) rows_.push_back({event.Jd(), event.Type});
    }
    for (int i = 0; day_.Jd + (i + 0.5) / kRowsADay < end_; ++i) {
        rows_.push_back({day_.Jd + static_cast<double>(i) / kRowsADay, std::nullopt});
    }
    std::ranges::stable_sort(rows_, {}, &Row::begin);
}

std::vector<double> CurrentInfoDataProvider::GetData(int index) const {
    const double begin = At(index).begin;
    std::vector<double> data = Values({begin, day_});
    data.insert(data.begin(), begin);
    data.push_back(index + 1 < Count() ? At(index + 1).begin : end_);
    return data;
}

int CurrentInfoDataProvider::NearestRow() const {
    const double now = ServiceProvider::TimeProvider()->Jd();
    const auto next = std::ranges::upper_bound(rows_, now, {}, &Row::begin);
    if (now < day_.Jd || next == rows_.begin()) return std::max(0, Count() - 1);
    return static_cast<int>(next - rows_.begin()) - 1;
}

// In bright nights a day's last light ends after midnight, and then it stands in the table of the next date.
std::vector<EventData> SunCurrentInfoDataProvider::Events(const SkyParams& day) const {
    const double before = TimeUtils::StartOfPreviousDay(day.Jd, day.TimeZone);
    std::vector<EventData> events = Figures().SunDataCalculator().ShortEventsData({before, day}, 3);
    const auto isSame = [](const EventData& a, const EventData& b) {
        return a.Type == b.Type && std::abs(a.Jd() - b.Jd()) < SkyParams::Minute;
    };
    std::ranges::sort(events, {}, [](const EventData& event) { return std::pair(event.Type, event.Jd()); });
    events.erase(std::ranges::unique(events, isSame).begin(), events.end());
    return events;
}

std::vector<double> SunCurrentInfoDataProvider::Values(const SkyParams& at) const {
    const auto& sun = Figures().SunDataCalculator();
    const Sky::PositionData position = sun.PositionData(at);
    return {position.Altitude, position.Azimuth, sun.ShadowLength(at)};
}

std::vector<EventData> MoonCurrentInfoDataProvider::Events(const SkyParams& day) const {
    return Figures().MoonDataCalculator().ShortEventsData(day);
}

std::vector<double> MoonCurrentInfoDataProvider::Values(const SkyParams& at) const {
    const auto& moon = Figures().MoonDataCalculator();
    const Sky::PositionData position = moon.PositionData(at);
    return {position.Altitude, position.Azimuth, moon.IlluminationPercent(at)};
}

std::vector<double> MilkyWayCurrentInfoDataProvider::Values(const SkyParams& at) const {
    const auto& milkyWay = Figures().MilkyWayDataCalculator();
    const Sky::PositionData position = milkyWay.PositionData(at);
    return {position.Altitude, position.Azimuth, milkyWay.Visible(at) ? 1.0 : -1.0};
}

}  // namespace Tovu::Quenvar::UI::Tables
