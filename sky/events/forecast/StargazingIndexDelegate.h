/*
 * Adapts a calculator to the interface through which a night is rated.
 */
#pragma once

#include <memory>

#include "sky/events/calendar/Calculator.h"
#include "sky/events/forecast/StargazingIndex.h"

namespace Tovu::Sky::SkyCalculator {

// The sky over the place of a calculator.
class StargazingIndexDelegate : public IStargazingIndexDelegate {
public:
    // The calculator must not be null, as the methods use it without a check.
    explicit StargazingIndexDelegate(std::shared_ptr<SkyCalculator::Calculator> calculator)
        : calculator_(std::move(calculator)) {}

    // Constness ends at the pointer: a const delegate still hands out a calculator that can be
    // changed.
    SkyCalculator::Calculator& Calculator() const { return *calculator_; }

    double LocalNightJD() const override;
    const LocationService::Location& Location() const override { return calculator_->Location(); }
    double MoonPhase(double jd) const override { return calculator_->CalcMoonPhase(jd); }
    std::vector<int> PlanetNumsAboveHorizon(const std::vector<int>& planets, double jd) const override;
    RiseSet SunRiseSetTime(double jd) const override;
    bool IsSunUp(double jd) const override;

private:
    // Shared, so the calculator lives at least as long as this object.
    std::shared_ptr<SkyCalculator::Calculator> calculator_;
};

}  // namespace Tovu::Sky::SkyCalculator
