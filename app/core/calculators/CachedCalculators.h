#pragma once

#include <array>
#include <memory>
#include <vector>

#include "app/core/calculators/MilkyWayDataCalculator.h"
#include "app/core/calculators/ResultCache.h"
#include "app/core/calculators/SunDataCalculator.h"

// Calculators that work out a day once, however often a screen asks for it.
namespace Tovu::Quenvar {

class CachedSunDataCalculator : public BasicSunDataCalculator {
public:
    RiseSetData RiseSet(const SkyParams& day) const override;
    MorningEveningPeriodData LightPhase(Light light, const SkyParams& day) const override;
    // Day by day, each at the same time.
    std::vector<RiseSetData> RiseSet(const SkyParams& param, double period) const override;
    std::vector<MorningEveningPeriodData> LightPhase(Light light, const SkyParams& param, double period) const override;
    using BasicSunDataCalculator::ShortEventsData;
    std::vector<EventData> ShortEventsData(const SkyParams& param, double period) const override;

private:
    mutable ResultCache<RiseSetData> riseSets_;
    mutable std::array<ResultCache<MorningEveningPeriodData>, 5> lightPhases_;
    mutable ResultCache<std::vector<EventData>> shortEvents_;
};

class CachedMilkyWayDataCalculator : public BasicMilkyWayDataCalculator {
public:
    std::vector<VisibilityPart> VisibilityParts(const SkyParams& day) const override;
    using BasicMilkyWayDataCalculator::Visibility;
    // Of the local day that contains the date.
    RiseSetData Visibility(const SkyParams& param) const override;

private:
    mutable ResultCache<std::vector<VisibilityPart>> parts_;
};

}  // namespace Tovu::Quenvar
