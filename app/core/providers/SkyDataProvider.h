#pragma once

#include <memory>

#include "app/core/calculators/CalculatorFactory.h"

namespace Tovu::Quenvar {

// Where the screens get their figures: the calculators that all of them share, and the moment and place to ask about.
//
//   const SkyDataProvider& sky = *ServiceProvider::SkyDataProvider();
//   const double sunrise = sky.SunDataCalculator().RiseSet(sky.CurrentDayParam()).Rise;
//
// The shared calculators belong to the main thread; work on another one takes its own from the factory.
class SkyDataProvider {
public:
    const BasicCalculatorFactory& Factory() const { return factory_; }
    const BasicSunDataCalculator& SunDataCalculator() const { return *sun_; }
    const BasicMoonDataCalculator& MoonDataCalculator() const { return *moon_; }
    const BasicMilkyWayDataCalculator& MilkyWayDataCalculator() const { return *milkyWay_; }

    // The shown moment at the current place, and the beginning of its local day.
    SkyParams CurrentParam() const;
    SkyParams CurrentDayParam() const;

private:
    const CachedCalculatorFactory factory_;
    const std::unique_ptr<const BasicSunDataCalculator> sun_ = factory_.SunDataCalculator();
    const std::unique_ptr<const BasicMoonDataCalculator> moon_ = factory_.MoonDataCalculator();
    const std::unique_ptr<const BasicMilkyWayDataCalculator> milkyWay_ = factory_.MilkyWayDataCalculator();
};

}  // namespace Tovu::Quenvar
