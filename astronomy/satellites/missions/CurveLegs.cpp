/*
 * Builds legs from positions and velocities at given dates, without any forces. Leaving and
 * Joining measure such states from the caches of neighbouring bodies, the constructors turn them
 * into cubics or Bézier points, and GetPosition only evaluates these for a date. Both states of a
 * leg must be measured from the same parent, since the curves run in coordinates relative to it. A
 * SplineBodyMath can be corrected after it is built and then resets its cache, while SetLanding
 * reshapes the end of a Bézier leg without touching one.
 */
#include "astronomy/satellites/missions/CurveLegs.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>
#include <stdexcept>

#include "astronomy/mechanics/bodies/OrbitCache.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Missions {

using MathLib::Vector3D;
using MathLib::MathEx::Clamp01;
using MathLib::MathEx::TwoPi;

namespace {

// A full turn at the mean angular speed of the leg: a quarter turn in 3 days gives 12 days. The
// floor of 0.01 radians keeps the result finite, at about 628 durations, when both ends lie in the
// same direction.
double PeriodOf(double duration, const Vector3D& from, const Vector3D& to) {
    return duration * TwoPi / std::max(0.01, Vector3D::Angle(from, to));
}

// The time step for measuring a velocity. It shrinks for a body whose period or span is below one
// day, so that it stays short against the curve and inside the body's dates: a span of 0.5 days
// gives 0.00005 days.
double Moment(const IBodyMath& body, double jd) {
    return std::min(0.0001, std::min(body.OrbitPeriod(jd), Span(body)) / 10000);
}

}  // namespace

// The difference looks backward, so a body whose way ends at jd is not asked for a later date.
State State::Leaving(const IBodyMath& body, const IBodyMath& parent, double jd) {
    const double moment = Moment(body, jd);
    const Vector3D here = Relative(body, parent, jd);
    return {here, (here - Relative(body, parent, jd - moment)) / moment};
}

// The difference looks forward, so a body whose way begins at jd is not asked for an earlier date.
State State::Joining(const IBodyMath& body, const IBodyMath& parent, double jd) {
    const double moment = Moment(body, jd);
    const Vector3D here = Relative(body, parent, jd);
    return {here, (Relative(body, parent, jd + moment) - here) / moment};
}

// Solves for the two terms that the start leaves open, so that position and velocity at the
// duration are those of the second state. From rest at 0 to rest at 1 in 2 days, a is -0.25 and b
// is 0.75, which gives 0.5 after one day and 1 after two. The duration is a divisor and must not
// be zero.
Cubic::Cubic(const State& from, const State& to, double duration) : velocity(from.velocity), position(from.position) {
    const double t = duration;
    const Vector3D way = to.position - from.position;
    a = (from.velocity + to.velocity) / (t * t) - way * (2 / (t * t * t));
    b = way * (3 / (t * t)) - (to.velocity + from.velocity * 2) / t;
}

// --- One cubic

TwoPointSplineBodyMath::TwoPointSplineBodyMath(const State& from, const State& to, double startJd, double finishJd)
    : startJd_(startJd), cubic_(from, to, finishJd - startJd) {
    orbitPeriod_ = PeriodOf(finishJd - startJd, from.position, to.position);
    orbitSize_ = std::max(from.position.Magnitude(), to.position.Magnitude());
    curvature_ = 10000;
    minValidDate_ = startJd;
}

Vector3D TwoPointSplineBodyMath::GetPosition(double jd) const {
    const Vector3D position = cubic_.At(jd - startJd_);
    // The cubic still gives the direction; only the length is replaced.
    return GetAltitude ? position.Normalized() * GetAltitude(jd) : position;
}

// --- With a speed of its own

ApolloTwoPointBodyMath::ApolloTwoPointBodyMath(const State& from, const State& to, double startJd, double finishJd,
                                               double geometry)
    : ApolloTwoPointBodyMath(from, to, startJd, finishJd,
                             std::min(from.velocity.Magnitude(), to.velocity.Magnitude()) * geometry,
                             std::min(from.velocity.Magnitude(), to.velocity.Magnitude()) * geometry) {}

// Keeps the shape of the cubic apart from the pace along it. The pace falls evenly from c1 to the
// cruise factor, stays there, and rises evenly to c2. Its sum over the leg has to equal the
// duration, or the ship would miss the end of the curve. The curve speeds are divisors and must
// not be zero.
ApolloTwoPointBodyMath::ApolloTwoPointBodyMath(const State& from, const State& to, double startJd, double finishJd,
                                               double startCurve, double finishCurve)
    : startJd_(startJd), duration_(finishJd - startJd) {
    const double c1 = from.velocity.Magnitude() / startCurve, c2 = to.velocity.Magnitude() / finishCurve;
    startFactor_ = c1;
    cruiseFactor_ = 0.75;
    // This change makes the time gained at both ends equal to what a cruise at 0.75 loses. With c1
    // = c2 = 2 and 10 days it is 0.625, the cruise lasts from day 2 to day 8, and the curve time
    // adds up to 2.75 + 4.5 + 2.75 = 10.
    change_ = ((c1 - 0.75) * (c1 - 0.75) + (c2 - 0.75) * (c2 - 0.75)) / (2 * duration_ * 0.25);
    if (change_ < (c1 + c2 - 1.5) / duration_) {  // no time is left for a cruise
        // Now the two changes of pace fill the whole duration, and the lowest pace follows from a
        // quadratic equation. With c1 = c2 = 1.2 it is 0.8, reached halfway. The root's content is
        // a sum of squares by algebra, so the limit at 0 matters only for rounding.
        cruiseFactor_ = 1 - std::sqrt(std::max(0.0, 16 - 8 * (2 * c1 + 2 * c2 - c1 * c1 - c2 * c2))) / 4;
        change_ = (c1 + c2 - 2 * cruiseFactor_) / duration_;
    }
    if (change_ > 0 && cruiseFactor_ <= std::min(c1, c2)) {
        cruiseBegin_ = (c1 - cruiseFactor_) / change_;
        cruiseEnd_ = duration_ - (c2 - cruiseFactor_) / change_;
        // Dividing by the factors here cancels them in the motion, so the ship still has the given
        // velocities at its ends.
        cubic_ = Cubic({from.position, from.velocity / c1}, {to.position, to.velocity / c2}, duration_);
    } else {  // slower at the ends than in between: the plain curve
        startFactor_ = cruiseFactor_ = 1;
        // With these values GetPosition passes the elapsed time to the cubic unchanged.
        change_ = cruiseBegin_ = 0;
        cruiseEnd_ = duration_;
        cubic_ = Cubic(from, to, duration_);
    }
    orbitPeriod_ = PeriodOf(duration_, from.position, to.position);
    orbitSize_ = std::max(from.position.Magnitude(), to.position.Magnitude());
    curvature_ = 10000;
    minValidDate_ = startJd;
}

// Turns the date into curve time, the area under the pace, and evaluates the cubic there. Dates
// before the start stay at the first position; dates after the finish are not limited.
Vector3D ApolloTwoPointBodyMath::GetPosition(double jd) const {
    const double t = std::max(jd - startJd_, 0.0);
    if (t < cruiseBegin_) return cubic_.At(startFactor_ * t - change_ * t * t / 2);
    const double later = std::max(t - cruiseEnd_, 0.0);
    // The middle term is the curve time used up before the cruise, at the average of the first
    // pace and the cruise pace.
    return cubic_.At((t - cruiseBegin_) * cruiseFactor_ + cruiseBegin_ * (startFactor_ + cruiseFactor_) / 2 +
                     change_ * later * later / 2);
}

// --- Bézier

BezierBodyMath::BezierBodyMath(const State& from, const State& to, double startJd, double finishJd, double startCoef,
                               double finishCoef)
    : startJd_(startJd), duration_(finishJd - startJd), from_(from), to_(to) {
    // The inner points fix the directions at the ends. The speeds there match the states only if a
    // coefficient times Reach is a third of the duration.
    afterStart_ = from.position + from.velocity * (startCoef * Reach());
    beforeEnd_ = to.position - to.velocity * (finishCoef * Reach());
    orbitPeriod_ = PeriodOf(duration_, from.position, to.position);
    orbitSize_ = std::max(from.position.Magnitude(), to.position.Magnitude());
}

// The time that the way takes at the mean speed of its ends.
double BezierBodyMath::Reach() const {
    // Reads both stored states, so they must be set before the inner points are computed. At least
    // one velocity must differ from zero.
    return 2 * Vector3D::Distance(from_.position, to_.position) /
           (from_.velocity.Magnitude() + to_.velocity.Magnitude());
}

// Changes the stored velocity, so repeated calls add up. The inner point before the end has to be
// computed again, while the one after the start keeps its place.
void BezierBodyMath::SetLanding(double coef) {
    to_.velocity -= to_.position.Normalized() * coef;
    beforeEnd_ = to_.position - to_.velocity * (coef * Reach());
}

Vector3D BezierBodyMath::GetPosition(double jd) const {
    // The four weights add up to 1 for every s, and dates outside the leg continue the curve.
    const double s = (jd - startJd_) / duration_, r = 1 - s;
    return from_.position * (r * r * r) + afterStart_ * (3 * s * r * r) + beforeEnd_ * (3 * s * s * r) +
           to_.position * (s * s * s);
}

// --- Many states

SplineBodyMath::SplineBodyMath(std::span<const std::byte> bytes) {
    constexpr std::size_t record = 14, size = sizeof(double);
    const std::size_t count = bytes.size() / size;
    // The smallest input is one record and the two closing numbers: 16 doubles, or 128 bytes.
    if (bytes.size() % size != 0 || count < record + 2) throw std::invalid_argument("SplineBodyMath: no whole records");
    const auto value = [&](std::size_t i) {
        std::uint64_t bits = 0;
        // Starts from the highest byte, so the result does not depend on the byte order of the
        // machine.
        for (std::size_t b = size; b-- > 0;) bits = bits << 8 | std::to_integer<std::uint64_t>(bytes[i * size + b]);
        return std::bit_cast<double>(bits);
    };
    // Changes the axes and the handedness of the stored vectors: (1, 2, 3) becomes (-1, 3, -2).
    const auto vector = [&](std::size_t i) { return Vector3D{-value(i), value(i + 2), -value(i + 1)}; };
    // The two closing numbers are too few for a record, so the loop stops before them.
    for (std::size_t i = 0; i + record <= count; i += record) {
        Piece& piece = pieces_.emplace_back(Piece{value(i), value(i + 1), {}});
        piece.cubic.a = vector(i + 2);
        piece.cubic.b = vector(i + 5);
        piece.cubic.velocity = vector(i + 8);
        piece.cubic.position = vector(i + 11);
    }
    Finish(value(count - 2), value(count - 1));
}

// Dates must ascend without repeats, because each gap is a divisor and IndexAt searches by order.
SplineBodyMath::SplineBodyMath(const std::vector<State>& states, const std::vector<double>& dates) {
    if (states.empty() || states.size() != dates.size()) throw std::invalid_argument("SplineBodyMath: no states");
    double angle = 0, size = 0;
    for (std::size_t i = 0; i < states.size(); ++i) {
        const State& here = states[i];
        size = std::max(size, here.position.Magnitude());
        Piece& piece = pieces_.emplace_back(Piece{dates[i], 0, {}});
        piece.cubic.velocity = here.velocity;
        piece.cubic.position = here.position;
        // The last state has no successor. Its piece keeps only position and velocity, so the way
        // goes on straight after the last date.
        if (i + 1 == states.size()) break;
        const double duration = dates[i + 1] - dates[i];
        piece.cubic = Cubic(here, states[i + 1], duration);
        piece.period = PeriodOf(duration, here.position, states[i + 1].position);
        // An angle between two directions is at most half a turn, so states must lie closer
        // together than that for the sum to be right.
        angle += Vector3D::Angle(here.position, states[i + 1].position);
    }
    Finish(angle, size);
    // Has to follow Finish, which computes this period.
    pieces_.back().period = orbitPeriod_;
}

// Needs the pieces in place, since the dates come from them. A way of 10 days through two full
// turns gets a period of 5 days.
void SplineBodyMath::Finish(double angle, double size) {
    orbitPeriod_ = (LastJd() - FirstJd()) * TwoPi / angle;
    orbitSize_ = size;
    curvature_ = 10000;
    minValidDate_ = FirstJd();
}

// With dates 10, 20 and 30, a jd of 20 gives 1, 5 gives 0 and 35 gives 2.
std::size_t SplineBodyMath::IndexAt(double jd) const {
    const auto next = std::ranges::upper_bound(pieces_, jd, {}, &Piece::jd);
    return next == pieces_.begin() ? 0 : static_cast<std::size_t>(next - pieces_.begin() - 1);
}

Vector3D SplineBodyMath::GetPosition(double jd) const {
    const Piece& piece = pieces_[IndexAt(jd)];
    Vector3D position = piece.cubic.At(jd - piece.jd);
    // The offset is whole up to start_.jd and fades afterwards: halfway through the duration, half
    // of it is left.
    if (jd < start_.jd + start_.duration) {
        position += start_.offset * Ramp(Clamp01((start_.jd + start_.duration - jd) / start_.duration));
    }
    // The mirror image: the offset grows before finish_.jd and stays whole after it.
    if (jd > finish_.jd - finish_.duration) {
        position += finish_.offset * Ramp(Clamp01((jd - finish_.jd + finish_.duration) / finish_.duration));
    }
    return position;
}

double SplineBodyMath::OrbitPeriod(double jd) const {
    const std::size_t i = IndexAt(jd);
    // The last piece has no next period to blend with.
    if (i + 1 == pieces_.size()) return pieces_[i].period;
    const double part = (jd - pieces_[i].jd) / (pieces_[i + 1].jd - pieces_[i].jd);
    return std::lerp(pieces_[i].period, pieces_[i + 1].period, part);
}

void SplineBodyMath::Correct(Correction& correction, const Vector3D& realPosition, double jd, double duration) {
    const auto cache = Cache();
    if (!cache) throw std::invalid_argument("a leg without a cache can't be corrected");
    // GetPosition adds the stored offsets, so the old one must be gone before the new one is
    // measured. The correction at the other end still counts where it reaches jd.
    correction = {};  // the new one counts from the way itself
    correction = {realPosition - cache->ParentPosition(jd) - GetPosition(jd), jd, duration};
    // Positions cached before this belong to the old way.
    cache->ResetCache();
}

void SplineBodyMath::StartCorrection(const Vector3D& realPosition, double jd, double duration) {
    Correct(start_, realPosition, jd, duration);
}

void SplineBodyMath::FinishCorrection(const Vector3D& realPosition, double jd, double duration) {
    Correct(finish_, realPosition, jd, duration);
}

}  // namespace Tovu::Astronomy::Missions
