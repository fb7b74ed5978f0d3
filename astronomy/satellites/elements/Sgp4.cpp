/*
 * Works out how the air and the flattened Earth change a mean orbit, and turns the orbit of one
 * moment into a position and a velocity. The constructor of Norad prepares the coefficients once
 * for both theories, and that of Sgp4 builds its finer drag terms on them. At moves the mean
 * elements to the time t; FinalPosition then adds the long and the short waves. An impossible
 * eccentricity there ends in an exception, a satellite below the ground in an empty result.
 */
#include "astronomy/satellites/elements/Sgp4.h"

#include <algorithm>
#include <cmath>

#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {

using MathLib::Vector3D;
using MathLib::MathEx::TwoPi;

namespace {

constexpr double kLeastEccentricity = 1e-4;  // below it, terms that divide by the eccentricity are left out

double Pow4(double x) {
    return x * x * x * x;
}

}  // namespace

Norad::Norad(const Orbit::Elements& elements) : o_(elements), k2_(elements.model.Ck2()) {
    const double radius = o_.model.xkmper, e = o_.eccentricity, a = o_.semiMajor, n = o_.motion;
    cosio_ = std::cos(o_.inclination);
    sinio_ = std::sin(o_.inclination);
    betao2_ = 1 - e * e;
    betao_ = std::sqrt(betao2_);

    // The air's density falls off from a height that lies lower for low satellites.
    const double perigee = (a * (1 - e) - 1) * radius;
    // In kilometres, and without a jump at either limit: a perigee at 156 gives 78, one at 120
    // gives 42, and from 98 down it stays 20.
    const double s = perigee >= 156 ? 78 : perigee > 98 ? perigee - 78 : 20;
    s4_ = 1 + s / radius;
    const double qoms24 = Pow4((120 - s) / radius);

    const double th2 = cosio_ * cosio_, th4 = th2 * th2, x3thm1 = 3 * th2 - 1, x1mth2 = 1 - th2;
    const double pinvsq = 1 / (a * a * betao2_ * betao2_);
    tsi_ = 1 / (a - s4_);
    eta_ = a * e * tsi_;
    eeta_ = e * eta_;
    // The absolute value keeps the power of 3.5 below real even where etasq exceeds 1.
    const double etasq = eta_ * eta_, psisq = std::abs(1 - etasq);
    coef_ = qoms24 * Pow4(tsi_);
    coef1_ = coef_ / std::pow(psisq, 3.5);
    const double c2 = coef1_ * n *
                      (a * (1 + 1.5 * etasq + eeta_ * (4 + etasq)) +
                       0.75 * k2_ * tsi_ / psisq * x3thm1 * (8 + 3 * etasq * (8 + etasq)));
    c1_ = o_.bstar * c2;
    a3ovk2_ = -o_.model.j3 / k2_;
    if (e > kLeastEccentricity) c3_ = coef_ * tsi_ * a3ovk2_ * n * sinio_ / e;
    c4_ = 2 * n * coef1_ * a * betao2_ *
          (eta_ * (2 + 0.5 * etasq) + e * (0.5 + 2 * etasq) -
           2 * k2_ * tsi_ / (a * psisq) *
               (-3 * x3thm1 * (1 - 2 * eeta_ + etasq * (1.5 - 0.5 * eeta_)) +
                0.75 * x1mth2 * (2 * etasq - eeta_ * (1 + etasq)) * std::cos(2 * o_.perigee)));

    // The factors t1 and t2 are of first and second order in k2_, and t3 goes with Ck4. They
    // divide by powers of the axis, so the rates fade quickly with distance.
    const double t1 = 3 * k2_ * pinvsq * n, t2 = t1 * k2_ * pinvsq, t3 = 1.25 * o_.model.Ck4() * pinvsq * pinvsq * n;
    xmdot_ = n + 0.5 * t1 * betao_ * x3thm1 + 0.0625 * t2 * betao_ * (13 - 78 * th2 + 137 * th4);
    // To first order the perigee stands still where 5 * th2 is 1, at an inclination of about 63.4
    // degrees.
    omgdot_ = -0.5 * t1 * (1 - 5 * th2) + 0.0625 * t2 * (7 - 114 * th2 + 395 * th4) + t3 * (3 - 36 * th2 + 49 * th4);
    const double xhdot1 = -t1 * cosio_;
    xnodot_ = xhdot1 + (0.5 * t2 * (4 - 19 * th2) + 2 * t3 * (3 - 7 * th2)) * cosio_;
    xnodcf_ = 3.5 * betao2_ * xhdot1 * c1_;
    t2cof_ = 1.5 * c1_;
}

std::optional<NoradState> Norad::FinalPosition(const MeanOrbit& mean, bool noVelocity) const {
    const double e = mean.eccentricity, a = mean.semiMajor;
    // Written as a negation so that an eccentricity that is not a number throws too.
    if (!(e * e <= 1)) throw PropagationException("Error in elements data");
    const double ci = std::cos(mean.inclination), si = std::sin(mean.inclination);

    // Waves as long as the perigee takes to come round.
    constexpr double leastSum = 1.5e-12;  // straight backward, 1 + ci would be 0
    const double sum = std::abs(1 + ci) > leastSum ? 1 + ci : leastSum;
    const double axn = e * std::cos(mean.perigee), temp = 1 / (a * (1 - e * e));
    const double xlt = mean.longitude + temp * 0.125 * a3ovk2_ * si * (3 + 5 * ci) / sum * axn;
    const double ayn = e * std::sin(mean.perigee) + temp * 0.25 * a3ovk2_ * si;

    // Kepler's equation is solved for the angle from the node, with the eccentricity split into
    // axn and ayn. So nothing divides by it, and nearly circular orbits, whose perigee is ill
    // defined, work as well.
    const double capu = std::fmod(xlt - mean.node, TwoPi);
    double eo = capu, sineo = std::sin(eo), coseo = std::cos(eo);
    for (int i = 0; i < 10; ++i) {
        double step = (capu - ayn * coseo + axn * sineo - eo) / (1 - axn * coseo - ayn * sineo);
        // The root lies within about e of capu, where the search starts; a longer first Newton
        // step would overshoot in very eccentric orbits.
        if (i == 0) step = std::clamp(step, -e, e);
        eo += step;
        sineo = std::sin(eo);
        coseo = std::cos(eo);
        if (std::abs(step) <= 1e-12) break;
    }

    // Waves of one revolution.
    const double ecose = axn * coseo + ayn * sineo, esine = axn * sineo - ayn * coseo;
    const double elsq = axn * axn + ayn * ayn, pl = a * (1 - elsq), r = a * (1 - ecose), betal = std::sqrt(1 - elsq);
    const double cosu = a / r * (coseo - axn + ayn * esine / (1 + betal));
    const double sinu = a / r * (sineo - ayn - axn * esine / (1 + betal));
    const double sin2u = 2 * sinu * cosu, cos2u = 2 * cosu * cosu - 1;
    const double t1 = k2_ / pl, t2 = t1 / pl;
    const double x3thm1 = 3 * ci * ci - 1, x1mth2 = 1 - ci * ci, x7thm1 = 7 * ci * ci - 1;
    const double rk = r * (1 - 1.5 * t2 * betal * x3thm1) + 0.5 * t1 * x1mth2 * cos2u;
    // Lengths are equatorial radii, so below 1 the satellite is under the ground. A radius that is
    // not a number ends here too.
    if (!(rk >= 1)) return std::nullopt;
    const double uk = std::atan2(sinu, cosu) - 0.25 * t2 * x7thm1 * sin2u;
    const double nodek = mean.node + 1.5 * t2 * ci * sin2u;
    const double ik = mean.inclination + 1.5 * t2 * ci * si * cos2u;

    const double sinn = std::sin(nodek), cosn = std::cos(nodek), sini = std::sin(ik), cosi = std::cos(ik);
    // Two unit vectors span the orbit's plane: one to the ascending node, one a quarter turn
    // ahead. At uk = 0 the satellite stands at the node.
    const Vector3D toNode{cosn, sinn, 0}, ahead{-sinn * cosi, cosn * cosi, sini};
    const double sinuk = std::sin(uk), cosuk = std::cos(uk);
    const Vector3D out = toNode * cosuk + ahead * sinuk;
    if (noVelocity) return NoradState{out * rk, {}};

    // From here on speeds are in radii a minute, along the radius and across it.
    const double xn = o_.model.xke / std::pow(a, 1.5);
    const double rdot = o_.model.xke * std::sqrt(a) * esine / r - xn * t1 * x1mth2 * sin2u;
    const double rfdot = o_.model.xke * std::sqrt(pl) / r + xn * t1 * (x1mth2 * cos2u + 1.5 * x3thm1);
    return NoradState{out * rk, out * rdot + (ahead * cosuk - toNode * sinuk) * rfdot};
}

Sgp4::Sgp4(const Orbit::Elements& elements) : Norad(elements) {
    const double e = o_.eccentricity, a = o_.semiMajor, etasq = eta_ * eta_;
    isSimple_ = a * (1 - e) < 220 / o_.model.xkmper + 1;
    c5_ = 2 * coef1_ * a * betao2_ * (1 + 2.75 * (etasq + eeta_) + eeta_ * etasq);
    omgcof_ = o_.bstar * c3_ * std::cos(o_.perigee);
    if (e > kLeastEccentricity) xmcof_ = -2.0 / 3 * coef_ * o_.bstar / eeta_;
    // The values at the epoch are taken off again in At, so that its corrections are 0 at t = 0.
    delmo_ = std::pow(1 + eta_ * std::cos(o_.anomaly), 3);
    sinmo_ = std::sin(o_.anomaly);
    // The coefficients below then keep the zeros of their declaration, and the polynomials in At
    // shorten to 1 - c1_ * t and t2cof_ * t * t.
    if (isSimple_) return;
    const double c1sq = c1_ * c1_;
    d2_ = 4 * a * tsi_ * c1sq;
    const double temp = d2_ * tsi_ * c1_ / 3;
    d3_ = (17 * a + s4_) * temp;
    d4_ = 0.5 * temp * a * tsi_ * (221 * a + 31 * s4_) * c1_;
    t3cof_ = d2_ + 2 * c1sq;
    t4cof_ = 0.25 * (3 * d3_ + c1_ * (12 * d2_ + 10 * c1sq));
    t5cof_ = 0.2 * (3 * d4_ + 12 * c1_ * d3_ + 6 * d2_ * d2_ + 15 * c1sq * (2 * d2_ + c1sq));
}

std::optional<NoradState> Sgp4::At(double t, bool noVelocity) const {
    double anomaly = o_.anomaly + xmdot_ * t, perigee = o_.perigee + omgdot_ * t;
    const double node = o_.node + t * (xnodot_ + xnodcf_ * t);
    double e = o_.eccentricity - o_.bstar * c4_ * t;
    if (!isSimple_) {
        const double delta = omgcof_ * t + xmcof_ * (std::pow(1 + eta_ * std::cos(anomaly), 3) - delmo_);
        // What the anomaly gains the perigee loses, so their sum, and with it the longitude, stays
        // as it was.
        anomaly += delta;
        perigee -= delta;
        e -= o_.bstar * c5_ * (std::sin(anomaly) - sinmo_);
    }
    // Drag may carry the eccentricity slightly below 0: -0.0005 still passes and is raised to 1e-6
    // below. Anything further out, or not a number, counts as come down.
    if (!(e >= -0.001 && e < 1)) return std::nullopt;
    const double shrunk = 1 - t * (c1_ + t * (d2_ + t * (d3_ + t * d4_)));
    const double advance = t * t * (t2cof_ + t * (t3cof_ + t * (t4cof_ + t * t5cof_)));
    return FinalPosition({o_.inclination, perigee, std::max(e, 1e-6), o_.semiMajor * shrunk * shrunk,
                          anomaly + perigee + node + o_.motion * advance, node},
                         noVelocity);
}

}  // namespace Tovu::Astronomy::Satellites
