#pragma once

#include <memory>

#include "astronomy/mechanics/orbits/EllipticalOrbit.h"

namespace Tovu::Astronomy::Planets::Theory {

// A theory within its years, continued on both sides by the ellipses on which it leaves them.
class MixedOrbit : public Orbit {
public:
    // The theory holds from `begin` up to, but not at, `end`. The mass of the central body is given in kilograms.
    MixedOrbit(std::shared_ptr<Orbit> primary, double begin, double end, double mass);

    MathLib::Vector3D PositionAtTime(double jd) override { return At(jd).PositionAtTime(jd); }
    MathLib::Vector3D VelocityAtTime(double jd) override { return At(jd).VelocityAtTime(jd); }
    double Period() const override { return primary_->Period(); }
    double BoundingRadius() const override;
    bool IsPeriodic() const override { return primary_->IsPeriodic(); }

    // The ellipse of a body that has this position and this velocity, in kilometres per second, at the date `jd`.
    static EllipticalOrbit StateVectorToOrbit(const MathLib::Vector3D& position, const MathLib::Vector3D& velocity,
                                              double mass, double jd);

private:
    Orbit& At(double jd);

    std::shared_ptr<Orbit> primary_;
    double begin_;
    double end_;
    EllipticalOrbit before_;
    EllipticalOrbit after_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
