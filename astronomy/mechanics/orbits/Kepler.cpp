/*
 * Solves Kepler's equation, then turns the eccentric anomaly into a place and a velocity in the
 * plane of the orbit. Position and Velocity take what EccentricAnomaly returns, with the same
 * eccentricity, which must not be exactly 1 because both divide by 1 - e.
 */
#include "astronomy/mechanics/orbits/Kepler.h"

#include <cmath>
#include <numbers>

namespace Tovu::Astronomy::Planets::Theory::Kepler {

double EccentricAnomaly(double eccentricity, double meanAnomaly) {
    const bool ellipse = eccentricity < 1;
    // Dropping whole turns leaves an ellipse's anomaly between -pi and pi; a hyperbola never
    // repeats, so its anomaly stays whole.
    const double e = eccentricity, m = ellipse ? std::remainder(meanAnomaly, 2 * std::numbers::pi) : meanAnomaly;
    double x = ellipse ? m + std::copysign(0.85 * e, m) : std::copysign(std::log(2 * std::abs(m) / e + 1.85), m);
    // Laguerre's method, as Conway applied it to Kepler's equation: it converges from everywhere, in three or four
    // steps.
    for (int step = 0; step < 30; ++step) {
        const double sine = e * (ellipse ? std::sin(x) : std::sinh(x));
        const double cosine = e * (ellipse ? std::cos(x) : std::cosh(x));
        const double miss = ellipse ? x - sine - m : sine - x - m;
        const double slope = ellipse ? 1 - cosine : cosine - 1;
        // The 5, 16 and 20 are Laguerre's n, (n - 1)² and n(n - 1) for n = 5; `sine` serves as the
        // second derivative.
        const double change = 5 * miss / (slope + std::sqrt(std::abs(16 * slope * slope - 20 * miss * sine)));
        x -= change;
        // Written as a negation so that NaN also ends the loop.
        if (!(std::abs(change) > 1e-10)) break;
    }
    return x;
}

PlanePoint Position(double pericenterDistance, double eccentricity, double eccentricAnomaly) {
    // On a hyperbola a is negative: distance 1 and eccentricity 2 give a = -1, and x = -1 * (1 -
    // 2) = 1 at the pericentre.
    const double e = eccentricity, a = pericenterDistance / (1 - e), b = std::abs(a) * std::sqrt(std::abs(1 - e * e));
    if (e < 1) return {a * (std::cos(eccentricAnomaly) - e), b * std::sin(eccentricAnomaly)};
    return {a * (std::cosh(eccentricAnomaly) - e), b * std::sinh(eccentricAnomaly)};
}

PlanePoint Velocity(double pericenterDistance, double eccentricity, double eccentricAnomaly, double meanMotion) {
    const double e = eccentricity, a = pericenterDistance / (1 - e), b = std::abs(a) * std::sqrt(std::abs(1 - e * e));
    if (e < 1) {
        const double sine = std::sin(eccentricAnomaly), cosine = std::cos(eccentricAnomaly);
        const double rate = meanMotion / (1 - e * cosine);
        return {-a * sine * rate, b * cosine * rate};
    }
    const double sine = std::sinh(eccentricAnomaly), cosine = std::cosh(eccentricAnomaly);
    const double rate = meanMotion / (e * cosine - 1);
    return {a * sine * rate, b * cosine * rate};
}

}  // namespace Tovu::Astronomy::Planets::Theory::Kepler
