#pragma once

#include <functional>
#include <utility>

#include "mathlib/SplineD.h"

namespace Tovu::MathLib {

// A SplineD for a function in single precision, whose curves may miss it by a hundredth.
class Spline {
public:
    using Function = std::function<Engine::Vector3(double)>;

    explicit Spline(Function function) : spline_(std::move(function)) {
        spline_.SetEpsilon(0.01);
        spline_.SetHashLimit(5000);
    }

    void SetStep(double step) { spline_.SetStep(step); }
    double Step() const { return spline_.Step(); }

    Engine::Vector3 GetValue(double t) { return Engine::Vector3(spline_.GetValue(t)); }

private:
    SplineD spline_;
};

}  // namespace Tovu::MathLib
