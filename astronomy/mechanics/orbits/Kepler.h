#pragma once

// Motion in the plane of an orbit by Kepler's laws. The focus is the origin, x points to the pericentre.
namespace Tovu::Astronomy::Planets::Theory::Kepler {

// On an ellipse (eccentricity below 1) or a hyperbola (above 1); radians.
double EccentricAnomaly(double eccentricity, double meanAnomaly);

struct PlanePoint {
    double x;
    double y;
};
PlanePoint Position(double pericenterDistance, double eccentricity, double eccentricAnomaly);
// For a mean motion in radians per unit of time.
PlanePoint Velocity(double pericenterDistance, double eccentricity, double eccentricAnomaly, double meanMotion);

}  // namespace Tovu::Astronomy::Planets::Theory::Kepler
