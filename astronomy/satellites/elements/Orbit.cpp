/*
 * Makes an orbit of a two-line element set and asks a theory for positions. The constructor
 * derives the elements first, because the period that chooses between SGP4 and SDP4 comes from
 * them. The theory works in Earth radii and minutes, and PositionEci scales its answer to
 * kilometres and seconds. Copies of an orbit share one constant theory.
 */
#include "astronomy/satellites/elements/Orbit.h"

#include <cmath>
#include <utility>

#include "astronomy/satellites/elements/Sdp4.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {

using MathLib::MathEx::TwoPi;

namespace {

constexpr double kMinutesPerDay = 1440;
constexpr double kDeepSpacePeriod = 225;  // minutes

// The published mean motion holds another mean orbit than the one that the theories start from.
Orbit::Elements ElementsOf(const Tle& tle, const WgsModel& model) {
    using enum Tle::Field;
    const auto angle = [&](Tle::Field field) { return tle.GetField(field, Tle::Unit::Radians); };
    const double i = angle(Inclination), e = tle.GetField(Eccentricity);
    // From turns a day to radians a minute: 15.72 becomes about 0.0686.
    const double published = tle.GetField(MeanMotion) * TwoPi / kMinutesPerDay;
    const double cosine = std::cos(i);
    // Positive near the equator, where the motion comes out below the published one, and negative
    // for orbits over the poles.
    const double flattened = 1.5 * model.Ck2() * (3 * cosine * cosine - 1) / std::pow(1 - e * e, 1.5);
    // Kepler's third law in Earth radii gives a first axis, which the series in `d1` then
    // corrects.
    const double a1 = std::pow(model.xke / published, 2.0 / 3), d1 = flattened / (a1 * a1);
    const double a0 = a1 * (1 - d1 * (1.0 / 3 + d1 * (1 + 134.0 / 81 * d1)));
    const double motion = published / (1 + flattened / (a0 * a0));
    return {model,
            tle.EpochJulian(),
            i,
            e,
            angle(Raan),
            angle(ArgPerigee),
            angle(MeanAnomaly),
            tle.GetField(BStarDrag),
            motion,
            std::pow(model.xke / motion, 2.0 / 3)};
}

}  // namespace

Orbit::Orbit(Satellites::Tle tle, const Satellites::WgsModel& model)
    : tle_(std::move(tle)), elements_(ElementsOf(tle_, model)) {
    // Decided by the corrected motion, not by the published one.
    if (Period() * kMinutesPerDay >= kDeepSpacePeriod) {
        theory_ = std::make_shared<Sdp4>(elements_);
    } else {
        theory_ = std::make_shared<Sgp4>(elements_);
    }
}

double Orbit::Period() const {
    return TwoPi / MeanMotion() / kMinutesPerDay;
}

double Orbit::SemiMinor() const {
    return SemiMajor() * std::sqrt(1 - Eccentricity() * Eccentricity());
}

EciTime Orbit::PositionEci(double minutesPastEpoch, bool noVelocity) const {
    const double jd = Epoch() + minutesPastEpoch / kMinutesPerDay;
    const auto state = theory_->At(minutesPastEpoch, noVelocity);
    // No state means that the satellite has come down. The exception carries the date asked for,
    // not that of the fall.
    if (!state) throw DecayException(jd, SatName());
    return {state->position * WgsModel().xkmper, state->velocity * (WgsModel().xkmper / 60), jd};
}

}  // namespace Tovu::Astronomy::Satellites
