/*
 * Works out how the Moon looks from a place, its phase and age, and the dates of new and full
 * moons. Its look is asked of the Moon object with the navigator, while phase, age and dates rest
 * on the ecliptic search, which takes the Earth and the Moon but no observer. The meridian
 * variants find the transit first and ask the plain method at that moment; the period variants
 * repeat the method for one day. Age remembers the lunar month it found last, so a const call can
 * change the calculator.
 */
#include "app/core/calculators/MoonDataCalculator.h"

#include <utility>

#include "app/core/calculators/PeriodLoop.h"
#include "app/core/calculators/SkyObjectConstructor.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/search/EclipticCalculator.h"
#include "sky/model/search/MoonObjectCalculator.h"

namespace Tovu::Quenvar {

using PositionDataCalculatorUtils::CalculationDaysPeriodLoop;

using Sky::MoonObjectCalculator::SynodicMonth;

BasicMoonDataCalculator::BasicMoonDataCalculator() : BasicMoonDataCalculator(SkyObjectConstructor::CreateMoon()) {}

// moon_ refers to the object that the base class shares ownership of, so it lasts as long as the
// calculator.
BasicMoonDataCalculator::BasicMoonDataCalculator(std::shared_ptr<const Sky::PlanetSolarObject> moon)
    : BasicPositionDataCalculator(moon), moon_(*moon), sun_(SkyObjectConstructor::CreateSun()) {}

double BasicMoonDataCalculator::IlluminationPercent(const SkyParams& param) const {
    return moon_.Illumination(*sun_, param.Jd, Navigator(param)) * 100;
}

double BasicMoonDataCalculator::IlluminationAngle(const SkyParams& param) const {
    return moon_.PhaseAngle(*sun_, param.Jd, Navigator(param));
}

double BasicMoonDataCalculator::Angle(const SkyParams& param) const {
    return Sky::MoonObjectCalculator::Angle(moon_, param.Jd, Navigator(param));
}

std::optional<SkyParams> BasicMoonDataCalculator::MeridianTime(const SkyParams& day) const {
    // Transit reports a day without one as 0, which must not pass for a date. Otherwise the result
    // takes the moment from jd and the rest from day.
    const double jd = Transit(day);
    return jd == 0 ? std::nullopt : std::optional(SkyParams(jd, day));
}

std::optional<double> BasicMoonDataCalculator::IlluminationPercentInMeridian(const SkyParams& day) const {
    const auto transit = MeridianTime(day);
    return transit ? std::optional(IlluminationPercent(*transit)) : std::nullopt;
}

std::optional<double> BasicMoonDataCalculator::IlluminationAngleInMeridian(const SkyParams& day) const {
    const auto transit = MeridianTime(day);
    return transit ? std::optional(IlluminationAngle(*transit)) : std::nullopt;
}

std::optional<double> BasicMoonDataCalculator::AngleInMeridian(const SkyParams& day) const {
    const auto transit = MeridianTime(day);
    return transit ? std::optional(Angle(*transit)) : std::nullopt;
}

Sky::MoonPhase BasicMoonDataCalculator::Phase(const SkyParams& param) const {
    // Looks at the span up to the same clock time on the next day, so the days of a period join
    // without gaps.
    return Sky::EclipticCalculator::Phase(Earth(), moon_, param.Jd, PositionDataCalculatorUtils::NextDay(param));
}

double BasicMoonDataCalculator::Age(const SkyParams& param) const {
    // Both bounds start at 0, an interval that holds no date, so the first call searches. The
    // upper bound is excluded: at the next new moon the age starts over.
    if (!(newMoon_ <= param.Jd && param.Jd < nextNewMoon_)) {
        newMoon_ = Sky::EclipticCalculator::NewMoonBefore(Earth(), moon_, param.Jd);
        // Needs newMoon_ from the line above. A mean month later is an estimate that the search
        // moves to the real new moon: after one at 100 it looks around 129.53. A date of 103 then
        // has the age 3.
        nextNewMoon_ = NearestWithAge(0, newMoon_ + SynodicMonth);
    }
    return param.Jd - newMoon_;
}

std::vector<double> BasicMoonDataCalculator::IlluminationPercent(const SkyParams& param, double period) const {
    return CalculationDaysPeriodLoop(param, period, [this](const SkyParams& day) { return IlluminationPercent(day); });
}

std::vector<double> BasicMoonDataCalculator::IlluminationAngle(const SkyParams& param, double period) const {
    return CalculationDaysPeriodLoop(param, period, [this](const SkyParams& day) { return IlluminationAngle(day); });
}

std::vector<std::optional<double>> BasicMoonDataCalculator::IlluminationPercentInMeridian(const SkyParams& param,
                                                                                          double period) const {
    // A day without a transit keeps its place as an empty entry, so the index still counts the
    // days from param.
    return CalculationDaysPeriodLoop(param, period,
                                     [this](const SkyParams& day) { return IlluminationPercentInMeridian(day); });
}

std::vector<std::optional<double>> BasicMoonDataCalculator::IlluminationAngleInMeridian(const SkyParams& param,
                                                                                        double period) const {
    return CalculationDaysPeriodLoop(param, period,
                                     [this](const SkyParams& day) { return IlluminationAngleInMeridian(day); });
}

std::vector<Sky::MoonPhase> BasicMoonDataCalculator::Phase(const SkyParams& param, double period) const {
    return CalculationDaysPeriodLoop(param, period, [this](const SkyParams& day) { return Phase(day); });
}

std::vector<double> BasicMoonDataCalculator::Age(const SkyParams& param, double period) const {
    // Days in order cost little, since Age searches again only when a day leaves the remembered
    // month.
    return CalculationDaysPeriodLoop(param, period, [this](const SkyParams& day) { return Age(day); });
}

double BasicMoonDataCalculator::Distance(const SkyParams& param, const Sky::PositionData& data) const {
    // The moment is data.Jd; param gives the place. The difference is in Earth radii, so a length
    // of 60 becomes about 382,000 km.
    return (data.Position - Navigator(param).Position(data.Jd)).Magnitude() * Astronomy::AstroConstants::EarthRadiusKM;
}

double BasicMoonDataCalculator::Magnitude(const SkyParams& param) const {
    return moon_.GetMagnitude(*sun_, param.Jd, Navigator(param));
}

double BasicMoonDataCalculator::AngularSize(const SkyParams& param) const {
    return moon_.AngularSize(param.Jd, Navigator(param)) * MathLib::MathEx::Rad2Deg;
}

// The nearest date can lie on either side of jd, so callers must expect one before it. An
// elongation of 0 degrees is the new moon, 180 the full one.
double BasicMoonDataCalculator::NearestWithAge(double degrees, double jd) const {
    return Sky::EclipticCalculator::NearestElongation(Earth(), moon_, degrees, jd);
}

std::vector<EventMoment> BasicMoonDataCalculator::LongEvents(double begin, double period) const {
    const double end = begin + period;
    std::vector<EventMoment> events;
    const auto add = [&](SkyEventType type, double age) {
        // Steps a mean month from the date just found, so the estimates don't drift. With begin
        // 100, period 60 and new moons at 95, 124.5, 154 and 183.5, the search starts at 95, which
        // is left out below, keeps the next two and stops at 183.5, past the end of 160.
        for (double jd = NearestWithAge(age, begin); jd <= end; jd = NearestWithAge(age, jd + SynodicMonth)) {
            if (jd >= begin) events.push_back({type, jd});
        }
    };
    add(SkyEventType::NewMoon, 0);
    add(SkyEventType::FullMoon, 180);
    return events;
}

}  // namespace Tovu::Quenvar
