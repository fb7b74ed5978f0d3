/*
 * Moves a satellite's mean orbit through time where the Sun, the Moon and resonance with the
 * Earth's turning count. The constructor works out one Pull for each body and, for motions near
 * one or two turns a day, a Resonance. At applies the steady rates, takes anomaly and motion from
 * the Resonance if there is one, then applies drag, adds both bodies' waves and hands the result
 * to FinalPosition. The Resonance extends its lists of steps during these const calls, so a mutex
 * guards them.
 */
#include "astronomy/satellites/elements/Sdp4.h"

#include <array>
#include <cmath>
#include <mutex>
#include <vector>

#include "astronomy/satellites/elements/SatelliteDate.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {

using MathLib::MathEx::TwoPi;

namespace {

// In 1440 minutes this makes 6.3004, a whole turn and 0.0172 more: the turning is counted against
// the stars, not the Sun.
constexpr double kEarthTurn = 0.0043752690880113;  // radians a minute

// The node is counted from the satellite's own node, so that PullOf needs only the difference
// between the two.
struct Frame {
    double zcg, zsg, zci, zsi, zch, zsh;  // cosines and sines of the body's perigee, inclination and node
};

// The body's directions are first turned into the satellite's orbit plane (a1 to a10), then by its
// perigee (x1 to x8). The z terms are built from their products, and strength scales them into
// rates and wave sizes. The motion must not be 0 and the eccentricity must lie below 1, as both s3
// and s2 divide by them. The angles zn and zm pass through unchanged for Waves.
Sdp4::Pull PullOf(const Orbit::Elements& o, const Frame& f, double strength, double zn, double ze, double zm) {
    const double si = std::sin(o.inclination), ci = std::cos(o.inclination);
    const double so = std::sin(o.perigee), co = std::cos(o.perigee);
    const double e2 = o.eccentricity * o.eccentricity, b2 = 1 - e2, b1 = std::sqrt(b2);

    const double a1 = f.zcg * f.zch + f.zsg * f.zci * f.zsh, a3 = -f.zsg * f.zch + f.zcg * f.zci * f.zsh;
    const double a7 = -f.zcg * f.zsh + f.zsg * f.zci * f.zch, a8 = f.zsg * f.zsi;
    const double a9 = f.zsg * f.zsh + f.zcg * f.zci * f.zch, a10 = f.zcg * f.zsi;
    const double a2 = ci * a7 + si * a8, a4 = ci * a9 + si * a10, a5 = -si * a7 + ci * a8, a6 = -si * a9 + ci * a10;
    const double x1 = a1 * co + a2 * so, x2 = a3 * co + a4 * so, x3 = -a1 * so + a2 * co, x4 = -a3 * so + a4 * co;
    const double x5 = a5 * so, x6 = a6 * so, x7 = a5 * co, x8 = a6 * co;

    const double z31 = 12 * x1 * x1 - 3 * x3 * x3, z32 = 24 * x1 * x2 - 6 * x3 * x4, z33 = 12 * x2 * x2 - 3 * x4 * x4;
    const double z1 = 2 * (3 * (a1 * a1 + a2 * a2) + z31 * e2) + b2 * z31;
    const double z2 = 2 * (6 * (a1 * a3 + a2 * a4) + z32 * e2) + b2 * z32;
    const double z3 = 2 * (3 * (a3 * a3 + a4 * a4) + z33 * e2) + b2 * z33;
    const double z11 = -6 * a1 * a5 + e2 * (-24 * x1 * x7 - 6 * x3 * x5);
    const double z12 = -6 * (a1 * a6 + a3 * a5) + e2 * (-24 * (x2 * x7 + x1 * x8) - 6 * (x3 * x6 + x4 * x5));
    const double z13 = -6 * a3 * a6 + e2 * (-24 * x2 * x8 - 6 * x4 * x6);
    const double z21 = 6 * a2 * a5 + e2 * (24 * x1 * x5 - 6 * x3 * x7);
    const double z22 = 6 * (a4 * a5 + a2 * a6) + e2 * (24 * (x2 * x5 + x1 * x6) - 6 * (x4 * x7 + x3 * x8));
    const double z23 = 6 * a4 * a6 + e2 * (24 * x2 * x6 - 6 * x4 * x8);

    // All four factors go with strength / motion: the slower the satellite moves, the more the
    // body changes its orbit.
    const double s3 = strength / o.motion, s2 = -0.5 * s3 / b1, s4 = s3 * b1, s1 = -15 * o.eccentricity * s4;
    const double s5 = x1 * x3 + x2 * x4, s6 = x2 * x3 + x1 * x4, s7 = x2 * x4 - x1 * x3;
    // The rate sh is dropped below 0.052359877 radians, which is 3 degrees, because the
    // constructor divides it by the sine of the inclination. The xh waves stay, since At has
    // another way for flat orbits.
    return {.zn = zn,
            .ze = ze,
            .zm = zm,
            .se = s1 * zn * s5,
            .si = s2 * zn * (z11 + z13),
            .sl = -zn * s3 * (z1 + z3 - 14 - 6 * e2),
            .sgh = s4 * zn * (z31 + z33 - 6),
            .sh = o.inclination < 0.052359877 ? 0 : -zn * s2 * (z21 + z23),
            .ee2 = 2 * s1 * s6,
            .e3 = 2 * s1 * s7,
            .xi2 = 2 * s2 * z12,
            .xi3 = 2 * s2 * (z13 - z11),
            .xl2 = -2 * s3 * z2,
            .xl3 = -2 * s3 * (z3 - z1),
            .xl4 = -2 * s3 * (-21 - 9 * e2) * ze,
            .xgh2 = 2 * s4 * z32,
            .xgh3 = 2 * s4 * (z33 - z31),
            .xgh4 = -18 * s4 * ze,
            .xh2 = -2 * s2 * z22,
            .xh3 = -2 * s2 * (z23 - z21)};
}

// The Sun's path crosses the equator at longitude 0, so the difference of the nodes is the
// satellite's node itself.
Sdp4::Pull PullOfSun(const Orbit::Elements& o, double days) {
    const Frame frame{0.1945905, -0.98088458, 0.91744867, 0.39785416, std::cos(o.node), std::sin(o.node)};
    const double anomaly = MathLib::MathEx::Remainder(6.2565837 + 0.017201977 * days, TwoPi);
    return PullOf(o, frame, 2.9864797e-6, 1.19459e-5, 0.01675, anomaly);
}

// The Moon's node runs backward, once round in about 6798 days, and its inclination to the equator
// changes with it. As zci stays between 0.878 and 0.950, zsi stays above 0.31 and can be divided
// by.
Sdp4::Pull PullOfMoon(const Orbit::Elements& o, double days) {
    const double node = 4.523602 - 0.00092422029 * days, sinNode = std::sin(node), cosNode = std::cos(node);
    const double zci = 0.91375164 - 0.03568096 * cosNode, zsi = std::sqrt(1 - zci * zci);
    const double zshl = 0.089683511 * sinNode / zsi, zchl = std::sqrt(1 - zshl * zshl);
    const double perigee = 5.8351514 + 0.001944368 * days;
    const double zx =
        std::atan2(0.39785416 * sinNode / zsi, zchl * cosNode + 0.91744867 * zshl * sinNode) + perigee - node;
    const double c = std::cos(o.node), s = std::sin(o.node);
    const Frame frame{std::cos(zx), std::sin(zx), zci, zsi, zchl * c + zshl * s, s * zchl - c * zshl};
    // The first two terms give the Moon's mean longitude; taking off its perigee leaves the mean
    // anomaly that Waves starts from.
    const double anomaly = MathLib::MathEx::Remainder(4.7199672 + 0.2299715 * days - perigee, TwoPi);
    return PullOf(o, frame, 4.7968065e-7, 0.00015835218, 0.0549, anomaly);
}

// Sums the waves of both bodies for one moment. At applies the sums only when both are in, because
// the node's share must be treated differently in flat orbits.
struct Waves {
    double e = 0, i = 0, l = 0, gh = 0, h = 0;

    void Add(const Sdp4::Pull& p, double t) {
        // The anomaly zf is the true one to the first order of the eccentricity. For the Moon, 2 *
        // 0.0549 shifts it by up to 0.11 radians.
        const double zm = p.zm + p.zn * t, zf = zm + 2 * p.ze * std::sin(zm), sine = std::sin(zf);
        // These equal -cos(2 zf) / 4 and -sin(2 zf) / 4, so they swing twice in each revolution of
        // the body, while sine swings once.
        const double f2 = 0.5 * sine * sine - 0.25, f3 = -0.5 * sine * std::cos(zf);
        e += p.ee2 * f2 + p.e3 * f3;
        i += p.xi2 * f2 + p.xi3 * f3;
        l += p.xl2 * f2 + p.xl3 * f3 + p.xl4 * sine;
        gh += p.xgh2 * f2 + p.xgh3 * f3 + p.xgh4 * sine;
        h += p.xh2 * f2 + p.xh3 * f3;
    }
};

}  // namespace

// Follows the mean longitude in steps of half a day from the epoch. Steps once taken are kept, so that the answer does
// not depend on what was asked before.
class Sdp4::Resonance {
public:
    // A pull of the Earth's shape: it goes with the sine of m·x + k·omega - phase.
    struct Term {
        double size;
        int m;
        int k;
        double phase;
    };

    // The rate xfact leaves out the satellite's motion, because Dots adds the motion of the
    // moment, which the resonance changes.
    Resonance(bool isDaily, std::vector<Term> terms, double xlamo, double xfact, double motion, double perigee,
              double omgdot)
        : IsDaily(isDaily), terms_(std::move(terms)), xfact_(xfact), perigee_(perigee), omgdot_(omgdot) {
        // Both directions start from the same state at the epoch. The lists are thus never empty,
        // which Integrate relies on when it calls back().
        steps_[0] = steps_[1] = {Dots(xlamo, motion, 0)};
    }

    // Tells At which angles the longitude was put together from, so that it can take them out
    // again.
    const bool IsDaily;

    struct Mean {
        double longitude;
        double motion;
    };
    // Takes minutes since the epoch and reads on from the last whole step towards it. For t =
    // -1500, count is 2, the state used is that at -1440, and f is -60. Each list keeps a state
    // for every half day reached, so distant dates cost time and memory once: ten years make about
    // 7305 states.
    Mean Integrate(double t) const {
        constexpr double step = 720;
        const auto count = static_cast<std::size_t>(std::abs(t) / step);
        const double direction = t < 0 ? -1 : 1;
        // The lock must last until the state has been read, as another thread's push_back may move
        // the list.
        const std::lock_guard lock(mutex_);
        std::vector<State>& steps = steps_[t < 0];
        while (steps.size() <= count) {
            // This reference ends with push_back, which may move the states; Dots has finished
            // reading it by then.
            const State& s = steps.back();
            const double d = direction * step;
            // The square of the step is positive in both directions, so only the first-order terms
            // carry the sign. The size before the push is the index of the new state, and so gives
            // its time.
            steps.push_back(Dots(s.xli + d * s.xldot + step * step / 2 * s.xndot,
                                 s.xni + d * s.xndot + step * step / 2 * s.xnddt,
                                 direction * step * static_cast<double>(steps.size())));
        }
        const State& s = steps[count];
        const double f = t - direction * step * static_cast<double>(count);
        return {s.xli + f * (s.xldot + f * s.xndot / 2), s.xni + f * (s.xndot + f * s.xnddt / 2)};
    }

private:
    // The longitude and the motion, then the first and second rate of the motion and the rate of
    // the longitude.
    struct State {
        double xli, xni, xndot, xnddt, xldot;
    };
    // Needs the time only for the perigee, which drifts evenly; the longitude and the motion must
    // already belong to that time.
    State Dots(double xli, double xni, double t) const {
        State s{xli, xni, 0, 0, xni + xfact_};
        const double omega = perigee_ + omgdot_ * t;
        for (const Term& term : terms_) {
            const double angle = term.m * xli + term.k * omega - term.phase;
            s.xndot += term.size * std::sin(angle);
            s.xnddt += term.size * term.m * std::cos(angle);
        }
        // By the chain rule the sine's rate takes the speed of x as a factor, which is the same
        // for all terms and is therefore applied once.
        s.xnddt *= s.xldot;
        return s;
    }

    std::vector<Term> terms_;
    double xfact_, perigee_, omgdot_;
    // Mutable, with the steps below, because the const Integrate must lock and extend them.
    mutable std::mutex mutex_;
    mutable std::array<std::vector<State>, 2> steps_;  // after the epoch and before it
};

namespace {

using Term = Sdp4::Resonance::Term;

// One term each for m = 1, 2 and 3, none with the perigee. Each size has its m as a factor, and
// each phase is multiplied by it, since the angle is m·(x - phase of the wave).
std::vector<Term> DailyTerms(const Orbit::Elements& o) {
    constexpr double q22 = 1.7891679e-6, q31 = 2.1460748e-6, q33 = 2.2123015e-7;
    const double c = std::cos(o.inclination), s2 = 1 - c * c, e2 = o.eccentricity * o.eccentricity, a = o.semiMajor;
    const double d = 3 * o.motion * o.motion / (a * a), up = 1 + c;
    return {{d * (0.9375 * s2 * (1 + 3 * c) - 0.75 * up) * (1 + 2 * e2) * q31 / a, 1, 0, 0.13130908},
            {2 * d * 0.75 * up * up * (1 + e2 * (-2.5 + 0.8125 * e2)) * q22, 2, 0, 2 * 2.8843198},
            {3 * d * 1.875 * up * up * up * (1 + e2 * (-6 + 6.60937 * e2)) * q33 / a, 3, 0, 3 * 0.37448087}};
}

// Powers of the eccentricity, from the lowest on.
double Series(double e, const std::array<double, 4>& factors) {
    // For e = 0.5 and {3.616, -13.247, 16.29, 0} this gives 3.616 - 6.6235 + 4.0725 = 1.065.
    return factors[0] + e * (factors[1] + e * (factors[2] + e * factors[3]));
}

// Each term is a size by distance (d), by inclination (f) and by eccentricity (g). The g series
// hold for eccentric orbits; the constructor asks for them from 0.5 on.
std::vector<Term> HalfDailyTerms(const Orbit::Elements& o) {
    constexpr double root22 = 1.7891679e-6, root32 = 3.7393792e-7, root44 = 7.3636953e-9, root52 = 1.1428639e-7,
                     root54 = 2.1765803e-9;
    constexpr double g22 = 5.7686396, g32 = 0.95240898, g44 = 1.8014998, g52 = 1.050833, g54 = 4.4108898;
    const double e = o.eccentricity, c = std::cos(o.inclination), s = std::sin(o.inclination), c2 = c * c, sq = s * s;

    // The series change at different eccentricities, and the limits belong to different sides:
    // 0.65 itself is low, 0.7 itself is not less. At 0.68, g520 takes its middle series and g533
    // its first.
    const bool low = e <= 0.65, less = e < 0.7;
    const double g201 = -0.306 - (e - 0.64) * 0.44;
    const double g211 = low ? Series(e, {3.616, -13.247, 16.29, 0}) : Series(e, {-72.099, 331.819, -508.738, 266.724});
    const double g310 =
        low ? Series(e, {-19.302, 117.39, -228.419, 156.591}) : Series(e, {-346.844, 1582.851, -2415.925, 1246.113});
    const double g322 = low ? Series(e, {-18.9068, 109.7927, -214.6334, 146.5816})
                            : Series(e, {-342.585, 1554.908, -2366.899, 1215.972});
    const double g410 =
        low ? Series(e, {-41.122, 242.694, -471.094, 313.953}) : Series(e, {-1052.797, 4758.686, -7193.992, 3651.957});
    const double g422 =
        low ? Series(e, {-146.407, 841.88, -1629.014, 1083.435}) : Series(e, {-3581.69, 16178.11, -24462.77, 12422.52});
    const double g520 = low          ? Series(e, {-532.114, 3017.977, -5740.032, 3708.276})
                        : e <= 0.715 ? Series(e, {1464.74, -4664.75, 3763.64, 0})
                                     : Series(e, {-5149.66, 29936.92, -54087.36, 31324.56});
    const double g533 = less ? Series(e, {-919.2277, 4988.61, -9064.77, 5542.21})
                             : Series(e, {-37995.78, 161616.52, -229838.2, 109377.94});
    const double g521 = less ? Series(e, {-822.71072, 4568.6173, -8491.4146, 5337.524})
                             : Series(e, {-51752.104, 218913.95, -309468.16, 146349.42});
    const double g532 = less ? Series(e, {-853.666, 4690.25, -8624.77, 5341.4})
                             : Series(e, {-40023.88, 170470.89, -242699.48, 115605.82});

    // In the equator's plane s is 0 and c is 1: f220 is 0.75 * 4 = 3 and the others vanish, which
    // leaves one term.
    const double f220 = 0.75 * (1 + 2 * c + c2), f221 = 1.5 * sq;
    const double f321 = 1.875 * s * (1 - 2 * c - 3 * c2), f322 = -1.875 * s * (1 + 2 * c - 3 * c2);
    const double f441 = 35 * sq * f220, f442 = 39.375 * sq * sq;
    const double f522 = 9.84375 * s * (sq * (1 - 2 * c - 5 * c2) + 0.33333333 * (-2 + 4 * c + 6 * c2));
    const double f523 = s * (4.92187512 * sq * (-2 - 4 * c + 10 * c2) + 6.56250012 * (1 + 2 * c - 3 * c2));
    const double f542 = 29.53125 * s * (2 - 8 * c + c2 * (-12 + 8 * c + 10 * c2));
    const double f543 = 29.53125 * s * (-2 - 8 * c + c2 * (12 + 8 * c - 10 * c2));

    const double a = o.semiMajor, d2 = 3 * o.motion * o.motion / (a * a), d3 = d2 / a, d4 = d3 / a, d5 = d4 / a;
    // In each row stand size, m, k and phase, in the order of Term. Rows with m = 2 have 2 as a
    // factor, as in DailyTerms.
    return {{d2 * root22 * f220 * g201, 1, 2, g22},     {d2 * root22 * f221 * g211, 1, 0, g22},
            {d3 * root32 * f321 * g310, 1, 1, g32},     {d3 * root32 * f322 * g322, 1, -1, g32},
            {2 * d4 * root44 * f441 * g410, 2, 2, g44}, {2 * d4 * root44 * f442 * g422, 2, 0, g44},
            {d5 * root52 * f522 * g520, 1, 1, g52},     {d5 * root52 * f523 * g532, 1, -1, g52},
            {2 * d5 * root54 * f542 * g521, 2, 1, g54}, {2 * d5 * root54 * f543 * g533, 2, -1, g54}};
}

}  // namespace

Sdp4::Sdp4(const Orbit::Elements& elements) : Norad(elements), thgr_(Gmst(elements.epoch)) {
    const double days = o_.epoch - 2415020;  // since noon of the last day of 1899
    sun_ = PullOfSun(o_, days);
    moon_ = PullOfMoon(o_, days);
    sse_ = sun_.se + moon_.se;
    ssi_ = sun_.si + moon_.si;
    ssl_ = sun_.sl + moon_.sl;
    const double sh = sun_.sh + moon_.sh;
    // Below 3 degrees both shares of sh are 0, and sinio_ may be 0 as well; the test avoids 0 / 0.
    ssh_ = sh == 0 ? 0 : sh / sinio_;
    // When the node moves, the perigee counted from it shifts by the cosine's share, which is
    // taken off here.
    ssg_ = sun_.sgh + moon_.sgh - cosio_ * ssh_;

    const double n = o_.motion;
    // In turns a day the limits are 0.8 to 1.2 here, and about 1.89 to 2.12 below, where the orbit
    // must be eccentric too. A motion of 1.0027 turns is 0.004375 and counts as daily; one of
    // 2.0056 turns with an eccentricity of 0.01 gets no Resonance.
    if (0.0034906585 < n && n < 0.0052359877) {
        resonance_ = std::make_unique<Resonance>(true, DailyTerms(o_), o_.anomaly + o_.node + o_.perigee - thgr_,
                                                 xmdot_ + omgdot_ + xnodot_ - kEarthTurn + ssl_ + ssg_ + ssh_ - n, n,
                                                 o_.perigee, omgdot_);
    } else if (0.00826 <= n && n <= 0.00924 && o_.eccentricity >= 0.5) {
        resonance_ =
            std::make_unique<Resonance>(false, HalfDailyTerms(o_), o_.anomaly + 2 * (o_.node - thgr_),
                                        xmdot_ + ssl_ + 2 * (xnodot_ + ssh_ - kEarthTurn) - n, n, o_.perigee, omgdot_);
    }
}

// Defined here, where Resonance is complete: the unique_ptr cannot delete it from the header's
// mere declaration.
Sdp4::~Sdp4() = default;

std::optional<NoradState> Sdp4::At(double t, bool noVelocity) const {
    double anomaly = o_.anomaly + (xmdot_ + ssl_) * t, perigee = o_.perigee + (omgdot_ + ssg_) * t;
    double node = o_.node + t * (xnodot_ + ssh_ + xnodcf_ * t), motion = o_.motion;
    double e = o_.eccentricity + sse_ * t, inclination = o_.inclination + ssi_ * t;
    if (resonance_) {
        const auto mean = resonance_->Integrate(t);
        const double turned = thgr_ + kEarthTurn * t - node;
        // Solves the constructor's sum for the anomaly. Node and perigee must already have been
        // moved to t; at t = 0 everything cancels and o_.anomaly comes back.
        anomaly = mean.longitude + (resonance_->IsDaily ? turned - perigee : 2 * turned);
        motion = mean.motion;
    }
    const double shrunk = 1 - c1_ * t;
    // Kepler's third law gives the axis from the motion of the moment, so that resonance changes
    // the size of the orbit too; then drag shrinks it.
    const double a = std::pow(o_.model.xke / motion, 2.0 / 3) * shrunk * shrunk;
    e -= o_.bstar * c4_ * t;
    anomaly = std::fmod(anomaly + o_.motion * t2cof_ * t * t, TwoPi);
    node = std::fmod(node, TwoPi);
    perigee = std::fmod(perigee, TwoPi);

    Waves waves;
    waves.Add(sun_, t);
    waves.Add(moon_, t);
    e += waves.e;
    inclination += waves.i;
    const double si = std::sin(inclination), ci = std::cos(inclination);
    // The limit is about 11.5 degrees, tested with the waves included. Above it si is large enough
    // to divide the node's wave by.
    if (inclination >= 0.2) {
        perigee += waves.gh - ci * waves.h / si;
        node += waves.h / si;
        anomaly += waves.l;
    } else {
        // In a flat orbit the node runs wild: the plane itself is tilted instead.
        if (node < 0) node += TwoPi;
        const double sn = std::sin(node), cn = std::cos(node);
        // The sum of the angles is kept before the node is replaced; the perigee then takes up the
        // difference, so that the satellite does not jump along its orbit.
        const double longitude = anomaly + perigee + ci * node + waves.l + waves.gh - waves.i * node * si;
        double tilted =
            std::atan2(si * sn + waves.h * cn + waves.i * ci * sn, si * cn - waves.h * sn + waves.i * ci * cn);
        if (tilted < 0) tilted += TwoPi;
        // Keeps the new node on the same turn as the old one. With node 6.2 and tilted 0.1 it
        // becomes 6.383. Otherwise ci * node would be off by ci turns, which is not a whole turn,
        // and the perigee would come out wrong.
        if (std::abs(node - tilted) > TwoPi / 2) tilted += tilted < node ? TwoPi : -TwoPi;
        node = tilted;
        anomaly += waves.l;
        perigee = longitude - anomaly - ci * node;
    }
    return FinalPosition({inclination, perigee, e, a, anomaly + perigee + node, node}, noVelocity);
}

}  // namespace Tovu::Astronomy::Satellites
