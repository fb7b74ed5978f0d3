#pragma once

#include <optional>

namespace Tovu::Sky {

// The orbit of a small body as it was at one moment. Angles are degrees, distances astronomical units, times Julian
// dates.
struct Quenvar {
    double JD = 0;  // the moment
    double EC = 0;  // eccentricity
    double QR = 0;  // distance at periapsis
    double IN = 0;  // inclination
    double OM = 0;  // longitude of the ascending node
    double W = 0;   // argument of periapsis
    double Tp = 0;  // time of periapsis
    double N = 0;   // mean motion, degrees a day
    double MA = 0;  // mean anomaly
    double TA = 0;  // true anomaly
    double A = 0;   // semi-major axis
    double AD = 0;  // distance at apoapsis
    double PR = 0;  // period, days

    friend bool operator==(const Quenvar&, const Quenvar&) = default;
};

// What the records of small bodies have in common. A body without elements cannot be placed.
struct IHasQuenvar {
    std::optional<Sky::Quenvar> Quenvar;
};

}  // namespace Tovu::Sky
