/*
 * Makes calculators for the Sun, the Moon and the core of the Milky Way, a new one at each call.
 * The cached factory replaces the makers for the Sun and the Milky Way. The lookup by catalogue
 * key goes through these virtual makers, so on the cached factory it hands out cached calculators
 * too.
 */
#include "app/core/calculators/CalculatorFactory.h"

#include <stdexcept>

#include "app/core/calculators/CachedCalculators.h"

namespace Tovu::Quenvar {

std::unique_ptr<BasicSunDataCalculator> BasicCalculatorFactory::SunDataCalculator() const {
    return std::make_unique<BasicSunDataCalculator>();
}

std::unique_ptr<BasicMilkyWayDataCalculator> BasicCalculatorFactory::MilkyWayDataCalculator() const {
    return std::make_unique<BasicMilkyWayDataCalculator>();
}

std::unique_ptr<BasicMoonDataCalculator> BasicCalculatorFactory::MoonDataCalculator() const {
    return std::make_unique<BasicMoonDataCalculator>();
}

std::unique_ptr<BasicPositionDataCalculator> BasicCalculatorFactory::PositionDataCalculator(Sky::SkyObjectType type,
                                                                                            int id) const {
    // Type and id must both match: DeepSpace with id 0 is not the Sun and runs on to the
    // exception.
    if (type == Sky::SkyObjectType::Planet && id == 0) return SunDataCalculator();
    if (type == Sky::SkyObjectType::Planet && id == 31) return MoonDataCalculator();
    if (type == Sky::SkyObjectType::DeepSpace && id == 1000000) return MilkyWayDataCalculator();
    throw std::invalid_argument("BasicCalculatorFactory.PositionDataCalculator: no calculator for this object");
}

std::unique_ptr<BasicSunDataCalculator> CachedCalculatorFactory::SunDataCalculator() const {
    return std::make_unique<CachedSunDataCalculator>();
}

std::unique_ptr<BasicMilkyWayDataCalculator> CachedCalculatorFactory::MilkyWayDataCalculator() const {
    return std::make_unique<CachedMilkyWayDataCalculator>();
}

}  // namespace Tovu::Quenvar
