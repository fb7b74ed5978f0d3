#pragma once

#include <memory>
#include <vector>

#include "app/core/calculators/PositionDataCalculator.h"
#include "mathlib/QuaternionD.h"
#include "sky/model/bodies/PlanetSolarObject.h"
#include "sky/model/search/SunlightPhase.h"

namespace Tovu::Quenvar {

using Sky::MorningEveningPeriodData;

// The Sun's day: its way, its light and its shadows.
class BasicSunDataCalculator : public BasicPositionDataCalculator {
public:
    BasicSunDataCalculator();

    // From the observer's local axes.
    MathLib::QuaternionD NavigatorLookRotation(const SkyParams& param) const;

    using BasicPositionDataCalculator::RiseSet;
    // Around the day's highest point, which always comes; the set may fall into the next date.
    RiseSetData RiseSet(const SkyParams& day) const override;
    using BasicPositionDataCalculator::RiseSetOrdered;
    RiseSetData RiseSetOrdered(const SkyParams& day) const override { return RiseSet(day); }

    // In days, and how much longer than the day before.
    double DayLength(const SkyParams& day) const;
    double DayLengthIncreasing(const SkyParams& day) const;
    // Of something of length 1; 0 while there is no sunlight or the shadow is longer than 100.
    double ShadowLength(const SkyParams& param) const;
    double Magnitude(const SkyParams& param) const;
    // Degrees.
    double AngularSize(const SkyParams& param) const;

    // The light of a morning and an evening. What does not come has the date 0.
    enum class Light { BlueHour, GoldenHour, CivilTwilight, NauticalTwilight, AstronomicalTwilight };
    virtual MorningEveningPeriodData LightPhase(Light light, const SkyParams& day) const;
    virtual std::vector<MorningEveningPeriodData> LightPhase(Light light, const SkyParams& param, double period) const;

    // In short nights these two may last through midnight: then they begin on the day before, or end on the next one.
    auto BlueHour(const SkyParams& day) const { return ThroughMidnight(Light::BlueHour, day); }
    auto GoldenHour(const SkyParams& day) const { return ThroughMidnight(Light::GoldenHour, day); }
    auto CivilTwilight(const SkyParams& day) const { return LightPhase(Light::CivilTwilight, day); }
    auto NauticalTwilight(const SkyParams& day) const { return LightPhase(Light::NauticalTwilight, day); }
    auto AstronomicalTwilight(const SkyParams& day) const { return LightPhase(Light::AstronomicalTwilight, day); }

    // Also where the light changes; only what happens, in the order of time.
    using BasicPositionDataCalculator::ShortEventsData;
    std::vector<EventData> ShortEventsData(const SkyParams& param, double period) const override;
    // The equinoxes and solstices: year by year, the equinoxes first.
    std::vector<EventMoment> LongEvents(double begin, double period) const override;

private:
    explicit BasicSunDataCalculator(std::shared_ptr<const Sky::SunSolarObject> sun);
    MorningEveningPeriodData ThroughMidnight(Light light, const SkyParams& day) const;

    const Sky::SunSolarObject& sun_;
};

}  // namespace Tovu::Quenvar
