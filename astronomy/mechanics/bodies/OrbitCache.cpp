/*
 * Puts a spline between callers and a body's theory. Changing the body leads to SetAccuracy, which
 * derives the sampling step from the orbit's period and then drops the old samples. The last
 * answer is kept besides, for callers that ask again for the same date.
 */
#include "astronomy/mechanics/bodies/OrbitCache.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "astronomy/mechanics/bodies/StationaryBodyMath.h"

namespace Tovu::Astronomy {

using MathLib::QuaternionD;
using MathLib::Vector3D;

OrbitCache::OrbitCache(PositionFunction parentPosition, bool regularOrbit, double accuracy)
    : parentPosition_(std::move(parentPosition)),
      accuracy_(accuracy),
      spline_([this](double jd) { return body_->GetPosition(jd); }) {
    spline_.SetRegular(regularOrbit);
}

std::shared_ptr<OrbitCache> OrbitCache::Create(std::shared_ptr<IBodyMath> body, PositionFunction parentPosition,
                                               bool regularOrbit, double accuracy) {
    const std::shared_ptr<OrbitCache> cache(new OrbitCache(std::move(parentPosition), regularOrbit, accuracy));
    // Has to wait until a shared_ptr owns the cache, because SetBodyMath calls shared_from_this.
    cache->SetBodyMath(std::move(body));
    return cache;
}

void OrbitCache::SetBodyMath(std::shared_ptr<IBodyMath> body) {
    const auto self = shared_from_this();
    // The old body may have a newer cache by now, and that one must stay.
    if (body_ && body_->Cache() == self) body_->SetCache(nullptr);
    body_ = std::move(body);
    body_->SetCache(self);
    SetAccuracy(accuracy_);
}

void OrbitCache::SetAccuracy(double accuracy) {
    constexpr double longestStep = 365250, samplesOfRegularOrbit = 256, arcsecond = std::numbers::pi / 648000;
    accuracy_ = accuracy;
    const double period = OrbitPeriod(MidJD());
    if (spline_.Regular()) {
        spline_.SetStep(period / samplesOfRegularOrbit);
        // A lander follows the turning of its parent: old samples are of no use.
        const bool fixed = period == 0 || dynamic_cast<const StationaryBodyMath*>(body_.get()) != nullptr;
        spline_.SetHashLimit(fixed ? 1 : 768);
    } else {
        // With accuracy 1, a period of 32 days gives a step of 2 days, and accuracy 2 doubles it.
        // Periods above the limit, infinite ones included, use the limit itself.
        spline_.SetStep(accuracy * (period > longestStep ? longestStep : period / 16));
        spline_.SetHashLimit(1000);
    }
    spline_.SetEpsilon(accuracy * arcsecond);
    ResetCache();
}

// A satellite's period depends on the date; the middle of its valid time stands for all.
double OrbitCache::MidJD() const {
    const double begin = body_->MinValidDate(), end = body_->MaxValidDate();
    // Both ends are tested first, since the sum of two opposite infinities is not a number.
    if (std::isfinite(begin) && std::isfinite(end)) return (begin + end) / 2;
    if (std::isfinite(begin)) return begin;
    return std::isfinite(end) ? end : 0;
}

Vector3D OrbitCache::GetPositionFromCache(double jd) {
    // After a reset lastJd_ is NaN, which differs from every date, so the next call must compute.
    if (jd != lastJd_) {
        lastPosition_ = accuracy_ > 0 ? spline_.GetValue(jd) : body_->GetPosition(jd);
        lastJd_ = jd;
    }
    return lastPosition_;
}

Vector3D OrbitCache::ParentPosition(double jd) const {
    return parentPosition_ ? parentPosition_(jd) : Vector3D::zero;
}

void OrbitCache::ResetCache() {
    spline_.Clear();
    lastJd_ = std::numeric_limits<double>::quiet_NaN();
}

QuaternionD OrbitCache::GetLocalRotation(double jd) const {
    if (!body_->HasRotation()) return {};
    return QuaternionD::Rh2Lh(QuaternionD::Conjugate(body_->GetSpin(jd) * body_->GetEquatorOrientation(jd)));
}

}  // namespace Tovu::Astronomy
