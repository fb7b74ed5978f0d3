#pragma once

#include <functional>
#include <string>
#include <vector>

#include "astronomy/mechanics/orbits/EllipticalOrbit.h"
#include "astronomy/satellites/missions/Leg.h"

// Ways along orbits by Kepler's laws that change during the mission.
namespace Tovu::Astronomy::Missions {

// A list of orbits, by epoch: each turns into the next one until that begins.
class MultiEllipseBodyMath : public BaseBodyMath {
public:
    using EllipticalOrbit = Planets::Theory::EllipticalOrbit;

    // A table of osculating elements as the HORIZONS system writes it, in astronomical units and days. Throws
    // std::invalid_argument for a line that is too short or has no numbers in its columns.
    explicit MultiEllipseBodyMath(const std::vector<std::string>& lines);
    // At least one orbit, in the plane of a body's equator.
    MultiEllipseBodyMath(std::vector<EllipticalOrbit> orbits,
                         std::shared_ptr<const Planets::Theory::RotationModel> rotation,
                         std::shared_ptr<const ReferenceFrame> bodyFrame, Body parentOfOrbitFrame);

    // Added to the position, when it is set.
    std::function<MathLib::Vector3D(double jd)> GetCorrection;

    MathLib::Vector3D GetPosition(double jd) const override;
    double OrbitPeriod(double jd) const override { return At(jd).period; }
    double OrbitSize(double jd) const override;
    double Eccentricity(double jd) const { return At(jd).eccentricity; }
    double MaxEccentricity() const;
    double FirstJd() const { return orbits_.front().epoch; }
    double LastJd() const { return orbits_.back().epoch; }

private:
    void Connect();
    std::size_t OrbitIndex(double jd) const;
    EllipticalOrbit& At(double jd) const { return orbits_[OrbitIndex(jd)]; }

    mutable std::vector<EllipticalOrbit> orbits_;
    std::vector<MathLib::QuaternionD> corrections_;
    std::shared_ptr<const ReferenceFrame> orbitFrame_;
};

// One orbit whose elements follow functions of the date.
class DynamicEllipseBodyMath : public BaseBodyMath {
public:
    using EllipticalOrbit = Planets::Theory::EllipticalOrbit;
    template <class T>
    using Function = std::function<T(double jd)>;

    DynamicEllipseBodyMath(const EllipticalOrbit& orbit, std::shared_ptr<const ReferenceFrame> orbitFrame);

    // In place of the orbit's own elements, when they are set: degrees and kilometres.
    Function<double> GetInclination, GetAscendingNode, GetArgPeriapsis, GetPericenter, GetEccentricity;
    Function<double> GetMeanAnomalyInEpoch;
    // In place of the three angles of the plane.
    Function<MathLib::QuaternionD> GetPlaneRotation;
    // Added to the position.
    Function<MathLib::Vector3D> GetCorrection;

    // When revolutions begin. Each takes as long as the next one comes after it.
    std::vector<double> Epochs;
    // Lays them out: a wider orbit takes longer. The answer is the last one.
    double CalculateDynamicPeriods(double fromJd, double toJd);

    MathLib::Vector3D GetPosition(double jd) const override;
    double OrbitPeriod(double jd) const override { return OrbitAt(jd).period; }
    double OrbitSize(double jd) const override;

private:
    EllipticalOrbit OrbitAt(double jd) const;

    EllipticalOrbit orbit_;
    std::shared_ptr<const ReferenceFrame> orbitFrame_;
};

}  // namespace Tovu::Astronomy::Missions
