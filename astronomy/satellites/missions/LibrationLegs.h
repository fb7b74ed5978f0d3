#pragma once

#include <functional>

#include "astronomy/satellites/missions/Leg.h"

// Places where a spacecraft keeps company with a planet.
namespace Tovu::Astronomy::Missions {

// At one of the three points on the line through two bodies where their pulls hold the balance. Positions are relative
// to the larger one, as those of the smaller one are.
class LagrangeBodyMath : public BaseBodyMath {
public:
    static constexpr double EarthToSunMassRatio = 3.0032888285434113e-06;

    // 1 between the bodies, 2 beyond the smaller one, 3 beyond the larger one; anything else is the smaller one itself.
    // The mass ratio is below 1; the distance may be corrected by a factor.
    LagrangeBodyMath(Body smallBody, double massRatio, int number, double radiusCorrection = 1);
    // In distances of the smaller body.
    static double PosCoef(double massRatio, int number);

    // Added to the position, when it is set.
    std::function<MathLib::Vector3D(double jd)> GetDeviation;
    // A way about the point that never closes; the phase in degrees.
    MathLib::Vector3D LissajousDeviation(double jd, double fromJd, double period, double amplitude, double phaseDeg,
                                         double kY, double kZ, double cZ) const;

    MathLib::Vector3D GetPosition(double jd) const override;
    double OrbitPeriod(double jd) const override { return smallBody_->OrbitPeriod(jd); }
    double OrbitSize(double jd) const override { return smallBody_->OrbitSize(jd) * posCoef_; }

private:
    Body smallBody_;
    double posCoef_;
};

// On a circle about a point on the line from a body's parent through the body. Positions are relative to the body.
class HaloBodyMath : public BaseBodyMath {
public:
    // The centre in distances of the body; a negative period goes the other way round.
    HaloBodyMath(Body parentBody, double epochJd, double centerCoef, double radius, double period, double phase);

    // In place of the radius and the centre, when they are set.
    std::function<double(double jd)> GetRadius;
    std::function<double(double jd)> GetCenter;

    MathLib::Vector3D GetPosition(double jd) const override;

private:
    Body parentBody_;
    double epochJd_, centerCoef_, period_, phase_;
};

}  // namespace Tovu::Astronomy::Missions
