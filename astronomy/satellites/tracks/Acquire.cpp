/*
 * Fills one schedule with the periods in which each target is in view. The constructors walk the
 * target list and pass on each index. A site and an orbit go through the pass calculation; two
 * orbits are followed in time steps, measuring how high the line between them stays above the
 * ground. Both ways end in Add(), which rounds to whole seconds. OriginPlaneCoord() stands apart
 * and only turns two positions into angles.
 */
#include "astronomy/satellites/tracks/Acquire.h"

#include <chrono>
#include <cmath>
#include <numbers>

#include "astronomy/mechanics/time/AstroDate.h"
#include "astronomy/satellites/tracks/Coverage.h"

namespace Tovu::Astronomy::Satellites {

using MathLib::Vector3D;

namespace {

constexpr double kSecond = 1.0 / 86400;

std::chrono::sys_seconds ToSeconds(double jd) {
    // Rounded to the nearest second, not down: a time meant as a whole second may come out of a
    // Julian date slightly below it.
    return std::chrono::round<std::chrono::seconds>(TimeOfJulianDate(jd));
}

// How long a line of sight with that much to spare surely stays as it is.
double StepOf(double margin) {
    // With 10 km to spare the next look comes after 1 second, with 60 km after 10, with 600 km
    // after 90. A start or end is therefore the time of a look, not a solved crossing.
    return (margin < 25 ? 1 : margin < 50 ? 5 : margin < 100 ? 10 : margin < 500 ? 30 : 90) * kSecond;
}

}  // namespace

Acquire::Acquire(const Site& primary, const std::vector<Orbit>& targets, double fromJd, double toJd)
    : count_(static_cast<int>(targets.size())) {
    for (std::size_t i = 0; i < targets.size(); ++i) AddPasses(i, primary, targets[i], fromJd, toJd);
}

Acquire::Acquire(const Orbit& primary, const std::vector<Site>& targets, double fromJd, double toJd)
    : count_(static_cast<int>(targets.size())) {
    for (std::size_t i = 0; i < targets.size(); ++i) AddPasses(i, targets[i], primary, fromJd, toJd);
}

Acquire::Acquire(const Orbit& primary, const std::vector<Orbit>& targets, double fromJd, double toJd, double kmAltitude)
    : count_(static_cast<int>(targets.size())) {
    for (std::size_t i = 0; i < targets.size(); ++i) AddView(i, primary, targets[i], fromJd, toJd, kmAltitude);
}

// Periods of one target must not overlap each other: All() asks for as many overlaps as there are
// targets, without regard to which targets they are.
void Acquire::Add(std::size_t target, double fromJd, double toJd) {
    schedule_.AddPeriod({ToSeconds(fromJd), ToSeconds(toJd), {target}});
}

void Acquire::AddPasses(std::size_t target, const Site& site, const Orbit& orbit, double fromJd, double toJd) {
    // With the highest points: a satellite that never sets has nothing else.
    const std::vector<PassData> passes = CalcPassData(site, orbit, fromJd, toJd, true, true);
    if (passes.empty()) return;
    const double end = passes.back().DecayJd.value_or(toJd);
    for (const PassData& pass : passes) {
        // An entry with a decay date is no pass. Without a rise the satellite was already up at
        // fromJd; without a set it stayed up until toJd or its decay.
        if (!pass.DecayJd) Add(target, pass.Aos ? pass.Aos->jd : fromJd, pass.Los ? pass.Los->jd : end);
    }
}

void Acquire::AddView(std::size_t target, const Orbit& a, const Orbit& b, double fromJd, double toJd,
                      double kmAltitude) {
    bool isSeen = false;
    double since = 0, jd = fromJd;
    try {
        while (true) {
            const double margin = Coverage::SurfaceDistance(a.PositionAt(jd, true).position,
                                                            b.PositionAt(jd, true).position, a.WgsModel()) -
                                  kmAltitude;
            if (isSeen != (margin > 0)) {
                if (isSeen) Add(target, since, jd);
                isSeen = !isSeen;
                since = jd;
            }
            const double next = jd + StepOf(std::abs(margin));
            // The last look may come up to 90 seconds before toJd, and what it found is taken to
            // hold until then.
            if (next > toJd) break;
            jd = next;
        }
        if (isSeen) Add(target, since, toJd);
    } catch (const DecayException&) {
        // Now jd is the time for which a position was refused, so a view still open ends there.
        // This is why jd and since are declared outside the try block.
        if (isSeen) Add(target, since, jd);
    }
}

Acquire::Direction Acquire::OriginPlaneCoord(const Vector3D& from, const Vector3D& to) {
    constexpr double pi = std::numbers::pi;
    const Vector3D up = from.Normalized(), way = to - from;
    const double longitude = std::atan2(from.y, from.x);
    const Vector3D east{-std::sin(longitude), std::cos(longitude), 0};
    const double x = Vector3D::Dot(way, up);
    // Straight down gives 0, east a quarter turn, straight up half a turn and west three quarters.
    const double azimuth = pi - std::atan2(Vector3D::Dot(way, east), x);
    const double tilt = std::atan2(Vector3D::Dot(way, Vector3D::Cross(up, east)), x);
    // For a target straight below, atan2 may return -pi, which would make the azimuth 2 pi instead
    // of 0.
    return {azimuth == 2 * pi ? 0 : azimuth, tilt > pi / 2 ? pi - tilt : tilt < -pi / 2 ? -pi - tilt : tilt};
}

}  // namespace Tovu::Astronomy::Satellites
