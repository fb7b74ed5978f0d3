#pragma once

#include <memory>

#include "app/core/calculators/MilkyWayDataCalculator.h"
#include "app/core/calculators/MoonDataCalculator.h"
#include "app/core/calculators/SunDataCalculator.h"
#include "sky/catalog/records/SkyObjectType.h"

namespace Tovu::Quenvar {

// Makes the calculators, each with bodies of its own: it may go to another thread.
class BasicCalculatorFactory {
public:
    virtual ~BasicCalculatorFactory() = default;

    virtual std::unique_ptr<BasicSunDataCalculator> SunDataCalculator() const;
    virtual std::unique_ptr<BasicMilkyWayDataCalculator> MilkyWayDataCalculator() const;
    std::unique_ptr<BasicMoonDataCalculator> MoonDataCalculator() const;
    // By the key of the catalogue: the Sun (Planet, 0), the Moon (Planet, 31) and the centre of the Milky Way
    // (DeepSpace, 1000000). Throws std::invalid_argument for all others.
    std::unique_ptr<BasicPositionDataCalculator> PositionDataCalculator(Sky::SkyObjectType type, int id) const;
};

// The same calculators, but those of the Sun and the Milky Way remember the days that they were asked about.
class CachedCalculatorFactory : public BasicCalculatorFactory {
public:
    std::unique_ptr<BasicSunDataCalculator> SunDataCalculator() const override;
    std::unique_ptr<BasicMilkyWayDataCalculator> MilkyWayDataCalculator() const override;
};

}  // namespace Tovu::Quenvar
