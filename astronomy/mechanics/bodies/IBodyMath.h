#pragma once

#include <memory>

#include "astronomy/Astronomy.h"
#include "mathlib/QuaternionD.h"
#include "mathlib/Vector3D.h"

namespace Tovu::Astronomy {

// A body of the solar system: where it is, how it is turned and for which dates that holds.
//
//   const Vector3D moon = body->GetPosition(AstroDate::JDtoTDB(jd));
//   const QuaternionD axes = body->GetSpin(tdb) * body->GetEquatorOrientation(tdb);
//
// Positions are relative to the centre of the parent body, in Earth radii of 6371 km and in scene axes: (-X, Z, -Y) of
// the ecliptic of J2000. Rotations lead from the ecliptic to the body and act in orbit axes, (X, Z, -Y);
// QuaternionD::Rh2Lh takes them to scene axes. Dates are Julian dates in TDB, or in UTC for a body that says so;
// periods are days.
//
// The theories behind a body remember their last answers, so each body serves one thread.
class IBodyMath {
public:
    virtual ~IBodyMath() = default;

    virtual MathLib::Vector3D GetPosition(double jd) const = 0;
    // As satellites do.
    virtual bool TakesUtc() const { return false; }

    virtual bool HasRotation() const = 0;
    // About the body's own pole.
    virtual MathLib::QuaternionD GetSpin(double jd) const = 0;
    virtual MathLib::QuaternionD GetEquatorOrientation(double jd) const = 0;
    // Infinite without a rotation.
    virtual double RotationPeriod() const = 0;

    // Infinite when the body does not come back, or when nobody knows.
    virtual double OrbitPeriod(double jd) const = 0;
    // In Earth radii.
    virtual double OrbitSize(double jd) const = 0;
    // The drawn path may deviate from the true one by this many times the usual angle.
    virtual double Curvature() const = 0;

    virtual double MinValidDate() const = 0;
    virtual double MaxValidDate() const = 0;
    bool Validate(double jd) const { return MinValidDate() <= jd && jd <= MaxValidDate(); }

    // The cache in front of this body, if there is one: whoever needs many positions asks there. It owns the body, not
    // the other way round.
    virtual std::shared_ptr<OrbitCache> Cache() const = 0;
    virtual void SetCache(const std::shared_ptr<OrbitCache>& cache) = 0;
};

}  // namespace Tovu::Astronomy
