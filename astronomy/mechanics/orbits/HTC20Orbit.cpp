/*
 * Sums a table of sines and cosines to place one of three small moons of Saturn. Each term
 * combines the four steadily growing angles of the moon with whole multiples and adds its share to
 * three coordinates. The sum is then turned to scene axes and scaled to kilometres.
 */
#include "astronomy/mechanics/orbits/HTC20Orbit.h"

#include <cmath>
#include <span>

#include "astronomy/mechanics/time/AstroConstants.h"

namespace Tovu::Astronomy::Planets::Theory {

using MathLib::Vector3D;

namespace {

struct TrojanTerm {
    bool isSine;
    int multiples[4];  // of the angles
    int amplitude[3];  // millionths of the Earth's distance from the Sun
};

// The three counts are deduced from the included table, so terms can be added there without a
// change here.
template <std::size_t Helene, std::size_t Telesto, std::size_t Calypso>
struct TrojanTerms {
    TrojanTerm helene[Helene], telesto[Telesto], calypso[Calypso];
};

constexpr auto kTrojans = TrojanTerms{
#include "astronomy/mechanics/series/htc20.txt"
};

struct Angle {
    double rate, start;  // radians a day, and radians
};

struct Series {
    double period;  // days
    Angle angles[4];
    // A view into kTrojans, which is static and so outlives it.
    std::span<const TrojanTerm> terms;
};

// Indexed by moon_, so the rows must keep the order of the Moon enum.
constexpr Series kSeries[] = {
    {2.736915,
     {{2.29427177, 3.27342548}, {-0.00802443, 1.30770422}, {2.29714724, 0.77232982}, {2.29571726, 3.07410251}},
     kTrojans.helene},
    {1.887802,
     {{3.32489098, 6.2423359}, {-0.00948045, 4.62624497}, {3.33170385, 0.04769409}, {3.32830561, 3.24465053}},
     kTrojans.telesto},
    {1.887803,
     {{-3.32489617, 5.4138476}, {0.00946761, 1.36874776}, {-3.33170262, 5.64157287}, {3.32830561, 3.2507488}},
     kTrojans.calypso}};

}  // namespace

double HTC20Orbit::Period() const {
    return kSeries[moon_].period;
}

Vector3D HTC20Orbit::ComputePosition(double jd) {
    constexpr double kLightTime = 4156.0 / 86400;
    // 4156 s are 0.0481 days: the angles are taken at the earlier moment when the light left.
    const double days = jd - AstroConstants::J2000 - kLightTime;
    const Series& series = kSeries[moon_];
    Vector3D sum;
    for (const auto& [isSine, multiples, amplitude] : series.terms) {
        double angle = 0;
        for (int i = 0; i < 4; ++i) angle += multiples[i] * (series.angles[i].rate * days + series.angles[i].start);
        const double share = isSine ? std::sin(angle) : std::cos(angle);
        sum += Vector3D(amplitude[0], amplitude[1], amplitude[2]) * share;
    }
    // An amplitude of 1 is about 149.6 km.
    return Vector3D(sum.x, sum.z, -sum.y) * 1e-6 * AstroConstants::AUtoKilometers(1);
}

}  // namespace Tovu::Astronomy::Planets::Theory
