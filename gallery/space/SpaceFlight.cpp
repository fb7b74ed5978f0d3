/*
 * Works out, frame by frame, where the viewer is and how the head is held, beside one body or
 * between two. A stay describes a place relative to a body, and Offset and Posture turn it into a
 * position and a turn at a given date, so the viewer keeps up with bodies that move. FlyTo keeps
 * the old stay as the start, makes a new one and picks a route; Update then counts the flight down
 * and blends the two ends, or holds the viewer at the stay when none is left. Distances are
 * measured with the viewer's own lens, so a view that was widened on the way is narrowed first.
 */
#include "gallery/space/SpaceFlight.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "gallery/space/SpaceStand.h"
#include "mathlib/MathEx.h"
#include "mathlib/Mathfx.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;

constexpr double kSeconds = 7;  // of a flight
// Of the shorter side of the screen, for a body that one visits. Its name stands below it.
constexpr double kSize = 0.88;
constexpr double kSizeOnItsSide = 0.74;

struct Rings {
    int planet;
    double reach;  // in radii
};
constexpr Rings kRings[] = {{6, 2.35}, {7, 2.05}};
bool HasRings(const SolarObject& body) {
    return body.type() == SkyObjectType::Planet && std::ranges::count(kRings, body.id, &Rings::planet) > 0;
}
constexpr double kNearest = 1.05;

// In heights of the screen.
double SizeOnScreen() {
    const auto& screen = Engine::Global<Engine::Screen>();
    // A screen half as wide as high gives 0.88 * 0.5 = 0.44 of its height; one that is wider than
    // high gives 0.74.
    const double shape = static_cast<double>(screen.Width()) / screen.Height();
    return shape < 1 ? kSize * shape : kSizeOnItsSide;
}

// A smooth step between two moments.
double Step(double t, double from, double to) {
    // Speed and acceleration are zero at both ends, so steps can follow each other without a jerk.
    // The moments must differ, the earlier one first.
    const double x = std::clamp((t - from) / (to - from), 0.0, 1.0);
    return x * x * x * (x * (6 * x - 15) + 10);
}

// Of length 1, a part of the way from one direction to another.
Vector3D Between(const Vector3D& from, const Vector3D& to, double part) {
    const Vector3D axis = Vector3D::Cross(from.Normalized(), to.Normalized());
    // Parallel directions have no axis of their own. Any one across them will do: the angle is
    // then zero, or half a turn that may go either way.
    const bool isClear = axis.SqrMagnitude() > 1e-12;
    const double angle = Vector3D::Angle(from, to) * part;
    return QuaternionD::AngleAxis(angle, isClear ? axis : from.Orthogonal()) * from.Normalized();
}

// Where the view passes a pole, what is up turns around at once. The head follows slowly.
QuaternionD HoldHead(const QuaternionD& before, const QuaternionD& wanted, double seconds) {
    constexpr double kFastest = 120 * MathLib::MathEx::Deg2Rad;  // a second
    // The shortest turn from the old view to the new one. What still differs from the wanted turn
    // is roll alone, so the view itself is never late; at 60 frames a second the roll may change
    // by 2 degrees a frame.
    const QuaternionD still =
        QuaternionD::FromToRotation(before * Vector3D::forward, wanted * Vector3D::forward) * before;
    const double roll = QuaternionD::Angle(still, wanted);
    return roll > kFastest * seconds ? QuaternionD::Slerp(still, wanted, kFastest * seconds / roll) : wanted;
}

}  // namespace

double SpaceFlight::Reach(const SolarObject& body) {
    // This can be less than 1, which lets SetDistance go nearer than the surface of a body of that
    // radius would allow.
    if (body.type() == SkyObjectType::Satellite) return Satellite::SurfaceRadius / body.Radius();
    return HasRings(body) ? std::ranges::find(kRings, body.id, &Rings::planet)->reach : 1;
}

SpaceFlight::Stay SpaceFlight::Beside(const SolarObject& body) const {
    Stay stay{&body};
    stay.radii = Reach(body) * RadiiFor(SizeOnScreen());
    if (const auto distance = SpaceStand::DistanceOf(body, jd_, viewer_)) stay.radii = *distance / body.Radius();
    stay.altitude = SpaceStand::AltitudeOver(body, jd_);
    if (HasRings(body)) {
        // Has to be set before the altitude is searched for, because the search looks from this
        // azimuth.
        stay.azimuth *= 0.6;  // the shadow of the globe leaves the ring in one piece
        stay.altitude = AltitudeOverRings(stay);
    }
    return stay;
}

double SpaceFlight::AltitudeOverRings(Stay stay) const {
    constexpr double kOpen = 0.36;  // the sine of the angle between them and the view
    const double usual = stay.altitude;
    const Vector3D pole = stay.body->LocalRotation(jd_) * Vector3D::up;
    // The rings are lit from the south when the north pole leans away from the Sun; the sign then
    // makes the southern side count as the open one.
    const double light = Vector3D::Dot(pole, Center(stay, jd_)) > 0 ? -1 : 1;
    // Tries 12, then 13, 11, 14, 10 and so on for a usual altitude of 12, so the first hit is the
    // nearest. If none opens the rings enough, the usual one stays.
    for (double away = 0; away < 70; ++away) {
        for (const double altitude : {usual + away, usual - away}) {
            stay.altitude = altitude;
            if (light * Vector3D::Dot(pole, Offset(stay, jd_).Normalized()) >= kOpen) return altitude;
        }
    }
    return usual;
}

double SpaceFlight::RadiiFor(double size) const {
    // One sees a globe up to where the line of sight touches it, which is less than its full half.
    // The distance is therefore the long side of a triangle: for size 0.74 and a Tan of 0.5 it is
    // hypot(1, 2.70), about 2.88 radii.
    return std::hypot(1, 1 / (size * viewer_.Tan()));
}

void SpaceFlight::FitToScreen() {
    const double before = std::exchange(size_, SizeOnScreen());
    // Scales the height instead of setting it anew, so whoever had come nearer stays nearer in
    // proportion. The first call finds 0 and only notes the size.
    if (before > 0 && before != size_) Approach((RadiiFor(size_) - 1) / (RadiiFor(before) - 1));
}

void SpaceFlight::Widen(float width) {
    constexpr float kWidest = 70;
    if (width == width_) return;
    // The own lens is noted only when leaving 0; later calls would note one that is already wide.
    if (width_ == 0) lens_ = viewer_.fieldOfView;
    width_ = width;
    // Widens by equal factors: a lens of 35 degrees has about 49.5 at width 0.5 and 70 at 1. One
    // that is wider than 70 stays as it is.
    viewer_.fieldOfView = lens_ * std::pow(std::max(kWidest / lens_, 1.0f), width);
}

void SpaceFlight::Look(const SolarObject& body, const SolarObject* from) {
    Widen(0);
    stay_ = Beside(body);
    stay_.from = from;
    left_ = 0;
}

void SpaceFlight::FlyTo(const SolarObject& body) {
    if (!stay_.body) return Look(body);
    if (IsFlying() && stay_.body == &body) return;
    const float width = width_;
    // Beside and RouteThere measure with the lens, so it must be the viewer's own until both are
    // done. The width is put back at the end, and the picture does not jump.
    Widen(0);
    // Must come before stay_ is replaced, since Here chooses between the two ends of the flight
    // that is broken off.
    start_ = IsFlying() ? Here() : stay_;
    stay_ = Beside(body);
    const bool isThere =
        Vector3D::Distance(viewer_.place, Center(stay_, jd_) + Offset(stay_, jd_)) < body.Radius() / 10;
    left_ = isThere ? 0 : 1;
    route_ = RouteThere();
    Widen(width);
}

SpaceFlight::Stay SpaceFlight::Here() const {
    const auto away = [&](const Stay& stay) { return viewer_.place - Center(stay, jd_); };
    // The nearer body carries the viewer along while the new flight begins.
    const bool isNearStart = away(start_).Magnitude() < away(stay_).Magnitude();
    Stay here{isNearStart ? start_.body : stay_.body};
    here.pose = {away(here), viewer_.turn};
    return here;
}

SpaceFlight::Route SpaceFlight::RouteThere() {
    const double from = Offset(start_, jd_).Magnitude();
    const double to = Offset(stay_, jd_).Magnitude();
    const double way = Vector3D::Distance(Center(start_, jd_), Center(stay_, jd_));
    const auto isWide = [&](const Stay& stay) { return SpaceStand::DistanceOf(*stay.body, jd_, viewer_).has_value(); };
    const double longer = way / std::max(from, to);
    constexpr double kMoonsEnd = 1000;  // Earth radii
    // With ends 3 Earth radii from their bodies and a way of 60, the ratio is 20. It still does
    // not get dark, as 60 is less than 1000, and the path only begins to rise above a ratio of 20.
    dark_ = way > kMoonsEnd ? Step(longer, 4, 12) : 0;
    high_ = Step(longer, 20, 100);
    // Travel needs a direction from one centre to the other, so a flight around one and the same
    // body always glides.
    if (way >= 2 * std::max(from, to) || (way > 0 && (isWide(start_) || isWide(stay_)))) return Route::Travel;
    return to < from ? Route::GlideThere : Route::GlideBack;
}

void SpaceFlight::SetSide(double azimuth, double altitude) {
    // The angles count again only when the view from another body is given up.
    stay_.from = nullptr;
    stay_.azimuth = azimuth;
    const double lowest = stay_.body && SpaceStand::IsOnGround(*stay_.body, jd_) ? 3 : -89;
    stay_.altitude = std::clamp(altitude, lowest, 89.0);
}

void SpaceFlight::Turn(double azimuth, double altitude) {
    SetSide(stay_.azimuth + azimuth, stay_.altitude + altitude);
}

void SpaceFlight::GoAbove(const Vector3D& direction) {
    const Vector3D side = SpaceStand(*stay_.body, jd_).Frame().Inverse() * direction;
    // The reverse of what Offset does with the angles. The direction must have length 1 for the
    // arc sine; straight up gives 90, which SetSide cuts to 89.
    SetSide(std::atan2(side.x, side.z) * MathLib::MathEx::Rad2Deg, std::asin(side.y) * MathLib::MathEx::Rad2Deg);
}

void SpaceFlight::SetDistance(double radii) {
    // Rings do not keep the viewer away: the limit is 1.05 radii of the globe, and less for what
    // reaches less than one radius.
    stay_.radii = std::clamp(radii, kNearest * std::min(Reach(*stay_.body), 1.0), 1e8);
}

void SpaceFlight::Approach(double factor) {
    const double height = stay_.radii - 1;
    // Whoever is already lower than the limit is not pushed up, but gets no lower either. With a
    // Tan of 0.5 the limit is a height of 0.32 radii.
    const double least = SpaceStand::IsCraft(*stay_.body) ? 0 : std::min(0.16 / viewer_.Tan(), height);
    SetDistance(1 + std::max(height * factor, least));
}

double SpaceFlight::Nearness() const {
    // With a Tan of 0.5 this is 1 up to 25 radii and 0 from 50 on.
    const double size = 1 / (stay_.radii * viewer_.Tan());  // in halves of the screen
    return Step(size, 0.04, 0.08);
}

void SpaceFlight::SetHeight(double kilometers) {
    constexpr double kEarthRadius = 6371;
    SetDistance(1 + kilometers / kEarthRadius / stay_.body->Radius());
}

double SpaceFlight::DegreesAcross() const {
    const auto& screen = Engine::Global<Engine::Screen>();
    // Takes the ground as flat: at 1.1 radii, with a Tan of 0.5 and a screen twice as wide as
    // high, 0.2 radii are seen, about 11.5 degrees.
    const double across = 2 * viewer_.Tan() * screen.Width() / screen.Height();
    return std::min(across * (stay_.radii - 1) * MathLib::MathEx::Rad2Deg, 180.0);
}

void SpaceFlight::SetLens(double degrees) {
    Widen(0);
    const double before = viewer_.Tan();
    viewer_.fieldOfView = static_cast<float>(std::clamp(degrees, 0.001, 120.0));
    // Half the Tan means twice the distance, unless SetDistance sets a limit.
    SetDistance(stay_.radii * before / viewer_.Tan());
}

Vector3D SpaceFlight::Offset(const Stay& stay, double jd) const {
    if (stay.pose) return stay.pose->offset;
    const Vector3D center = Center(stay, jd);
    const double distance = stay.radii * stay.body->Radius();
    if (stay.from) return (stay.from->GetPosition(jd, viewer_.navigator) - center).Normalized() * distance;
    return SpaceStand(*stay.body, jd).Frame() * QuaternionD::YRotation(stay.azimuth * MathLib::MathEx::Deg2Rad) *
           QuaternionD::XRotation(-stay.altitude * MathLib::MathEx::Deg2Rad) * Vector3D::forward * distance;
}

QuaternionD SpaceFlight::Posture(const Stay& stay, double jd) const {
    // The result is what remains after looking straight at the body, so it is applied on the right
    // of a LookRotation; no turn at all means straight.
    const Vector3D ahead = -Offset(stay, jd).Normalized();
    if (stay.pose) return QuaternionD::LookRotation(ahead).Inverse() * stay.pose->turn;
    if (stay.from) return {};
    const Vector3D up = SpaceStand(*stay.body, jd).up;
    // Above the comet there is room for its tails.
    const auto best = SpaceStand::DistanceOf(*stay.body, jd, viewer_);
    // Raises the view by up to half of the upper half of the screen, and by less from nearer than
    // the best distance: at half of it, by a quarter.
    const double lean = best ? 0.5 * std::min(stay.radii * stay.body->Radius() / *best, 1.0) : 0;
    const Vector3D view = ahead + up * (lean * viewer_.Tan());
    return QuaternionD::LookRotation(ahead).Inverse() * QuaternionD::LookRotation(view.Normalized(), up) *
           QuaternionD::XRotation(-stay.tilt * MathLib::MathEx::Deg2Rad);
}

void SpaceFlight::Fly(double jd, double done, double seconds) {
    const QuaternionD before = viewer_.turn;
    const Vector3D from = Center(start_, jd);
    const Vector3D to = Center(stay_, jd);
    const Vector3D offset = Offset(start_, jd);
    const Vector3D goal = Offset(stay_, jd);
    if (route_ == Route::GlideThere) GlideOver(from, to, offset, goal, done);
    // The same path run backwards, with the ends exchanged and the time reversed.
    if (route_ == Route::GlideBack) GlideOver(to, from, goal, offset, 1 - done);
    if (route_ == Route::Travel) Travel(from, to, offset, goal, done);
    // The posture of the start is gone after 0.3 of the flight and that of the goal comes in from
    // 0.7 on; in between the route alone says where to look.
    const QuaternionD turn = viewer_.turn * QuaternionD::Slerp(Posture(start_, jd), {}, Step(done, 0, 0.3)) *
                             QuaternionD::Slerp({}, Posture(stay_, jd), Step(done, 0.7, 1));
    viewer_.turn = HoldHead(before, turn, seconds);
}

void SpaceFlight::StayAbove() {
    constexpr double kLeastHeight = 1.5;
    // The target comes last, so its own limit has the last word.
    for (const SolarObject* body : {start_.body->Parent(jd_), stay_.body->Parent(jd_), start_.body, stay_.body}) {
        if (!body) continue;
        const Vector3D center = body->GetPosition(jd_, viewer_.navigator);
        double least = kLeastHeight * body->Radius();
        for (const Stay* stay : {&start_, &stay_}) {
            // Without this, a stay lower than 1.5 radii would be pushed away, and the viewer would
            // jump when the flight ends.
            least = std::min(least, Vector3D::Distance(Center(*stay, jd_) + Offset(*stay, jd_), center));
        }
        const Vector3D away = viewer_.place - center;
        if (away.Magnitude() < least) viewer_.place = center + away.Normalized() * least;
    }
}

// Both are in sight all the time, from farther away if need be: the view goes over from the one to the other, around
// what stands in the way.
void SpaceFlight::GlideOver(const Vector3D& from, const Vector3D& to, const Vector3D& offset, const Vector3D& goal,
                            double done) {
    const double part = Step(done, 0.2, 1);
    const double over = Step(done, 0, 0.5);
    const Vector3D middle = from + (to - from) * over;
    // Changes by equal factors: from 100 to 1, it is 10 at the half.
    double distance = offset.Magnitude() * std::pow(goal.Magnitude() / offset.Magnitude(), part);
    const double forBoth = Vector3D::Distance(from, to) / (1.4 * viewer_.Tan());
    // The extra distance is zero at both ends and full when the view is midway between the bodies.
    distance += std::max(forBoth - distance, 0.0) * 4 * over * (1 - over);
    viewer_.place = middle + Between(offset, goal, part) * distance;
    // Has to come before the turn, which aims from the final place.
    StayAbove();
    viewer_.turn = QuaternionD::LookRotation((middle - viewer_.place).Normalized());
}

// First around the body until the other one shows above it; then over it and away, and the other one grows. What is a
// long way depends on how near one is: each doubling of the distance takes as long as the one before.
void SpaceFlight::Travel(const Vector3D& from, const Vector3D& to, const Vector3D& offset, const Vector3D& goal,
                         double done) {
    const Vector3D ahead = (to - from).Normalized();
    // The lens changes during the flight; the path must not change with it.
    const double lens = width_ > 0 ? lens_ : viewer_.fieldOfView;
    const double beside = 0.4 * lens / Vector3D::Angle(-ahead, Vector3D::up) * MathLib::MathEx::Deg2Rad;
    const double last = goal.Magnitude();
    // Whoever comes from the ground rises first, and steps back from what is larger than the way.
    constexpr double kHigh = 3;
    const double height =
        std::max({offset.Magnitude(), kHigh * start_.body->Radius(), 2 * last - Vector3D::Distance(from, to)});
    const double around = Step(done, 0, 0.3);
    const Vector3D start = from + Between(offset, Between(-ahead, Vector3D::up, beside), around) *
                                      (offset.Magnitude() * std::pow(height / offset.Magnitude(), around));

    const double way = Vector3D::Distance(start, to);
    // Both parts count in logarithms. For a way of 2000 with 10 at each end they are about 4.62
    // and 4.61, together 9.22, of which 2.22 is dark; both formulas for what is left give 1000
    // where they meet.
    const double leaving = std::log1p(way / 2 / height);
    const double arriving = std::max(std::log(way / 2 / last), 0.0);
    // Where there is nothing to see, it is over soon.
    constexpr double kSeen = 7;
    constexpr double kFastest = 12;
    const double dark = std::clamp(leaving + arriving - kSeen, 0.0, kFastest);
    const double time = std::pow(std::clamp((done - 0.2) / 0.8, 0.0, 1.0), 1 + 0.2 * high_);
    const double gone = (leaving + arriving - dark) * time * time * (3 - 2 * time) + dark * Step(time, 0.1, 0.58);
    const double rest = leaving + arriving - gone;
    const double left = gone < leaving ? way - height * std::expm1(gone) : last * std::exp(rest);
    const double swing = std::min(leaving + arriving, std::clamp(arriving, 1.0, 4.0));  // to the side that one sees
    const double out = left / way;
    // Zero at both ends and highest halfway, at 3/16 of the way.
    const double rise = 3 * high_ * way * out * out * (1 - out) * (1 - out);  // the Sun may stand between them
    viewer_.place = to + Between(goal, start - to, Step(rest, 0, swing)) * left + Vector3D::up * rise;
    StayAbove();
    viewer_.turn = QuaternionD::LookRotation(Between(from - start, to - viewer_.place, Step(done, 0.2, 0.4)));
}

void SpaceFlight::Update(double jd, float seconds) {
    jd_ = jd;
    if (!stay_.body) return;
    FitToScreen();
    viewer_.tracked = stay_.body;
    left_ = std::max(left_ - seconds / kSeconds, 0.0);
    // Widest at 0.42 of the flight and back at the own lens by 0.66.
    const double width = dark_ * Step(1 - left_, 0.28, 0.42) * Step(left_, 0.34, 0.58);
    // The width changes by at most 1 a second, also when a new flight brings another goal for it.
    Widen(MathLib::Mathfx::MoveTowards(width_, static_cast<float>(width), seconds));
    if (left_ > 0) return Fly(jd, 1 - left_, seconds);
    const Vector3D offset = Offset(stay_, jd);
    viewer_.place = Center(stay_, jd) + offset;
    viewer_.turn = QuaternionD::LookRotation(-offset.Normalized()) * Posture(stay_, jd);
}

}  // namespace Tovu::Sky
