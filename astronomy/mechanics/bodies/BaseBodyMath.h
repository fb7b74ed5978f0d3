#pragma once

#include <limits>
#include <memory>

#include "astronomy/mechanics/bodies/IBodyMath.h"
#include "astronomy/mechanics/bodies/ReferenceFrame.h"
#include "astronomy/mechanics/rotation/RotationModel.h"

namespace Tovu::Astronomy {

// What most bodies answer alike. A derived class gives the position and sets what it knows better.
class BaseBodyMath : public IBodyMath {
public:
    bool HasRotation() const override { return rotation_ != nullptr; }
    MathLib::QuaternionD GetSpin(double jd) const override;
    MathLib::QuaternionD GetEquatorOrientation(double jd) const override;
    double RotationPeriod() const override;

    double OrbitPeriod(double) const override { return orbitPeriod_; }
    double OrbitSize(double) const override { return orbitSize_; }
    double Curvature() const override { return curvature_; }

    double MinValidDate() const override { return minValidDate_; }
    double MaxValidDate() const override { return maxValidDate_; }
    void SetMinValidDate(double jd) { minValidDate_ = jd; }
    void SetMaxValidDate(double jd) { maxValidDate_ = jd; }

    std::shared_ptr<OrbitCache> Cache() const override { return cache_.lock(); }
    void SetCache(const std::shared_ptr<OrbitCache>& cache) override { cache_ = cache; }

protected:
    static constexpr double Infinity = std::numeric_limits<double>::infinity();

    double orbitPeriod_ = Infinity;
    double orbitSize_ = Infinity;
    double minValidDate_ = -Infinity;
    double maxValidDate_ = Infinity;
    double curvature_ = 100;
    std::shared_ptr<const Planets::Theory::RotationModel> rotation_;
    // In which the rotation model speaks; the ecliptic of J2000 when there is none.
    std::shared_ptr<const ReferenceFrame> bodyFrame_;

private:
    std::weak_ptr<OrbitCache> cache_;
};

}  // namespace Tovu::Astronomy
