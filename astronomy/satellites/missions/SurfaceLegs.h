#pragma once

#include "astronomy/satellites/missions/Leg.h"

// The ways from the ground into an orbit, and back.
namespace Tovu::Astronomy::Missions {

// How high and how far a spacecraft has come on the way between the ground and an orbit. It climbs fast to a low orbit,
// waits there, and joins the higher one with the right speed.
struct Climb {
    double duration = 0;
    double lowRadius = 1;
    double highRadius = 1;
    double highRate = 0;  // at which the radius grows there
    double angle = 0;     // of the whole way
    double angleRate = 0;

    // A time after the start; beyond the duration the last rates go on.
    double Height(double t) const;
    double Angle(double t) const;

    // The low orbit: its radius beside that of the ground, and its rate.
    static constexpr double LowOrbit = 1.03;
    static constexpr double LowOrbitRate = 2 * 3.141592653589793 / 0.06;
};

// From the ground, or from another body, into the orbit of `next`. Without a next one it stays in the low orbit.
class LaunchBodyMath : public BaseBodyMath {
public:
    // In a plane that leans against the parent's equator by so many degrees; beyond 90 it goes westward.
    static std::shared_ptr<LaunchBodyMath> ByInclination(Body parent, Body next, const SurfacePoint& launch,
                                                         double inclination, double launchJd, double mergeJd);
    // In the plane of the launch and the merge point, setting off toward `up`.
    static std::shared_ptr<LaunchBodyMath> Toward(Body parent, Body next, const SurfacePoint& launch,
                                                  const MathLib::Vector3D& up, double launchJd, double mergeJd);
    static std::shared_ptr<LaunchBodyMath> FromBody(Body parent, const Body& from, Body next, double launchJd,
                                                    double mergeJd);
    // Into the low orbit, to fly in a given direction at the end.
    static std::shared_ptr<LaunchBodyMath> Along(Body parent, const SurfacePoint& launch,
                                                 const MathLib::Vector3D& direction, const MathLib::Vector3D& up,
                                                 double launchJd, double mergeJd);

    MathLib::Vector3D GetPosition(double jd) const override;
    // Leads into the plane in which another body moves.
    void SetAxisCorrection(const IBodyMath& target);

private:
    LaunchBodyMath(Body parent, Body next, double launchJd, double mergeJd);
    void StartAt(const MathLib::Vector3D& position);
    void Finish();

    Body parent_;
    Body next_;
    double launchJd_;
    double mergeJd_;
    MathLib::Vector3D launchPosition_;
    MathLib::Vector3D start_;  // its direction
    MathLib::Vector3D axis_;   // of the way; zero until somebody knows it
    Climb climb_;
    MathLib::QuaternionD axisCorrection_;
    MathLib::QuaternionD positionCorrection_;
};

// From the orbit of `from` to the ground: a launch run backward.
class LandingBodyMath : public BaseBodyMath {
public:
    static std::shared_ptr<LandingBodyMath> ToGround(const Body& parent, const Body& from, const SurfacePoint& landing,
                                                     double startJd, double finishJd);
    static std::shared_ptr<LandingBodyMath> ToBody(const Body& parent, const Body& from, const Body& next,
                                                   double startJd, double finishJd);
    // From the low orbit, coming in a given direction.
    static std::shared_ptr<LandingBodyMath> Along(const Body& parent, const SurfacePoint& landing,
                                                  const MathLib::Vector3D& direction, double startJd, double finishJd);

    MathLib::Vector3D GetPosition(double jd) const override;

private:
    LandingBodyMath(const MathLib::Vector3D& landingPosition, double startJd, double finishJd);
    void ComeFrom(const IBodyMath& from, const IBodyMath& parent);
    void Finish();

    double startJd_;
    double finishJd_;
    MathLib::Vector3D landingPosition_;
    MathLib::Vector3D landing_;  // its direction
    MathLib::Vector3D start_;
    MathLib::Vector3D axis_;
    Climb climb_;
    MathLib::QuaternionD correction_;
};

}  // namespace Tovu::Astronomy::Missions
