#pragma once

#include <vector>

#include "astronomy/mechanics/bodies/BaseBodyMath.h"
#include "astronomy/mechanics/rotation/EarthRotation.h"
#include "astronomy/satellites/elements/Orbit.h"

namespace Tovu::Astronomy {

// An Earth satellite among the bodies of the solar system. Dates are in UTC.
//
// Its elements hold for some days. Before these it stands still; after them it flies its last revolution again and
// again, closed to a loop. Where they lead into the ground it is at the Earth's centre, out of everybody's sight.
class SatelliteBodyMath : public BaseBodyMath {
public:
    static constexpr double ShortValidPeriod = 10;

    // The elements hold for so many days on both sides of their epoch. Throws what the orbit throws when they end with
    // the satellite on the ground.
    SatelliteBodyMath(Satellites::Orbit orbit, double validPeriod);

    MathLib::Vector3D GetPosition(double jd) const override;
    bool TakesUtc() const override { return true; }
    // Over which place it stands. This goes on with the elements, however old they are.
    Satellites::Geo GetCoordGeo(double jd) const;

    // More elements of the same satellite: each holds from its epoch on. Throws as the constructor does.
    void AddTles(const std::vector<Satellites::Orbit>& orbits);
    const Satellites::Orbit& Orbit(double jd) const;
    std::string NoradId() const { return orbit_.Tle().NoradNumber(); }
    double Eccentricity() const { return orbit_.Eccentricity(); }

private:
    MathLib::Vector3D Position(double jd) const;
    // The revolution that begins then.
    void RepeatFrom(double jd);

    Satellites::Orbit orbit_;
    std::vector<Satellites::Orbit> orbits_;  // by epoch
    Planets::Theory::SEarthRotationModel earth_;
    double validPeriod_;
    double cycleJd_ = 0;
    MathLib::Vector3D cycleCorrection_;
};

}  // namespace Tovu::Astronomy
