#pragma once

#include <functional>
#include <limits>
#include <memory>

#include "astronomy/mechanics/bodies/IBodyMath.h"
#include "mathlib/SplineD.h"

namespace Tovu::Astronomy {

// Answers for a body from a curve through few of its positions, so that the body's theory is seldom asked.
//
//   const auto cache = OrbitCache::Create(moon, [earth](double jd) { return earth->GetRealPositionFromCache(jd); },
//                                         false, 1);
//   const Vector3D fromTheEarth = cache->GetPositionFromCache(jd);
//   const Vector3D fromTheSun = cache->GetRealPositionFromCache(jd);
//
// Dates, units and axes are those of IBodyMath. Like the body, a cache serves one thread.
class OrbitCache : public std::enable_shared_from_this<OrbitCache> {
public:
    using PositionFunction = std::function<MathLib::Vector3D(double jd)>;

    // A regular orbit comes back the same and is sampled by its period alone. Of any other, the accuracy says how far a
    // curve may miss, in arcseconds as the parent sees it; with 0 the body itself answers. The parent's position may be
    // left empty. The body knows its newest cache.
    static std::shared_ptr<OrbitCache> Create(std::shared_ptr<IBodyMath> body, PositionFunction parentPosition,
                                              bool regularOrbit, double accuracy);
    OrbitCache(const OrbitCache&) = delete;
    OrbitCache& operator=(const OrbitCache&) = delete;

    void SetBodyMath(std::shared_ptr<IBodyMath> body);
    void SetAccuracy(double accuracy);
    double Accuracy() const { return accuracy_; }

    // Relative to the parent, and with the parent's own position added.
    MathLib::Vector3D GetPositionFromCache(double jd);
    MathLib::Vector3D GetRealPositionFromCache(double jd) { return GetPositionFromCache(jd) + ParentPosition(jd); }
    // Zero without a parent.
    MathLib::Vector3D ParentPosition(double jd) const;
    // After a change of the body: forgets every position.
    void ResetCache();

    bool IsValid(double jd) const { return body_->Validate(jd); }
    double OrbitPeriod(double jd) const { return body_->OrbitPeriod(jd); }
    double OrbitSize(double jd) const { return body_->OrbitSize(jd); }
    double RotationPeriod() const { return body_->RotationPeriod(); }
    // How the body is turned, in scene axes.
    MathLib::QuaternionD GetLocalRotation(double jd) const;

private:
    OrbitCache(PositionFunction parentPosition, bool regularOrbit, double accuracy);
    double MidJD() const;

    std::shared_ptr<IBodyMath> body_;
    PositionFunction parentPosition_;
    double accuracy_;
    MathLib::SplineD spline_;
    double lastJd_ = std::numeric_limits<double>::quiet_NaN();
    MathLib::Vector3D lastPosition_;
};

}  // namespace Tovu::Astronomy
