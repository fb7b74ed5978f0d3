#pragma once

#include <memory>
#include <stdexcept>
#include <string>

#include "astronomy/Astronomy.h"
#include "astronomy/satellites/elements/Coordinates.h"
#include "astronomy/satellites/elements/Tle.h"

namespace Tovu::Astronomy::Satellites {

// The elements make no orbit.
class PropagationException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// By then the satellite has come down.
class DecayException : public PropagationException {
public:
    DecayException(double jd, const std::string& satelliteName)
        : PropagationException(satelliteName + " has decayed"), DecayTime(jd), SatelliteName(satelliteName) {}

    double DecayTime;  // Julian date in UTC
    std::string SatelliteName;
};

// The way of an Earth satellite by SGP4, or by SDP4 for a period of 225 minutes and more.
//
//   const Orbit iss(Tle("ISS (ZARYA)", line1, line2));
//   const Vector3D position = iss.PositionAt(jd).position;
//
// Angles are radians, dates Julian dates in UTC. Several threads may ask one orbit.
class Orbit {
public:
    explicit Orbit(Satellites::Tle tle, const Satellites::WgsModel& model = Wgs84);

    const Satellites::Tle& Tle() const { return tle_; }
    const Satellites::WgsModel& WgsModel() const { return elements_.model; }
    const std::string& SatName() const { return tle_.Name(); }
    std::string SatNameLong() const { return tle_.Name() + " #" + tle_.NoradNumber(); }

    double Epoch() const { return elements_.epoch; }
    double Inclination() const { return elements_.inclination; }
    double Eccentricity() const { return elements_.eccentricity; }
    double RightAscension() const { return elements_.node; }  // of the ascending node
    double ArgPerigee() const { return elements_.perigee; }
    double MeanAnomaly() const { return elements_.anomaly; }
    double BStar() const { return elements_.bstar; }
    // Of the mean orbit: radians a minute, days, and Earth radii.
    double MeanMotion() const { return elements_.motion; }
    double Period() const;
    double SemiMajor() const { return elements_.semiMajor; }
    double SemiMinor() const;
    // Above the equator's radius, km.
    double Perigee() const { return Height(1 - Eccentricity()); }
    double Apogee() const { return Height(1 + Eccentricity()); }

    // These throw the exceptions above.
    EciTime PositionEci(double minutesPastEpoch, bool noVelocity = false) const;
    EciTime PositionAt(double jd, bool noVelocity = false) const {
        return PositionEci((jd - Epoch()) * 1440, noVelocity);
    }

    // What a theory starts from.
    struct Elements {
        Satellites::WgsModel model;
        double epoch, inclination, eccentricity, node, perigee, anomaly, bstar, motion, semiMajor;
    };

private:
    double Height(double share) const { return (SemiMajor() * share - 1) * WgsModel().xkmper; }

    Satellites::Tle tle_;
    Elements elements_;
    std::shared_ptr<const Norad> theory_;
};

}  // namespace Tovu::Astronomy::Satellites
