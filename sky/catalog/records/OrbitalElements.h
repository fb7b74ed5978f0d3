#pragma once

#include <optional>

namespace Tovu::Sky {

// The orbit of a small body as it was at one moment. Angles are degrees, distances astronomical units, times Julian
// dates.
struct OrbitalElements {
    double epoch = 0;  // the moment
    double eccentricity = 0;
    double periapsisDistance = 0;
    double inclination = 0;
    double ascendingNode = 0;  // its longitude
    double argumentOfPeriapsis = 0;
    double periapsisTime = 0;
    double meanMotion = 0;  // degrees a day
    double meanAnomaly = 0;
    double trueAnomaly = 0;
    double semiMajorAxis = 0;
    double apoapsisDistance = 0;
    double period = 0;  // days

    friend bool operator==(const OrbitalElements&, const OrbitalElements&) = default;
};

// What the records of small bodies have in common. A body without elements cannot be placed.
struct HasOrbitalElements {
    std::optional<OrbitalElements> Orbit;

    friend bool operator==(const HasOrbitalElements&, const HasOrbitalElements&) = default;
};

}  // namespace Tovu::Sky
