#pragma once

#include <array>
#include <limits>

#include "astronomy/mechanics/orbits/Orbit.h"
#include "astronomy/mechanics/series/LunarSeries.h"

namespace Tovu::Astronomy::Planets::Theory {

// The Moon around the Earth by the theory ELP 2000-82B, in the ecliptic and equinox of J2000.
//
// A first date is computed exactly. While the next ones stay within two hours of each other, the orbit goes on straight
// lines between places an hour apart, which are less than a kilometre off.
class LunarElp82Orbit : public CachingOrbit {
public:
    // By the whole theory, or by its larger terms.
    explicit LunarElp82Orbit(LunarPlace (*series)(double) = &SumLunarSeries) : series_(series) {}

    double Period() const override { return 27.321661; }
    double BoundingRadius() const override { return 486604.8; }

protected:
    MathLib::Vector3D ComputePosition(double jd) override;

private:
    struct Node {
        double hour = std::numeric_limits<double>::quiet_NaN();
        LunarPlace place{};
    };
    const LunarPlace& PlaceAt(double hour);

    LunarPlace (*series_)(double);
    double start_ = 0;  // the date of hour 0
    double lastHour_ = std::numeric_limits<double>::infinity();
    std::array<Node, 4> nodes_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
