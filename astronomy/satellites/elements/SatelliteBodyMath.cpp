/*
 * Places a satellite for dates far from those of its elements as well. Until `cycleJd_` the orbit
 * of the date is computed, and after it one turn is repeated without end. AddTles replaces the
 * single orbit by a list sorted by epoch, which must be in order before RepeatFrom, since that
 * already asks for positions.
 */
#include "astronomy/satellites/elements/SatelliteBodyMath.h"

#include <algorithm>
#include <utility>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy {

using MathLib::QuaternionD;
using MathLib::Vector3D;

SatelliteBodyMath::SatelliteBodyMath(Satellites::Orbit orbit, double validPeriod)
    : orbit_(std::move(orbit)), validPeriod_(validPeriod) {
    minValidDate_ = orbit_.Epoch() - validPeriod;
    orbitPeriod_ = orbit_.Period();
    orbitSize_ = orbit_.SemiMajor();
    RepeatFrom(orbit_.Epoch() + validPeriod);
}

void SatelliteBodyMath::RepeatFrom(double jd) {
    cycleJd_ = jd;
    // What one turn fails to close. GetPosition adds it in step with the turn, half of it at half
    // time, so the end meets the beginning without a jump.
    cycleCorrection_ = Position(jd) - Position(jd + orbitPeriod_);
}

Vector3D SatelliteBodyMath::Position(double jd) const {
    // Elements are given by the equator and equinox of their date.
    const Vector3D p = Orbit(jd).PositionAt(jd, true).position * AstroConstants::EarthRadiusKMInverse;
    // The pole moves from z to y here, before the turn by the Earth's equator.
    const Vector3D v = QuaternionD::Conjugate(earth_.ComputeEquatorOrientation(jd)) * Vector3D{p.x, p.z, -p.y};
    return {-v.x, v.y, v.z};
}

Vector3D SatelliteBodyMath::GetPosition(double jd) const {
    try {
        if (!(jd > cycleJd_)) return Position(std::max(jd, minValidDate_));
        const double sinceCycle = MathLib::MathEx::Remainder(jd - cycleJd_, orbitPeriod_);
        return Position(cycleJd_ + sinceCycle) + cycleCorrection_ * (sinceCycle / orbitPeriod_);
    } catch (const Satellites::PropagationException&) {
        // A satellite that has come down is put at the origin.
        return {};
    }
}

Satellites::Geo SatelliteBodyMath::GetCoordGeo(double jd) const {
    // Holds still beyond both ends instead of repeating, and lets the exceptions of the orbit
    // through.
    const double date = std::clamp(jd, minValidDate_, maxValidDate_);
    const Satellites::Orbit& orbit = Orbit(date);
    return Satellites::ToGeo(orbit.PositionAt(date, true), orbit.WgsModel());
}

void SatelliteBodyMath::AddTles(const std::vector<Satellites::Orbit>& orbits) {
    if (orbits.empty()) return;
    orbits_.insert(orbits_.end(), orbits.begin(), orbits.end());
    // Stable, so of two orbits with one epoch the one added last is used.
    std::ranges::stable_sort(orbits_, {}, &Satellites::Orbit::Epoch);
    minValidDate_ = orbits_.front().Epoch();
    RepeatFrom(orbits_.back().Epoch() + validPeriod_);
}

const Satellites::Orbit& SatelliteBodyMath::Orbit(double jd) const {
    if (orbits_.empty()) return orbit_;
    // The last epoch before the date counts: with epochs 10, 12 and 14, date 13 takes 12, date 12
    // still takes 10, and so does date 9. The reference holds until AddTles changes the list.
    const auto next = std::ranges::lower_bound(orbits_, jd, {}, &Satellites::Orbit::Epoch);
    return next == orbits_.begin() ? *next : *std::prev(next);
}

}  // namespace Tovu::Astronomy
