/*
 * Carries a spacecraft between two given points or from the motion of one body into that of
 * another. The constructors do the fitting: they turn positions, velocities or neighbouring
 * samples into radii, rates, an axis and a total angle, which GetPosition then evaluates for a
 * date. A position is in essence a start direction turned about an axis and scaled by a radius,
 * with a shift for the focus or the height where the path has one. Angles run evenly or along a
 * spline, so these are smooth paths and no integration of forces.
 */
#include "astronomy/satellites/missions/TransferLegs.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "astronomy/satellites/elements/SatelliteBodyMath.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Missions {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Spline;
using MathLib::MathEx::TwoPi;

// --- Ellipse through two points

TwoPointEllipseBodyMath::TwoPointEllipseBodyMath(const Vector3D& apsis, const Vector3D& point, double apsisJd,
                                                 double pointJd)
    : focus_{0, (apsis.y + point.y) / 2, 0}, apsisJd_(apsisJd) {
    // The focus lies on the vertical axis, halfway between the heights of the two points.
    const double nearRadius = (apsis - focus_).Magnitude(), otherRadius = (point - focus_).Magnitude();
    apsis_ = (apsis - focus_) / nearRadius;
    const Vector3D other = (point - focus_) / otherRadius;
    double angle = Vector3D::Angle(apsis_, other);
    // When the point comes before the apsis the motion leads from the point to the apsis, so the
    // axis is reversed.
    axis_ = Vector3D::Cross(apsis_, other).Normalized() * (pointJd < apsisJd ? -1 : 1);
    // The axis has to point down. If it points up, the other way round is taken, with the rest of
    // the full turn.
    if (axis_.y > 0) {
        axis_ = -axis_;
        angle = TwoPi - angle;
    }
    const double cosine = std::cos(angle);
    // Solves the equation of the ellipse at both points, with the apsis at angle 0. Radii 1 and
    // 1.5 at a right angle give 1 / (1 / 1.5) - 1 = 0.5 and a semi-major axis of 2. If the apsis
    // is the farther point the result is negative, and the same formulas still hold.
    eccentricity_ = (1 - cosine) / (nearRadius / otherRadius - cosine) - 1;
    semiMajor_ = nearRadius / (1 - eccentricity_);
    orbitPeriod_ = std::abs(pointJd - apsisJd) * TwoPi / angle;
    orbitSize_ = nearRadius / ((1 - eccentricity_) * (1 - eccentricity_));
    curvature_ = 10000;
}

Vector3D TwoPointEllipseBodyMath::GetPosition(double jd) const {
    // The angle grows evenly with time, which does not follow Kepler's second law. Dates before
    // the apsis give negative angles.
    const double angle = (jd - apsisJd_) * TwoPi / orbitPeriod_, e = eccentricity_;
    const double radius = semiMajor_ * (1 - e * e) / (e * std::cos(angle) + 1);
    // The frame turns the focus as well, so the whole ellipse swings about the origin.
    return OrbitFrame * (QuaternionD::AngleAxis(angle, axis_) * apsis_ * radius + focus_);
}

// --- From orbit to orbit

MergeEllipseBodyMath::MergeEllipseBodyMath(Body parent, Body from, Body next, double startJd, double finishJd)
    : parent_(std::move(parent)),
      from_(std::move(from)),
      next_(std::move(next)),
      startJd_(startJd),
      finishJd_(finishJd),
      duration_(finishJd - startJd) {
    // A time step for the rates, short beside both the period and the span of the body.
    const auto moment = [](const IBodyMath& body, double jd) {
        return std::min(body.OrbitPeriod(jd), Span(body)) / 10000;
    };
    const auto endOf = [](const Vector3D& earlier, const Vector3D& later, const Vector3D& here, double time) {
        return End{here.Normalized(), Vector3D::Cross(earlier, later).Normalized(), here.Magnitude(),
                   (later.Magnitude() - earlier.Magnitude()) / time, Vector3D::Angle(earlier, later) / time};
    };
    const double d1 = moment(*from_, startJd), d2 = moment(*next_, finishJd);
    const Vector3D p1 = Relative(*from_, *parent_, startJd), p2 = Relative(*next_, *parent_, finishJd);
    const Vector3D later = Relative(*next_, *parent_, finishJd + d2);
    // The start is sampled backward and the finish forward, so each body is asked on its own side
    // of the leg.
    start_ = endOf(Relative(*from_, *parent_, startJd - d1), p1, p1, d1);
    finish_ = endOf(p2, later, p2, d2);
    axisCorrection_ = QuaternionD::FromToRotation(start_.axis, finish_.axis);

    const Vector3D turned = axisCorrection_ * start_.direction;
    double nearAngle = Vector3D::Angle(turned, finish_.direction);
    // Vector3D::Angle does not tell the sense of the turn. Against the finish axis the way is the
    // long one: 90 degrees become 270.
    if (Vector3D::Dot(finish_.axis, Vector3D::Cross(turned, finish_.direction)) < 0) nearAngle = TwoPi - nearAngle;
    angle_ = nearAngle + WholeTurns();
    // Comes after the plain angle and the finish are known, because it may replace both the angle
    // and the final rate.
    FitEllipse(nearAngle, later.Magnitude());

    orbitSize_ = next_->OrbitSize(finishJd);
    minValidDate_ = startJd;
    maxValidDate_ = finishJd;
}

// The number of turns that the mean of the two rates would make, rounded. Rates of 30 and 10 over
// one day give 20 radians or 3.18 turns, so 3 are added.
double MergeEllipseBodyMath::WholeTurns() const {
    return TwoPi * std::floor(duration_ * (start_.angleRate + finish_.angleRate) / 2 / TwoPi + 0.5);
}

// Fits the ellipse of the next satellite through the merge point. On an early return eccentricity_
// stays 0, which makes GetPosition use the spline for the radius.
void MergeEllipseBodyMath::FitEllipse(double nearAngle, double laterRadius) {
    const auto* satellite = dynamic_cast<const SatelliteBodyMath*>(next_.get());
    if (!satellite || satellite->Eccentricity() <= 0.01) return;
    const double e = satellite->Eccentricity(), period = next_->OrbitPeriod(finishJd_), h = finish_.radius;
    // The equation of the ellipse solved for the true anomaly: eccentricity 0.5, size 2 and radius
    // 1.5 give a cosine of 0, or 90 degrees.
    double cosine = ((1 - e * e) * next_->OrbitSize(finishJd_) / h - 1) / e;
    if (std::abs(cosine) > 1) {  // the real orbit is no exact ellipse: take one that holds the merge point
        const double opposite = next_->GetPosition(finishJd_ + period / 2).Magnitude();
        // Treats the merge point and the one half a period later as the two apsides. Radii 1 and 3
        // with eccentricity 0.5 give exactly 1, the nearest point.
        cosine = (2 / (h / opposite + 1) - 1) / e;
    }
    // Written as a negation so that NaN is turned away too.
    if (!(std::abs(cosine) <= 1)) return;
    eccentricity_ = e;
    semiMajor_ = h * (1 + e * cosine) / (1 - e * e);
    // A radius that shrinks after the merge means that the craft is on the inward half, where the
    // anomaly is negative.
    trueAnomaly_ = laterRadius < h ? -std::acos(cosine) : std::acos(cosine);
    eccentricAnomaly_ =
        std::atan2(h * std::sin(trueAnomaly_) / std::sqrt(1 - e * e), h * std::cos(trueAnomaly_) + e * semiMajor_);
    // The spline now drives the eccentric anomaly, so it ends at the mean rate over a period, not
    // at the momentary one. The whole turns are counted again with it.
    finish_.angleRate = TwoPi / period;
    const double turns = WholeTurns();
    angle_ = nearAngle + turns;
    // The start is a circle, where both anomalies are equal to trueAnomaly_ - angle_; this is the
    // distance from there. With anomalies of 90 and 60 degrees at the merge and an angle of 200,
    // it covers 170, from -110 to 60.
    coveredAnomaly_ = nearAngle + eccentricAnomaly_ - trueAnomaly_ + turns;
}

double MergeEllipseBodyMath::Angle(double t) const {
    return Spline(0, angle_, start_.angleRate, finish_.angleRate, duration_, t);
}

Vector3D MergeEllipseBodyMath::GetPosition(double jd) const {
    if (jd < startJd_) return Relative(*from_, *parent_, jd);
    if (jd >= finishJd_) return Relative(*next_, *parent_, jd);
    const double t = jd - startJd_;
    double angle = Angle(t), radius;
    if (eccentricity_ != 0) {
        // The ellipse grows out of the circle of the start.
        const double way = duration_ * angle / angle_, growth = std::min(semiMajor_ / start_.radius, duration_);
        // The growth takes as many days as the semi-major axis is start radii long, but no longer
        // than the leg. From then on the ellipse has its full shape.
        const double grown = std::min(way / growth, 1.0);
        const double e = eccentricity_ * grown, a = std::lerp(start_.radius, semiMajor_, grown);
        const double u = eccentricAnomaly_ - (1 - way / duration_) * coveredAnomaly_;
        const double anomaly = std::atan2(std::sin(u) * std::sqrt(1 - e * e), std::cos(u) - e);
        // At the merge the anomaly equals trueAnomaly_, which leaves angle_. atan2 drops whole
        // turns, which does no harm to a rotation.
        angle = anomaly + angle_ - trueAnomaly_;
        radius = a * (1 - e * e) / (e * std::cos(anomaly) + 1);
    } else {
        const auto [low, high] = std::minmax(start_.radius, finish_.radius);
        // Steep rates could make the spline swing far out. Radii 1 and 3 keep it between 1 and 4:
        // no dip below the lower one, and half the difference to spare above.
        radius = std::clamp(Spline(start_.radius, finish_.radius, start_.radiusRate, finish_.radiusRate, duration_, t),
                            low, high + (high - low) / 2);
    }
    const QuaternionD tilt = QuaternionD::Slerp({}, axisCorrection_, Ramp(t / duration_));
    return QuaternionD::AngleAxis(angle, tilt * start_.axis) * (tilt * start_.direction) * radius;
}

double MergeEllipseBodyMath::OrbitPeriod(double jd) const {
    // The period comes from the angle covered in twice this time, so near the ends the
    // neighbouring body answers and the spline is not read outside its range.
    constexpr double moment = 0.0005;
    if (jd - moment < startJd_) return from_->OrbitPeriod(jd);
    if (jd + moment > finishJd_) return next_->OrbitPeriod(jd);
    const double t = jd - startJd_;
    return TwoPi * 2 * moment / std::abs(Angle(t + moment) - Angle(t - moment));
}

// --- Round the vertical axis

TwoPointCircleBodyMath::TwoPointCircleBodyMath(const Vector3D& from, const Vector3D& to, const Vector3D& fromVelocity,
                                               const Vector3D& toVelocity, double fromJd, double toJd)
    : fromJd_(fromJd), duration_(toJd - fromJd) {
    const auto level = [](const Vector3D& v) { return Vector3D{v.x, 0, v.z}; };
    const Vector3D a = level(from), b = level(to), va = level(fromVelocity), vb = level(toVelocity);
    const auto angleRate = [](const Vector3D& at, const Vector3D& velocity) {
        // Moves the point along its velocity for a short time and measures the angle, which has no
        // sign.
        constexpr double moment = 0.0001;
        return Vector3D::Angle(at, at + velocity * moment) / moment;
    };
    start_ = a.Normalized();
    height_ = {from.y, to.y, fromVelocity.y, toVelocity.y};
    // The part of the velocity that points away from the axis. It needs start_, which is set
    // above.
    radius_ = {a.Magnitude(), b.Magnitude(), Vector3D::Dot(va, start_), Vector3D::Dot(vb, b.Normalized())};
    angle_ = {0, 0, angleRate(a, va), angleRate(b, vb)};
    // Has to wait for the two rates, whose mean tells SweepAngle how fast the turn is expected to
    // be.
    angle_.to = SweepAngle(a, b, Vector3D::down, (angle_.fromRate + angle_.toRate) / 2, duration_);
    orbitPeriod_ = duration_ * TwoPi / angle_.to;
    orbitSize_ = std::max(radius_.from, radius_.to);
}

double TwoPointCircleBodyMath::At(const Course& c, double jd) const {
    return Spline(c.from, c.to, c.fromRate, c.toRate, duration_, jd - fromJd_);
}

Vector3D TwoPointCircleBodyMath::GetPosition(double jd) const {
    // Each function replaces its own course alone; the angle follows its spline in either case.
    const double radius = GetRadius ? GetRadius(jd) : At(radius_, jd), y = GetY ? GetY(jd) : At(height_, jd);
    return QuaternionD::AngleAxis(At(angle_, jd), Vector3D::down) * start_ * radius + Vector3D::up * y;
}

}  // namespace Tovu::Astronomy::Missions
