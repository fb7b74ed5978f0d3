/*
 * Adds the positions of two bodies so that they act as one, such as a motion about a centre that
 * itself moves. Both are asked anew at each call, and nothing is cached.
 */
#pragma once

#include <algorithm>
#include <memory>
#include <utility>

#include "astronomy/mechanics/bodies/BaseBodyMath.h"

namespace Tovu::Astronomy {

// The sum of two motions, for as long as both are known.
class SuperpositionBodyMath : public BaseBodyMath {
public:
    SuperpositionBodyMath(std::shared_ptr<const IBodyMath> parentBody, std::shared_ptr<const IBodyMath> childBody)
        : parentBody_(std::move(parentBody)), childBody_(std::move(childBody)) {
        // The later start and the earlier end leave the span both cover: 1900 to 2100 with 1950 to
        // 2200 gives 1950 to 2100. Spans that do not meet give a minimum above the maximum.
        minValidDate_ = std::max(parentBody_->MinValidDate(), childBody_->MinValidDate());
        maxValidDate_ = std::min(parentBody_->MaxValidDate(), childBody_->MaxValidDate());
        curvature_ = 10000;
    }

    MathLib::Vector3D GetPosition(double jd) const override {
        return parentBody_->GetPosition(jd) + childBody_->GetPosition(jd);
    }
    double OrbitPeriod(double jd) const override {
        return std::max(parentBody_->OrbitPeriod(jd), childBody_->OrbitPeriod(jd));
    }
    double OrbitSize(double jd) const override { return parentBody_->OrbitSize(jd) + childBody_->OrbitSize(jd); }

private:
    std::shared_ptr<const IBodyMath> parentBody_;
    std::shared_ptr<const IBodyMath> childBody_;
};

}  // namespace Tovu::Astronomy
