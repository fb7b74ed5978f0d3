/*
 * Reckons where the periods of the day, hour and year lines begin and end, hands updates on to the
 * views drawn on them, and finds the event before or after the shown moment. Days and hours count
 * with a fixed length from their start, while years take their borders from the calendar. The
 * search relies on AllEvents giving events in the order of time. For years these come from
 * LongEventsOfAll, which keeps its last answer in a global.
 */
#include "app/timeline/decorations/TimeLineView.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "app/core/providers/ServiceProvider.h"
#include "app/timeline/decorations/EventColors.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"

namespace Tovu::Quenvar::UI {
namespace {

constexpr double kYear = 365.2425;

// Several parts of the year line ask for the same years one after the other.
struct LongEvents {
    SkyParams param;
    // With 0 here the first call for a longer span finds no match and does the work.
    double period = 0;
    std::vector<EventData> events;
};

double StartOfYear(double jd, const SkyParams& param) {
    return TimeUtils::StartOfYear(jd, param.TimeZone);
}

}  // namespace

double TimeLineView::CenterOfCurrentPeriod(const SkyParams& param) const {
    return StartOfCurrentPeriod(param) + SinglePeriod() / 2;
}

double TimeLineView::StartOfPrevPeriod(const SkyParams& param) const {
    return StartOfCurrentPeriod(param) - SinglePeriod();
}

double TimeLineView::FinishOfNextPeriod(const SkyParams& param) const {
    return StartOfCurrentPeriod(param) + 2 * SinglePeriod();
}

std::optional<double> TimeLineView::NextEvent(const SkyParams& param) const {
    const std::vector<EventData> events = AllEvents(param);
    // The minute's margin keeps an event just reached from being found again, so a further call
    // moves on.
    const auto found =
        std::ranges::find_if(events, [&](const EventData& event) { return event.Jd() > param.Jd + SkyParams::Minute; });
    return found != events.end() ? std::optional(found->Jd()) : std::nullopt;
}

std::optional<double> TimeLineView::PrevEvent(const SkyParams& param) const {
    const std::vector<EventData> events = AllEvents(param);
    // Read backwards, the first match is the latest one before.
    const auto backwards = events | std::views::reverse;
    const auto found = std::ranges::find_if(
        backwards, [&](const EventData& event) { return event.Jd() < param.Jd - SkyParams::Minute; });
    return found != backwards.end() ? std::optional(found->Jd()) : std::nullopt;
}

std::vector<EventData> TimeLineView::AllEvents(const SkyParams& param) const {
    return ServiceProvider::SkyDataProvider()->SunDataCalculator().ShortEventsData(DayBefore(param), kThreeDays);
}

void TimeLineView::UpdatePeriod(const SkyParams& param, double period, double singlePeriod) {
    for (const auto& view : timeViews) view->UpdatePeriod(param, period, singlePeriod);
}

void TimeLineView::UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) {
    for (const auto& view : timeViews) view->UpdateCenter(param, centerOfCurrentPeriod, singlePeriod);
}

// --- Day

double DayLineView::StartOfCurrentPeriod(const SkyParams& param) const {
    return TimeUtils::StartOfDay(param.Jd, param.TimeZone);
}

// --- Hour

double HourLineView::StartOfCurrentPeriod(const SkyParams& param) const {
    return TimeUtils::StartOfHour(param.Jd, param.TimeZone);
}

// --- Year

double YearLineView::StartOfCurrentPeriod(const SkyParams& param) const {
    return StartOfYear(param.Jd, param);
}

double YearLineView::CenterOfCurrentPeriod(const SkyParams& param) const {
    const double start = StartOfCurrentPeriod(param);
    // One and a half years on is about the middle of the next year: from 1 January 2026 that is 2
    // July 2027, whose year begins on 1 January 2027. The center lies halfway, 182.5 days after
    // the start.
    return (start + StartOfYear(start + 1.5 * kYear, param)) / 2;
}

double YearLineView::StartOfPrevPeriod(const SkyParams& param) const {
    // A day earlier is 31 December of the year before.
    return StartOfYear(StartOfCurrentPeriod(param) - 1, param);
}

double YearLineView::FinishOfNextPeriod(const SkyParams& param) const {
    // Aims at the middle of the year after next, so a leap day shifts nothing: for 2026 the result
    // is the start of 2028.
    return StartOfYear(StartOfCurrentPeriod(param) + 2.5 * kYear, param);
}

double YearLineView::RoundDeltaTime(double deltaJd) const {
    // Halves go to the even day: 0.5 gives 0 and 1.5 gives 2.
    return Engine::RoundHalfToEven(deltaJd);
}

std::vector<EventData> YearLineView::AllEvents(const SkyParams& param) const {
    // The start is the same for all moments of a year, so repeated searches there find the kept
    // answer.
    return LongEventsOfAll({StartOfPrevPeriod(param), param}, 3 * kYear);
}

std::vector<EventData> LongEventsOfAll(const SkyParams& param, double period) {
    auto& last = Engine::Global<LongEvents>();
    if (last.period == period && last.param == param) return last.events;
    const SkyDataProvider& sky = *ServiceProvider::SkyDataProvider();
    std::vector<EventData> events;
    const auto add = [&](const BasicPositionDataCalculator& body) {
        for (const auto& [type, jd] : body.LongEvents(param.Jd, period)) events.push_back({type, {.Jd = jd}});
    };
    add(sky.SunDataCalculator());
    add(sky.MoonDataCalculator());
    // The Moon's events were added after the Sun's, but NextEvent and PrevEvent need one common
    // order.
    std::ranges::sort(events, {}, &EventData::Jd);
    last = {param, period, events};
    return events;
}

}  // namespace Tovu::Quenvar::UI
