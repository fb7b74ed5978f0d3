/*
 * Works out the Sun's rise, set, day length, shadow, light phases and seasons for a place and a
 * date. Most answers hand the Sun, the parameters and a navigator set to that place to the sky
 * library's calculators. What is built on top is mainly the handling of midnight: day length and
 * the light of short nights borrow from the day before or the day after. A date of 0 means that
 * something does not happen, and has to be tested before any arithmetic.
 */
#include "app/core/calculators/SunDataCalculator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "app/core/calculators/PeriodLoop.h"
#include "app/core/calculators/SkyObjectConstructor.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "mathlib/MathEx.h"
#include "sky/model/search/EclipticCalculator.h"
#include "sky/model/search/SunObjectCalculator.h"
#include "sky/model/search/SunlightPhaseCalculator.h"

namespace Tovu::Quenvar {

using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;
using PositionDataCalculatorUtils::CalculationPeriodLoop;
using Sky::SunlightPhase;
using Sky::SunlightPhaseTime;

BasicSunDataCalculator::BasicSunDataCalculator() : BasicSunDataCalculator(SkyObjectConstructor::CreateSun()) {}

// The base is initialised first and gets a copy of the pointer, so it is still valid when sun_ is
// bound to the same object.
BasicSunDataCalculator::BasicSunDataCalculator(std::shared_ptr<const Sky::SunSolarObject> sun)
    : BasicPositionDataCalculator(sun), sun_(*sun) {}

MathLib::QuaternionD BasicSunDataCalculator::NavigatorLookRotation(const SkyParams& param) const {
    return Navigator(param).LookRotation(param.Jd);
}

RiseSetData BasicSunDataCalculator::RiseSet(const SkyParams& day) const {
    return Sky::SunObjectCalculator::RiseSet(sun_, day, Navigator(day));
}

double BasicSunDataCalculator::DayLength(const SkyParams& day) const {
    const RiseSetData data = RiseSet(day);
    // With neither a rise nor a set the Sun stays on one side of the horizon, so one altitude
    // decides between a full day and none.
    if (data.Rise == 0 && data.Set == 0) return RiseSetCorrectedAltitude(day) > 0 ? 1 : 0;
    // The plain case: a rise at 0.25 and a set at 0.75 of the day give 0.5.
    if (data.Rise != 0 && data.Set > data.Rise) return data.Set - data.Rise;
    // Where the light of half a year begins or ends, it does so at midnight; the evening before may end after that.
    const double set =
        data.Set == 0 ? RiseSet({TimeUtils::StartOfPreviousDay(day.Jd, day.TimeZone), day}).Set : data.Set;
    // The light after midnight and the light from the rise to the next midnight are added. For a
    // day that begins at 100, with a set at 100.05 and a rise at 100.10, that is 0.05 + 0.90 =
    // 0.95. A set before the day began, or none at all, counts as 0 instead of shortening the
    // result.
    const double untilSet = std::max(set - day.Jd, 0.0);
    const double sinceRise = data.Rise == 0 ? 0 : PositionDataCalculatorUtils::NextDay(day) - data.Rise;
    return std::min(untilSet + sinceRise, 1.0);
}

double BasicSunDataCalculator::DayLengthIncreasing(const SkyParams& day) const {
    return DayLength(day) - DayLength({TimeUtils::StartOfPreviousDay(day.Jd, day.TimeZone), day});
}

double BasicSunDataCalculator::ShadowLength(const SkyParams& param) const {
    // The cotangent of the altitude: 1 at 45°, about 1.73 at 30°. Below the horizon it is
    // negative, and at exactly 0° infinite, so the range check turns both into 0.
    const double length = 1 / std::tan(PositionData(param).Altitude * Deg2Rad);
    return length > 0 && length < 100 ? length : 0;
}

double BasicSunDataCalculator::Magnitude(const SkyParams& param) const {
    return sun_.GetMagnitude(sun_, param.Jd, Navigator(param));
}

double BasicSunDataCalculator::AngularSize(const SkyParams& param) const {
    return sun_.AngularSize(param.Jd, Navigator(param)) * Rad2Deg;
}

MorningEveningPeriodData BasicSunDataCalculator::LightPhase(Light light, const SkyParams& day) const {
    namespace Sun = Sky::SunObjectCalculator;
    // The order must be that of the enum Light, whose value is the index.
    static constexpr auto calculations = std::to_array(
        {&Sun::BlueHour, &Sun::GoldenHour, &Sun::CivilTwilight, &Sun::NauticalTwilight, &Sun::AstronomicalTwilight});
    return calculations[static_cast<std::size_t>(light)](sun_, day, Navigator(day));
}

std::vector<MorningEveningPeriodData> BasicSunDataCalculator::LightPhase(Light light, const SkyParams& param,
                                                                         double period) const {
    // Goes through the virtual calculation for one day, so an override of that also shapes the
    // whole period.
    const auto calculate = [&](const SkyParams& day) { return LightPhase(light, day); };
    if (light == Light::GoldenHour) return CalculationPeriodLoop(param, period, calculate);
    // From evening to evening.
    return CalculationPeriodLoop(param, period, calculate,
                                 [](const MorningEveningPeriodData& data) { return data.EveningFinish.Jd; });
}

MorningEveningPeriodData BasicSunDataCalculator::ThroughMidnight(Light light, const SkyParams& day) const {
    MorningEveningPeriodData data = LightPhase(light, day);
    // A finish without a start means that the light was already there at midnight, so it began on
    // the evening before. When both are missing the phase does not come, and stays 0.
    if (data.MorningStart.Jd == 0 && data.MorningFinish.Jd != 0) {
        const SkyParams before(TimeUtils::StartOfPreviousDay(day.Jd, day.TimeZone), day);
        data.MorningStart = LightPhase(light, before).EveningStart;
    }
    if (data.EveningFinish.Jd == 0 && data.EveningStart.Jd != 0) {
        // The evening is closed by the morning finish of the next day: light that starts at 22:30
        // may end at 01:30. The second try looks from six hours before that midnight; if it finds
        // nothing either, the finish stays 0.
        const double next = PositionDataCalculatorUtils::NextDay(day);
        data.EveningFinish = LightPhase(light, {next, day}).MorningFinish;
        // Where the clocks are far behind the Sun, it may end before midnight, and then it is no light of the next day.
        if (data.EveningFinish.Jd == 0) data.EveningFinish = LightPhase(light, {next - 0.25, day}).MorningFinish;
    }
    return data;
}

std::vector<EventData> BasicSunDataCalculator::ShortEventsData(const SkyParams& param, double period) const {
    // Each row picks the one end of a phase that makes an event. In the morning twilights count by
    // their start, blue and golden hour by their end; in the evening it is the other way round.
    static constexpr struct {
        SkyEventType type;
        SunlightPhase phase;
        double SunlightPhaseTime::*date;
    } changes[] = {
        {SkyEventType::AstronomicalTwilightMorningBegin, SunlightPhase::AstronomicalTwilightMorning,
         &SunlightPhaseTime::StartDate},
        {SkyEventType::NauticalTwilightMorningBegin, SunlightPhase::NauticalTwilightMorning,
         &SunlightPhaseTime::StartDate},
        {SkyEventType::CivilTwilightMorningBegin, SunlightPhase::CivilTwilightMorning, &SunlightPhaseTime::StartDate},
        {SkyEventType::BlueHourMorningEnd, SunlightPhase::BlueHourMorning, &SunlightPhaseTime::EndDate},
        {SkyEventType::GoldenHourMorningEnd, SunlightPhase::GoldenHourMorning, &SunlightPhaseTime::EndDate},
        {SkyEventType::GoldenHourEveningBegin, SunlightPhase::GoldenHourEvening, &SunlightPhaseTime::StartDate},
        {SkyEventType::BlueHourEveningBegin, SunlightPhase::BlueHourEvening, &SunlightPhaseTime::StartDate},
        {SkyEventType::CivilTwilightEveningEnd, SunlightPhase::CivilTwilightEvening, &SunlightPhaseTime::EndDate},
        {SkyEventType::NauticalTwilightEveningEnd, SunlightPhase::NauticalTwilightEvening, &SunlightPhaseTime::EndDate},
        {SkyEventType::AstronomicalTwilightEveningEnd, SunlightPhase::AstronomicalTwilightEvening,
         &SunlightPhaseTime::EndDate},
    };
    std::vector<EventData> events = BasicPositionDataCalculator::ShortEventsData(param, period);
    for (const Sky::SunlightPhasesInfo& day :
         Sky::SunlightPhaseCalculator::AllSunlightPhasesTimeCalc(sun_, param.Jd, period, Navigator(param))) {
        for (const auto& change : changes) {
            // A phase that does not occur on that day is empty and adds no event.
            if (const auto& time = day[change.phase]) events.push_back(Event(change.type, param, *time.*change.date));
        }
    }
    // Has to come before the callers see the list, since a date of 0 would otherwise be sorted to
    // the front as a real event.
    std::erase_if(events, [](const EventData& event) { return event.Jd() == 0; });
    // The phases were appended behind all the rises, sets and transits, so the two groups still
    // have to be merged by time.
    std::ranges::sort(events, {}, &EventData::Jd);
    return events;
}

std::vector<EventMoment> BasicSunDataCalculator::LongEvents(double begin, double period) const {
    constexpr double tropicalYear = 365.24236111;
    const auto utc = [](int month, int day, int hour, int minute) {
        return Astronomy::AstroDate(2000, month, day, hour, minute, 0, {}).JulianDate();
    };
    // Spring has to stay the first row: the count of years below starts from its date.
    static const struct {
        SkyEventType type;
        double longitude;
        double jd;
    } seasons2000[] = {
        {SkyEventType::SpringEquinox, 0, utc(3, 20, 7, 35)},
        {SkyEventType::AutumnalEquinox, 180, utc(9, 22, 17, 27)},
        {SkyEventType::SummerSolstice, 90, utc(6, 21, 1, 48)},
        {SkyEventType::WinterSolstice, 270, utc(12, 21, 13, 37)},
    };
    // The seasons differ from year to year by some minutes, and grow and shrink with the centuries.
    const auto exact = [this](double jd, double longitude) {
        for (int i = 0; i < 3; ++i) {
            // Each round moves the date by the angle still missing, at the Sun's mean speed. Its
            // true speed varies, so a single step would leave an error that the next ones reduce.
            const double missing = longitude - Sky::EclipticCalculator::SunLongitude(Earth(), jd);
            // The remainder takes the short way round the circle. For a target of 0° and a
            // longitude of 359.5° it makes +0.5° out of -359.5°, a step of about 0.51 days forward
            // instead of almost a year back.
            jd += std::remainder(missing, 360) / 360 * tropicalYear;
        }
        return jd;
    };
    const double end = begin + period;
    // Whole years since the spring of 2000, negative before it, so a round of the loop runs from
    // spring to winter.
    const auto year = [&](double jd) { return std::floor((jd - seasons2000[0].jd) / tropicalYear); };
    std::vector<EventMoment> events;
    // The next spring may come a little early.
    for (double y = year(begin); y <= year(end) + 1; ++y) {
        for (const auto& [type, longitude, jd2000] : seasons2000) {
            const double jd = exact(jd2000 + tropicalYear * y, longitude);
            // The rounds cover more than the period. From October 2000 on, round 0 still yields
            // that year's spring, summer and autumn, which are dropped here, while its winter
            // stays.
            if (begin <= jd && jd <= end) events.push_back({type, jd});
        }
    }
    return events;
}

}  // namespace Tovu::Quenvar
