#pragma once

#include <string>

#include "astronomy/satellites/elements/WgsModel.h"
#include "mathlib/Vector3D.h"

// Where satellites and their observers are. Lengths are kilometres, angles radians, longitudes count eastward and
// azimuths from north by east. The inertial axes are those of the element sets: z to the pole, x to the equinox.
namespace Tovu::Astronomy::Satellites {

struct EciTime {
    MathLib::Vector3D position;
    MathLib::Vector3D velocity;  // km/s
    double jd = 0;
};

// Over the ellipsoid.
struct Geo {
    double latitude = 0;
    double longitude = 0;
    double altitude = 0;

    // Straight through the Earth.
    static double Distance(const Geo& a, const Geo& b, const WgsModel& model = Wgs84);
    // "33.9S 151.2E 50m"
    std::string ToString() const;
};

// Turns with the Earth: x to longitude 0.
MathLib::Vector3D ToEarthFixed(const Geo& geo, const WgsModel& model = Wgs84);
Geo ToGeo(const MathLib::Vector3D& earthFixed, const WgsModel& model = Wgs84);
EciTime ToInertial(const Geo& geo, double jd, const WgsModel& model = Wgs84);
// Under a satellite; the longitude runs from 0 to below a whole turn.
Geo ToGeo(const EciTime& eci, const WgsModel& model = Wgs84);

struct Topo {
    double azimuth;
    double elevation;
    double range;
    double rangeRate;  // km/s, positive for what goes away
};

// An observer on the Earth.
class Site {
public:
    explicit Site(const Geo& geo, std::string name = {}, const WgsModel& model = Wgs84);

    const std::string& Name() const { return name_; }
    const Geo& Place() const { return geo_; }
    EciTime PositionEci(double jd) const;
    Topo GetLookAngle(const EciTime& satellite) const;
    // That angle alone, for a third of the work.
    double GetLookAngleElevation(const MathLib::Vector3D& satellite, double jd) const;

private:
    Geo geo_;
    std::string name_;
    MathLib::Vector3D fixed_;
    MathLib::Vector3D up_;  // in axes that turn with the Earth
};

}  // namespace Tovu::Astronomy::Satellites
