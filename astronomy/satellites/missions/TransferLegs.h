#pragma once

#include <functional>

#include "astronomy/satellites/missions/Leg.h"

// The ways of a spacecraft from one orbit to another.
namespace Tovu::Astronomy::Missions {

// An ellipse through two points, of which the first is its nearest or farthest one. It is run through evenly, and turns
// about an axis that points down.
class TwoPointEllipseBodyMath : public BaseBodyMath {
public:
    TwoPointEllipseBodyMath(const MathLib::Vector3D& apsis, const MathLib::Vector3D& point, double apsisJd,
                            double pointJd);

    // Turns every position.
    MathLib::QuaternionD OrbitFrame;

    MathLib::Vector3D GetPosition(double jd) const override;

private:
    MathLib::Vector3D focus_;
    MathLib::Vector3D axis_;
    MathLib::Vector3D apsis_;  // its direction from the focus
    double apsisJd_;
    double eccentricity_;  // below 0 when the apsis is the farthest point
    double semiMajor_;
};

// From the motion of one body into that of another. Where that is a satellite on a long ellipse, the way grows into
// this ellipse.
class MergeEllipseBodyMath : public BaseBodyMath {
public:
    MergeEllipseBodyMath(Body parent, Body from, Body next, double startJd, double finishJd);

    MathLib::Vector3D GetPosition(double jd) const override;
    double OrbitPeriod(double jd) const override;

private:
    void FitEllipse(double nearAngle, double laterRadius);
    double WholeTurns() const;
    double Angle(double t) const;

    Body parent_, from_, next_;
    double startJd_, finishJd_, duration_;
    struct End {
        MathLib::Vector3D direction;
        MathLib::Vector3D axis;
        double radius, radiusRate, angleRate;
    };
    End start_, finish_;
    MathLib::QuaternionD axisCorrection_;
    double angle_;
    // Of the ellipse, 0 where there is none; then where the way meets it, and the eccentric anomaly that it covers.
    double eccentricity_ = 0, semiMajor_ = 0;
    double trueAnomaly_ = 0, eccentricAnomaly_ = 0, coveredAnomaly_ = 0;
};

// Between two points with given velocities, a day's way each: round the vertical axis, while distance from it and
// height change evenly.
class TwoPointCircleBodyMath : public BaseBodyMath {
public:
    TwoPointCircleBodyMath(const MathLib::Vector3D& from, const MathLib::Vector3D& to,
                           const MathLib::Vector3D& fromVelocity, const MathLib::Vector3D& toVelocity, double fromJd,
                           double toJd);

    // In place of the distance from the axis and the height, when they are set.
    std::function<double(double jd)> GetRadius;
    std::function<double(double jd)> GetY;

    MathLib::Vector3D GetPosition(double jd) const override;

private:
    struct Course {
        double from, to, fromRate, toRate;
    };
    double At(const Course& course, double jd) const;

    MathLib::Vector3D start_;
    double fromJd_, duration_;
    Course radius_, height_, angle_;
};

}  // namespace Tovu::Astronomy::Missions
