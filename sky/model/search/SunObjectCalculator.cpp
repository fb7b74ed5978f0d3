/*
 * Finds the Sun's twilights, golden and blue hours, rise and set, and the moonless part of a
 * night. The phase search yields bare times, from which positions are computed in a second step
 * where a caller wants them. Throughout, a time of 0 means that the event does not happen, and it
 * is carried along as such. Total darkness builds on the astronomical twilights of two
 * neighbouring days and then follows the Moon's crossings of the horizon.
 */
#include "sky/model/search/SunObjectCalculator.h"

#include <algorithm>
#include <utility>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/search/SunlightPhaseCalculator.h"

namespace Tovu::Sky::SunObjectCalculator {

namespace {

using SkyObjectCalculator::Second;

// Only the date of `day` is used; the place comes from the navigator, so the two must agree.
MorningEveningPeriodTime Times(const SunSolarObject& sun, const SkyParams& day, const INavigator& navigator,
                               SunlightPhase morning, SunlightPhase evening) {
    const auto find = [&](SunlightPhase phase) {
        return SunlightPhaseCalculator::GetTodaySunlightPhasesInfo(sun, day.Jd, navigator, phase);
    };
    const SunlightPhaseTime m = find(morning), e = find(evening);
    return {m.StartDate, m.EndDate, e.StartDate, e.EndDate};
}

PositionData PositionAt(const SunSolarObject& sun, double jd, const INavigator& navigator) {
    // An event that does not happen gives an empty record whose Jd is 0, which callers can test,
    // instead of a position computed for Julian date 0.
    return jd == 0 ? PositionData{} : PositionData::GetPositionData(sun, jd, navigator);
}

MorningEveningPeriodData Positions(const SunSolarObject& sun, const MorningEveningPeriodTime& times,
                                   const INavigator& navigator) {
    return {PositionAt(sun, times.MorningStartJd, navigator), PositionAt(sun, times.MorningFinishJd, navigator),
            PositionAt(sun, times.EveningStartJd, navigator), PositionAt(sun, times.EveningFinishJd, navigator)};
}

// The Sun may stay between the bounds from morning to evening.
MorningEveningPeriodData Merged(const SunSolarObject& sun, MorningEveningPeriodTime times,
                                const INavigator& navigator) {
    // Such a period has a morning start and an evening finish but nothing between. The swap moves
    // the finish to the morning and its 0 to the evening: start 0.3 and finish 0.7 of a day become
    // a morning from 0.3 to 0.7 and an empty evening.
    if (times.MorningStartJd > 0 && times.MorningFinishJd == 0 && times.EveningStartJd == 0) {
        std::swap(times.MorningFinishJd, times.EveningFinishJd);
    }
    return Positions(sun, times, navigator);
}

}  // namespace

MorningEveningPeriodData BlueHour(const SunSolarObject& sun, const SkyParams& day, const INavigator& navigator) {
    return Merged(sun, Times(sun, day, navigator, SunlightPhase::BlueHourMorning, SunlightPhase::BlueHourEvening),
                  navigator);
}

MorningEveningPeriodData GoldenHour(const SunSolarObject& sun, const SkyParams& day, const INavigator& navigator) {
    return Merged(sun, Times(sun, day, navigator, SunlightPhase::GoldenHourMorning, SunlightPhase::GoldenHourEvening),
                  navigator);
}

MorningEveningPeriodTime CivilTwilightTimePeriod(const SunSolarObject& sun, const SkyParams& day,
                                                 const INavigator& navigator) {
    return Times(sun, day, navigator, SunlightPhase::CivilTwilightMorning, SunlightPhase::CivilTwilightEvening);
}

MorningEveningPeriodTime NauticalTwilightTimePeriod(const SunSolarObject& sun, const SkyParams& day,
                                                    const INavigator& navigator) {
    return Times(sun, day, navigator, SunlightPhase::NauticalTwilightMorning, SunlightPhase::NauticalTwilightEvening);
}

MorningEveningPeriodTime AstronomicalTwilightTimePeriod(const SunSolarObject& sun, const SkyParams& day,
                                                        const INavigator& navigator) {
    return Times(sun, day, navigator, SunlightPhase::AstronomicalTwilightMorning,
                 SunlightPhase::AstronomicalTwilightEvening);
}

MorningEveningPeriodData CivilTwilight(const SunSolarObject& sun, const SkyParams& day, const INavigator& navigator) {
    return Positions(sun, CivilTwilightTimePeriod(sun, day, navigator), navigator);
}

MorningEveningPeriodData NauticalTwilight(const SunSolarObject& sun, const SkyParams& day,
                                          const INavigator& navigator) {
    return Positions(sun, NauticalTwilightTimePeriod(sun, day, navigator), navigator);
}

MorningEveningPeriodData AstronomicalTwilight(const SunSolarObject& sun, const SkyParams& day,
                                              const INavigator& navigator) {
    return Positions(sun, AstronomicalTwilightTimePeriod(sun, day, navigator), navigator);
}

RiseSetData RiseSet(const SunSolarObject& sun, const SkyParams& day, const INavigator& navigator) {
    // The search starts from the highest point, so each half day on either side holds one half of
    // the Sun's arc.
    const double transit = SunlightPhaseCalculator::Transit(sun, day.Jd, navigator);
    const auto search = [&](double to) {
        return SkyObjectCalculator::NextCrossZeroTime(sun, navigator, transit, to, false);
    };
    // The first search runs backwards in time from the transit. Either result is 0 if the Sun does
    // not cross the horizon in that half.
    const double before = search(transit - 0.5), after = search(transit + 0.5);
    // Near the poles the Sun may stand lower at noon than the midnight before: then it has set on the way.
    const bool isUp = sun.GetCorrectedAltitude(transit, navigator) > 0;
    // Rise comes first, then set. With the Sun up at transit, the crossing before it is the rise;
    // with the Sun down, that crossing is the set and the one after is the rise.
    return {isUp ? before : after, isUp ? after : before, transit};
}

std::optional<TimePeriodInterval> TotalDarknessTimePeriod(const SunSolarObject& sun, const SolarObject& moon,
                                                          const SkyParams& now, const INavigator& navigator) {
    const auto twilight = [&](double startOfDay) {
        // Another day's start, with the place and zone of `now`.
        return AstronomicalTwilightTimePeriod(sun, {startOfDay, now}, navigator);
    };
    const MorningEveningPeriodTime today = twilight(TimeUtils::StartOfDay(now.Jd, now.TimeZone));
    // Chooses the night. At 2:00 with dawn at 4:00 it is the one that began yesterday evening; at
    // 5:00 it is the coming one. Without a dawn today the start is 0, the test fails, and the
    // coming night is taken.
    const bool beforeDawn = now.Jd < today.MorningStartJd;
    const double nightStart = beforeDawn ? twilight(TimeUtils::StartOfPreviousDay(now.Jd, now.TimeZone)).EveningFinishJd
                                         : today.EveningFinishJd;
    const double nightEnd =
        beforeDawn ? today.MorningStartJd : twilight(TimeUtils::StartOfNextDay(now.Jd, now.TimeZone)).MorningStartJd;
    // If either bound is absent, there is no astronomical night to report.
    if (nightStart == 0 || nightEnd == 0) return std::nullopt;

    // Far north the Moon stays up, or down, for days.
    const auto crossing = [&](double from) {
        return SkyObjectCalculator::NextCrossZeroTime(moon, navigator, from, nightEnd, false);
    };
    const bool isUp = moon.GetCorrectedAltitude(nightStart, navigator) > 0;
    // With the Moon up at nightfall, darkness waits for the first crossing, which is its setting.
    const double darkStart = isUp ? crossing(nightStart) : nightStart;
    // The Moon does not set before the night ends.
    if (darkStart == 0) return std::nullopt;
    // The Moon is down from here, so the next crossing is a rise. The added second keeps the
    // search from finding the setting at `darkStart` again.
    const double moonRise = crossing(darkStart + Second);
    // Once the Moon has risen, the dark part of this night is over for the given moment.
    if (moonRise != 0 && now.Jd > moonRise) return std::nullopt;
    // For a night from 20:00 to 4:00 with the Moon setting at 22:00 and not rising again, this
    // gives 22:00 to 4:00.
    return TimePeriodInterval{darkStart, moonRise != 0 ? moonRise : nightEnd};
}

std::optional<DataPeriodInterval> TotalDarkness(const SunSolarObject& sun, const SolarObject& moon,
                                                const SkyParams& now, const INavigator& navigator) {
    const auto dark = TotalDarknessTimePeriod(sun, moon, now, navigator);
    if (!dark) return std::nullopt;
    // The positions are those of the Sun, not the Moon, at both ends of the darkness.
    return DataPeriodInterval{PositionAt(sun, dark->StartJd, navigator), PositionAt(sun, dark->EndJd, navigator)};
}

}  // namespace Tovu::Sky::SunObjectCalculator
