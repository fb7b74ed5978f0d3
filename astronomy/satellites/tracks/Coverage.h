#pragma once

#include <optional>
#include <vector>

#include "astronomy/satellites/elements/Orbit.h"

// Curves on the ground: what a satellite sees, and who sees it. Lengths are kilometres, angles degrees, dates Julian
// dates in UTC.
namespace Tovu::Astronomy::Satellites::Coverage {

// The places from which something stands so high, one after the other around the place below it and about so far apart.
// Throws std::out_of_range for an elevation outside 0 to 90 or a spacing that is not positive.
std::vector<Geo> IsoElevationCircle(const EciTime& target, double elevation, double kmSpacing, double kmLoft = 0,
                                    const WgsModel& model = Wgs84);
// The line between day and night.
std::vector<Geo> SolarTerminator(double jd, double kmSpacing, double kmLoft = 0, const WgsModel& model = Wgs84);

// A round beam; half its width lies between 0 and 90 degrees, or std::invalid_argument is thrown.
class CircularBeamProfile {
public:
    explicit CircularBeamProfile(double beamAngle);
    // Across the beam at a distance, in a direction around it in radians.
    MathLib::Vector3D ProfilePoint(double theta, double kmRange) const;

private:
    double tangent_;
};

// The ground under a beam from a satellite to a place, by so many points of its edge. Where that passes the Earth by,
// the points are missing, or with `closedPath` they lie on the horizon.
std::vector<Geo> CoverageContour(const EciTime& satellite, const Geo& beamTarget, const CircularBeamProfile& beam,
                                 int numPoints, bool closedPath, double kmLoft = 0, const WgsModel& model = Wgs84);

// Where the way from a point above the ground to another first meets it. Throws std::invalid_argument for a first point
// that is not above it.
std::optional<MathLib::Vector3D> Intersection(const MathLib::Vector3D& from, const MathLib::Vector3D& to,
                                              const WgsModel& model = Wgs84);
// The lowest altitude between two points.
double SurfaceDistance(const MathLib::Vector3D& a, const MathLib::Vector3D& b, const WgsModel& model = Wgs84);

}  // namespace Tovu::Astronomy::Satellites::Coverage
