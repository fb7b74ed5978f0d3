#pragma once

#include <algorithm>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "sky/model/bodies/SolarOrbit.h"
#include "sky/model/frames/ITrajectoryObject.h"
#include "sky/model/frames/SkyObject.h"

namespace Tovu::Sky {

// A body that moves in the solar system.
//
// Its positions come from the curves of an OrbitCache, which are drawn through a few positions of the exact theory:
// neighbouring dates cost next to nothing.
class SolarObject : public SkyObject {
public:
    using QuaternionD = MathLib::QuaternionD;

    SolarObject(int id, SkyObjectType type, std::string name, SolarOrbit orbit, double radiusKm, bool isMoon);
    SolarObject(const SolarObject&) = delete;
    SolarObject& operator=(const SolarObject&) = delete;

    SkyObjectType type() const override { return type_; }
    // The name of its kind in lists, empty when it has none.
    virtual std::string_view TypeIdentifier() const { return {}; }
    double Radius() const { return radius_; }
    bool IsMoon() const { return isMoon_; }
    bool IsSun() const { return type_ == SkyObjectType::Planet && id == 0; }

    bool IsSelectable = true;
    bool HasMissions = false;
    ModelType ObjectModelType = ModelType::Default;
    double Albedo = 0;
    // From 0 to 1, on the way to a larger drawing.
    float FakeSizeProgress() const { return fakeSizeProgress_; }
    void SetFakeSizeProgress(float progress) { fakeSizeProgress_ = std::clamp(progress, 0.0f, 1.0f); }

    // Motion. `jd` is in UTC, `time` on the scale of the body's theory: TDB for all but satellites.
    virtual double CalculationTime(double jd) const;
    const std::vector<SolarOrbit>& Orbits() const { return orbits_; }
    void SetOrbits(std::vector<SolarOrbit> orbits);
    // Outside all segments, the one that was found last; none before that.
    const SolarOrbit* OrbitByJd(double jd) const;
    const SolarObject* Parent(double jd) const;
    // Empty without one.
    std::string ParentName(double jd) const;
    // One for each segment; null where the Sun is meant.
    std::vector<const SolarObject*> AllParents() const;
    // Days and Earth radii; 0 without a segment.
    double Period(double jd) const;
    double OrbitSize(double jd) const;
    // Around the Sun: for a moon the period of its planet.
    double GlobalPeriod(double jd) const;
    // Of a turn about its own axis. A body that keeps one face to its parent turns as it orbits.
    double SpinPeriod(double jd) const;

    // From the parent, and from the Sun.
    Vector3D EclipticPosition(double time) const;
    Vector3D HeliocentricEclipticPosition(double time) const;
    Vector3D LocalPosition(double jd) const { return EclipticPosition(CalculationTime(jd)); }
    Vector3D GetPosition(double jd, const Vector3D& zeroPoint) const override;
    Vector3D GetPosition(double jd, const INavigator& navigator) const override;
    using SkyObject::GetDirection;
    Vector3D GetDirection(const IViewer& viewer, double jd, const INavigator& navigator) const override;
    // Days that its light is under way; 0 unless the sky is drawn with it.
    double LightSpeedTimeCorrection(double jd, const INavigator& navigator) const;

    // Takes the answers of this moment once, for all who ask about it while a frame is drawn.
    void UpdatePositions(double jd, const INavigator& navigator, const IViewer* viewer);

    // From the body's own axes (y to its north pole, x to longitude 0) to those of the model.
    QuaternionD LocalRotation(double jd) const;
    QuaternionD LocalRotation(double jd, const INavigator& navigator) const;
    QuaternionD RotationEquatorialToVSOP(double jd) const;
    QuaternionD EquatorialRotation(double jd) const;

    // Radians.
    double AngularSize(double jd, const INavigator& navigator) const;
    // The upper edge stands higher than the centre, degrees.
    double GetRiseSetCorrection(double jd, const INavigator& navigator) const override;
    // How far the air lifts the upper edge, degrees.
    double GetRefractionCorrection(double jd, const INavigator& navigator) const;

    // The lit part of the disc, from 0 to 1; 0 for the Sun.
    double Illumination(const SkyObject& sun, double jd, const INavigator& navigator) const;
    static double IlluminatedFraction(double phaseAngle);
    // The cosine of the angle between the Sun and the observer as seen from the body.
    double CosChi(const SkyObject& sun, double jd, const INavigator& navigator) const;
    // The same angle in radians; positive while the Moon waxes.
    double PhaseAngle(const SkyObject& sun, double jd, const INavigator& navigator) const;
    // For the centre of the observer's planet, and without a sign.
    double UnsignedPhaseAngle(double jd, const INavigator& navigator) const;
    // On the day's way through the meridian.
    double PhaseAngleAtTransitTime(const SkyObject& sun, double jd, const AstronomyTimeZoneInfo& zone,
                                   const INavigator& navigator) const;
    // The angle between the body and the Sun in the observer's sky, radians.
    double Elongation(double jd, const INavigator& navigator) const;
    float GetMagnitude(const SkyObject& sun, double jd, const INavigator& navigator) const override;

    double TargetFov(const Vector3D& from, double jd, const INavigator& navigator) const override;
    // What a view at its closest frames: never smaller than a dot that can be drawn.
    double SurfaceRadiusAtMaximalZoom() const;
    // The longest tail that a comet is drawn with.
    static constexpr double MaxCometTailDistance = Astronomy::AstroConstants::AU;
    // The depth of the space in which it is drawn: all that the viewer sees.
    ITrajectoryObject::NearFar GetLocalNearFar(const IViewer& viewer) const;

    // Around its parent, unless another path was chosen.
    std::shared_ptr<ITrajectoryObject> TrajectoryObject() override;
    std::shared_ptr<ITrajectoryObject> CreateUsualTrajectoryObject() const override;

    // Whether it is in the Earth's full shadow, at least in part; and throughout a span of time.
    bool CheckInEarthShadow(double jd, const SolarObject& earth) const;
    bool CheckIntervalInEarthShadow(double fromJD, double toJD, const SolarObject& earth) const;

    // Whether an object is a probe that stands on this body at that time.
    bool HasLandingMission(const SkyObject* object, double jd) const;

protected:
    // Of the centre, half the disc and the refraction at the upper edge, degrees.
    struct Limb {
        double altitude;
        double semiDiameter;
        double refraction;
    };
    Limb UpperLimb(double jd, const INavigator& navigator) const;

private:
    QuaternionD LocalRotation(double jd, double lightTime) const;

    SkyObjectType type_;
    double radius_;
    bool isMoon_;
    float fakeSizeProgress_ = 0;
    std::vector<SolarOrbit> orbits_;
    mutable const SolarOrbit* currentOrbit_ = nullptr;

    struct Frame {
        double jd = std::numeric_limits<double>::quiet_NaN();
        bool lightSpeed = false;
        Vector3D realPosition;
        Vector3D position;
        Vector3D viewer;
        Vector3D direction;
    };
    Frame frame_;
};

}  // namespace Tovu::Sky
