/*
 * Works out where a spacecraft is between the ground and an orbit, as a direction swept about an
 * axis times a height, relative to the parent body. A static factory builds the leg, fixes its end
 * points and its axis and fills a Climb with radii, rates and the angle to sweep; GetPosition then
 * reads these for a date. The launch runs the Climb forward, the landing runs it backward from the
 * touchdown. Small turns blended in along the way take up what this plain path lacks, so that it
 * meets the body at the other end.
 */
#include "astronomy/satellites/missions/SurfaceLegs.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Missions {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Clamp01;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;
using MathLib::MathEx::TwoPi;

namespace {

constexpr double kRateStep = 0.0001;  // days, for rates
constexpr double kFastCurve = 1000;

// The given share of a turn: 0 leaves a direction as it is, 1 turns it fully.
QuaternionD Part(const QuaternionD& turn, double part) {
    return QuaternionD::Slerp({}, turn, part);
}

// The order of the two matters: swapping them reverses the axis, and with it the sense of flight.
Vector3D Normal(const Vector3D& a, const Vector3D& b) {
    return Vector3D::Cross(a, b).Normalized();
}

// The axis, pointing to the same side as another one.
Vector3D OnSideOf(const Vector3D& axis, const Vector3D& side) {
    return Vector3D::Dot(axis, side) < 0 ? -axis : axis;
}

}  // namespace

double Climb::Height(double t) const {
    if (t > duration) return highRadius + (t - duration) * highRate;
    // The first climb takes half the duration, but at least about 10 minutes and at most about 50.
    const double rise = std::clamp(duration / 2, 0.007, 0.035);
    double last = duration - rise;
    if (highRate > 0) {
        // The last stretch gains last * highRate / 2. Its limit keeps the waiting height from
        // falling below the low orbit, or below the middle of the two radii where that is lower.
        // With radii 1 and 3, a rate of 4 and 2 days, way is 1.97 and last 0.985, so the craft
        // waits at 1.03 from 0.035 to 1.015.
        const double way = std::max((highRadius - lowRadius) / 2, highRadius - LowOrbit * lowRadius);
        last = std::min(last, 2 * way / highRate);
    }
    const double waiting = highRadius - last * highRate / 2, end = duration - last, begin = std::min(rise, end);
    // A quarter of a sine wave, which reaches the waiting height with no vertical speed left.
    if (t < begin) return lowRadius + (waiting - lowRadius) * std::sin(t / begin * std::numbers::pi / 2);
    // The rate grows evenly from 0 to highRate, so radius and rate both agree with the orbit at
    // the end, and the straight line beyond the duration joins without a kink.
    return t < end ? waiting : waiting + (t - end) * (t - end) * highRate / (2 * last);
}

double Climb::Angle(double t) const {
    if (t > duration) return angle + (t - duration) * angleRate;
    // From rest to angleRate, the rate that goes on after the duration.
    return MathLib::MathEx::Spline(0, angle, 0, angleRate, duration, t);
}

// --- Launch

LaunchBodyMath::LaunchBodyMath(Body parent, Body next, double launchJd, double mergeJd)
    : parent_(std::move(parent)), next_(std::move(next)), launchJd_(launchJd), mergeJd_(mergeJd) {}

// Has to come before Finish, which needs the direction and the low radius. The position must not
// be the parent's centre, as it is divided by its length.
void LaunchBodyMath::StartAt(const Vector3D& position) {
    launchPosition_ = position;
    climb_.lowRadius = position.Magnitude();
    start_ = position / climb_.lowRadius;
}

// Completes the climb from the next body's motion or, without one, from the low orbit. An axis
// that is already set is kept and corrected toward the orbit; a zero one is derived here.
void LaunchBodyMath::Finish() {
    climb_.duration = mergeJd_ - launchJd_;
    if (next_) {
        const Vector3D merge = Relative(*next_, *parent_, mergeJd_),
                       later = Relative(*next_, *parent_, mergeJd_ + kRateStep);
        climb_.highRadius = merge.Magnitude();
        climb_.highRate = (later.Magnitude() - climb_.highRadius) / kRateStep;
        climb_.angleRate = Vector3D::Angle(merge, later) / kRateStep;
        const Vector3D axis = Normal(merge, later), end = merge / climb_.highRadius;
        if (axis_.SqrMagnitude() == 0) {
            // The orbit's axis without its part along the start, which gives the plane through the
            // start that leans least against the orbit.
            axis_ = OnSideOf((axis - start_ * Vector3D::Dot(axis, start_)).Normalized(), axis);
        }
        // Turned by this, the start lies in the plane of the orbit, so the sweep can be measured
        // about the orbit's own axis.
        axisCorrection_ = QuaternionD::FromToRotation(axis_, axis);
        const Vector3D begin = axisCorrection_ * start_;
        const double rate = (climb_.angleRate + Climb::LowOrbitRate) / 2;
        climb_.angle = SweepAngle(begin, end, axis, rate, climb_.duration);
        // What still separates the end of the sweep from the merge point; GetPosition blends it
        // in.
        positionCorrection_ = QuaternionD::FromToRotation(QuaternionD::AngleAxis(climb_.angle, axis) * begin, end);
    } else {
        // A turn in the low orbit takes 0.06 days, so a climb of 0.03 days is given half a turn.
        // highRate stays 0, which holds the radius afterwards.
        climb_.highRadius = Climb::LowOrbit * climb_.lowRadius;
        climb_.angleRate = Climb::LowOrbitRate;
        climb_.angle = climb_.duration * Climb::LowOrbitRate;
    }
    curvature_ = kFastCurve;
    orbitSize_ = climb_.highRadius;
    orbitPeriod_ = climb_.duration * TwoPi / climb_.angle;
    minValidDate_ = launchJd_;
}

std::shared_ptr<LaunchBodyMath> LaunchBodyMath::ByInclination(Body parent, Body next, const SurfacePoint& launch,
                                                              double inclination, double launchJd, double mergeJd) {
    const std::shared_ptr<LaunchBodyMath> leg(new LaunchBodyMath(parent, std::move(next), launchJd, mergeJd));
    const QuaternionD local = LocalRotation(*parent, launchJd);
    leg->StartAt(Direction(launch, *parent, launchJd) * launch.radius);
    const Vector3D pole = local * (std::abs(inclination) > 90 ? Vector3D::down : Vector3D::up);
    // Where that plane comes farthest north.
    Vector3D top = leg->start_;
    // A plane that leans less than the latitude cannot pass over the site. The site then stays the
    // top, and the craft sets off due east, or due west beyond 90 degrees.
    if (std::abs(inclination) > std::abs(launch.latitude)) {
        const double i = inclination * Deg2Rad;
        // The angle along the orbit from the site to the top, from which follows the difference in
        // longitude. Latitude 30 and inclination 45 give a side of 45 degrees and a top 54.7
        // degrees ahead. The clamp keeps acos defined: inclination 98 at latitude 85 passes the
        // test above, yet has the smaller sine.
        const double side = std::acos(std::clamp(std::sin(launch.latitude * Deg2Rad) / std::sin(i), -1.0, 1.0));
        const double ahead = std::numbers::pi / 2 - std::atan2(std::cos(side) * std::cos(i), std::sin(side));
        top = local * MathLib::MathEx::LonLatDegToDecart(launch.longitude + ahead * Rad2Deg, inclination);
    }
    // At the top the flight is level with the equator, so the axis is the pole without its part
    // along the top. The minus is there because eastward flight turns about an axis that points
    // south.
    leg->axis_ = -(pole - top * Vector3D::Dot(pole, top)).Normalized();
    leg->Finish();
    return leg;
}

std::shared_ptr<LaunchBodyMath> LaunchBodyMath::Toward(Body parent, Body next, const SurfacePoint& launch,
                                                       const Vector3D& up, double launchJd, double mergeJd) {
    const std::shared_ptr<LaunchBodyMath> leg(new LaunchBodyMath(parent, next, launchJd, mergeJd));
    leg->StartAt(Direction(launch, *parent, launchJd) * launch.radius);
    // The cross product with `up` settles which of the two opposite axes makes the craft set off
    // toward `up`. The next body is needed here, as its place at the merge fixes the plane.
    leg->axis_ = OnSideOf(Normal(Relative(*next, *parent, mergeJd), leg->start_), Vector3D::Cross(leg->start_, up));
    leg->Finish();
    return leg;
}

std::shared_ptr<LaunchBodyMath> LaunchBodyMath::FromBody(Body parent, const Body& from, Body next, double launchJd,
                                                         double mergeJd) {
    const std::shared_ptr<LaunchBodyMath> leg(new LaunchBodyMath(parent, std::move(next), launchJd, mergeJd));
    leg->StartAt(Relative(*from, *parent, launchJd));
    // No axis is set before this, so Finish takes it from the orbit of the next body.
    leg->Finish();
    return leg;
}

std::shared_ptr<LaunchBodyMath> LaunchBodyMath::Along(Body parent, const SurfacePoint& launch,
                                                      const Vector3D& direction, const Vector3D& up, double launchJd,
                                                      double mergeJd) {
    const std::shared_ptr<LaunchBodyMath> leg(new LaunchBodyMath(parent, nullptr, launchJd, mergeJd));
    leg->StartAt(Direction(launch, *parent, launchJd) * launch.radius);
    // Comes first because it writes the low orbit's angle and rate, which are replaced below.
    leg->Finish();
    leg->axis_ = OnSideOf(Normal(direction, leg->start_), Vector3D::Cross(leg->start_, up));
    Climb& climb = leg->climb_;
    // The sweep ends where flying about the axis means flying along `direction`, which is at right
    // angles to both.
    climb.angle =
        SweepAngle(leg->start_, Normal(direction, leg->axis_), leg->axis_, Climb::LowOrbitRate, climb.duration);
    climb.angleRate = climb.angle / climb.duration;
    return leg;
}

Vector3D LaunchBodyMath::GetPosition(double jd) const {
    // Until the launch the craft stays at the point that the site has at launchJd_; it does not
    // follow the turning ground.
    if (jd <= launchJd_) return launchPosition_;
    if (jd >= mergeJd_ && next_) return Relative(*next_, *parent_, jd);
    // Without a next body the flight goes on past the merge, and the clamp then holds the
    // corrections at their full size.
    const double t = jd - launchJd_, part = Ramp(Clamp01(t / climb_.duration));
    const QuaternionD tilt = Part(axisCorrection_, part);
    // Axis and start are tilted together, so they stay at right angles while the plane swings
    // over.
    const Vector3D way = QuaternionD::AngleAxis(climb_.Angle(t), tilt * axis_) * (tilt * start_);
    return Part(positionCorrection_, part) * way * climb_.Height(t);
}

// Replaces the correction made by Finish. The position correction is dropped because it was fitted
// to the former plane.
void LaunchBodyMath::SetAxisCorrection(const IBodyMath& target) {
    const double later = launchJd_ + target.OrbitPeriod(launchJd_) / 1000;
    const Vector3D axis = Normal(Relative(target, *parent_, launchJd_), Relative(target, *parent_, later));
    // Of the two opposite axes the nearer one is taken, so the plane turns by at most 90 degrees
    // and the sense of flight is kept.
    axisCorrection_ = QuaternionD::FromToRotation(axis_, OnSideOf(axis, axis_));
    positionCorrection_ = {};
}

// --- Landing

LandingBodyMath::LandingBodyMath(const Vector3D& landingPosition, double startJd, double finishJd)
    : startJd_(startJd), finishJd_(finishJd), landingPosition_(landingPosition) {
    climb_.duration = finishJd - startJd;
    climb_.lowRadius = landingPosition.Magnitude();
    landing_ = landingPosition / climb_.lowRadius;
}

// Reads the motion of `from` just before the start, while it still carries the craft, and fits the
// sweep to the landing point.
void LandingBodyMath::ComeFrom(const IBodyMath& from, const IBodyMath& parent) {
    const Vector3D here = Relative(from, parent, startJd_), before = Relative(from, parent, startJd_ - kRateStep);
    climb_.highRadius = here.Magnitude();
    // Time runs backward in the climb, so the rate is positive for a craft that comes down: radii
    // of 7000.2 before and 7000 here give 2000 a day.
    climb_.highRate = (before.Magnitude() - climb_.highRadius) / kRateStep;
    climb_.angleRate = Vector3D::Angle(before, here) / kRateStep;
    start_ = here / climb_.highRadius;
    axis_ = Normal(before, here);
    climb_.angle = SweepAngle(start_, landing_, axis_, climb_.angleRate, climb_.duration);
    correction_ = QuaternionD::FromToRotation(QuaternionD::AngleAxis(climb_.angle, axis_) * start_, landing_);
    Finish();
}

// Needs the climb's high radius and angle rate, so it comes last in both ways of building a leg.
void LandingBodyMath::Finish() {
    curvature_ = kFastCurve;
    orbitSize_ = climb_.highRadius;
    orbitPeriod_ = TwoPi / climb_.angleRate;
    minValidDate_ = startJd_;
    maxValidDate_ = finishJd_;
}

std::shared_ptr<LandingBodyMath> LandingBodyMath::ToGround(const Body& parent, const Body& from,
                                                           const SurfacePoint& landing, double startJd,
                                                           double finishJd) {
    // The ground turns during the descent, so the site is taken where it will be at touchdown.
    const Vector3D position = Direction(landing, *parent, finishJd) * landing.radius;
    const std::shared_ptr<LandingBodyMath> leg(new LandingBodyMath(position, startJd, finishJd));
    leg->ComeFrom(*from, *parent);
    return leg;
}

std::shared_ptr<LandingBodyMath> LandingBodyMath::ToBody(const Body& parent, const Body& from, const Body& next,
                                                         double startJd, double finishJd) {
    const std::shared_ptr<LandingBodyMath> leg(
        new LandingBodyMath(Relative(*next, *parent, finishJd), startJd, finishJd));
    leg->ComeFrom(*from, *parent);
    return leg;
}

std::shared_ptr<LandingBodyMath> LandingBodyMath::Along(const Body& parent, const SurfacePoint& landing,
                                                        const Vector3D& direction, double startJd, double finishJd) {
    const Vector3D position = Direction(landing, *parent, finishJd) * landing.radius;
    const std::shared_ptr<LandingBodyMath> leg(new LandingBodyMath(position, startJd, finishJd));
    const Vector3D pole = LocalRotation(*parent, finishJd) * Vector3D::up;
    // Points south along the ground at the site. An axis on this side makes the craft come in with
    // the parent's rotation, not against it.
    const Vector3D south = leg->landing_ * Vector3D::Dot(pole, leg->landing_) - pole;
    leg->axis_ = OnSideOf(Normal(direction, leg->landing_), south);
    // The place from which flight about the axis goes along `direction`.
    leg->start_ = Normal(direction, leg->axis_);
    Climb& climb = leg->climb_;
    climb.highRadius = Climb::LowOrbit * climb.lowRadius;
    climb.angleRate = Climb::LowOrbitRate;
    climb.angle = SweepAngle(leg->start_, leg->landing_, leg->axis_, climb.angleRate, climb.duration);
    leg->Finish();
    return leg;
}

Vector3D LandingBodyMath::GetPosition(double jd) const {
    if (jd >= finishJd_) return landingPosition_;
    const double t = jd - startJd_, left = climb_.duration - t;
    // At the start the time left is the whole duration and the two angles cancel; at touchdown
    // Angle(0) is 0 and the full sweep remains.
    const Vector3D way = QuaternionD::AngleAxis(climb_.angle - climb_.Angle(left), axis_) * start_;
    return Part(correction_, Ramp(t / climb_.duration)) * way * climb_.Height(left);
}

}  // namespace Tovu::Astronomy::Missions
