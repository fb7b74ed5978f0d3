#pragma once

#include "astronomy/mechanics/orbits/Orbit.h"
#include "mathlib/QuaternionD.h"

namespace Tovu::Astronomy::Planets::Theory {

// An orbit by Kepler's laws: an ellipse, or one branch of a hyperbola for an eccentricity above 1.
//
//   EllipticalOrbit pluto(4428386066.3, 0.2502, 17.162, 110.288, 113.369, 37.599, 90602.245, 2457218);
//
// Lengths are kilometres, angles degrees. Whoever changes an angle of the plane calls RefreshPlaneRotation afterwards.
class EllipticalOrbit : public Orbit {
public:
    EllipticalOrbit(double pericenterDistance, double eccentricity, double inclination, double ascendingNode,
                    double argOfPeriapsis, double meanAnomalyAtEpoch, double period, double epoch, bool doLog = false);

    double pericenterDistance;
    double eccentricity;
    double inclination;
    double ascendingNode;  // its longitude
    double argOfPeriapsis;
    double meanAnomalyAtEpoch;
    double period;  // days
    double epoch;   // Julian date
    // From the plane of the orbit, whose x points to the pericentre, to the reference plane.
    MathLib::QuaternionD orbitPlaneRotation;

    void RefreshPlaneRotation();
    static MathLib::QuaternionD PlaneRotation(double inclination, double ascendingNode, double argOfPeriapsis);

    // Other ways to turn the plane, which leave the three angles alone. The axis is a unit vector toward the pericentre
    // in scene axes. The plane is tilted about it, in radians, or lies at a right angle to `ellipseUp`.
    void SetPlaneRotation(const MathLib::Vector3D& ellipseAxis, double tilt);
    void SetPlaneRotation(const MathLib::Vector3D& ellipseAxis, const MathLib::Vector3D& ellipseUp);

    MathLib::Vector3D PositionAtTime(double jd) override;
    MathLib::Vector3D VelocityAtTime(double jd) override;
    double Period() const override { return period; }
    // The distance of the apocentre: infinite for a parabola, negative for a hyperbola.
    double BoundingRadius() const override;
    MathLib::Vector3D EllipseCenter() const;

private:
    double EccentricAnomaly(double jd) const;
    MathLib::Vector3D FromPlane(double x, double y) const;
};

}  // namespace Tovu::Astronomy::Planets::Theory
