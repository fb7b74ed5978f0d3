/*
 * Follows an orbit by asking it for positions at chosen dates. The tracks collect such positions,
 * either at even times or at roughly even distances. The nodes come from stepping until the height
 * over the equator changes its sign and then halving that interval. The apsides and the revolution
 * count build on the ascending nodes, so they have no result where no node is found.
 */
#include "astronomy/satellites/tracks/Track.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "astronomy/satellites/elements/Highest.h"

namespace Tovu::Astronomy::Satellites::Track {

namespace {

constexpr double kSecond = 1.0 / 86400;

// The comparison is negated so that a NaN fails it, too. The checks below do the same.
void CheckOrder(double fromJd, double toJd) {
    if (!(fromJd <= toJd)) throw std::invalid_argument("Start time must be prior to Stop time");
}
void CheckStep(double step) {
    if (!(step > 0)) throw std::invalid_argument("Invalid time span");
}
// More points would help nobody, and take all memory.
void CheckCount(double points) {
    if (!(points <= 1e6)) throw std::invalid_argument("Too many points");
}
// A Julian date tells apart what a satellite passes in about 30 centimetres.
void CheckSpacing(double fromJd, double toJd, double kmSpacing) {
    if (!(kmSpacing >= 0.001)) throw std::invalid_argument("Distance value must be a metre or more");
    // Estimates the points from a speed of 8 kilometres a second, before any position is computed.
    // At a spacing of 1 km, one day makes 691200 points and passes, two days make 1382400 and
    // throw.
    constexpr double kmPerDay = 8 / kSecond;
    CheckCount((toJd - fromJd) * kmPerDay / kmSpacing);
}

// One visit every step, and one at the end.
template <class Visit>
void Steps(double fromJd, double toJd, double step, Visit visit) {
    CheckOrder(fromJd, toJd);
    CheckStep(step);
    CheckCount((toJd - fromJd) / step);
    // Rounding can put the last multiple of the step a hair before the end, which would then be
    // visited twice. The dates are multiplied rather than summed, so that errors don't pile up. A
    // day in steps of 0.25 gives five visits, and a span of zero gives one.
    const double tolerance = kSecond / 100;
    for (int i = 0; fromJd + i * step < toJd - tolerance; ++i) visit(fromJd + i * step);
    visit(toJd);
}

// Only the sign matters to the search for nodes: negative is south of the equator, and zero counts
// as north.
double Height(const Orbit& orbit, double jd) {
    return orbit.PositionAt(jd, true).position.z;
}
double Radius(const Orbit& orbit, double jd) {
    return orbit.PositionAt(jd, true).position.Magnitude();
}

// Between a date in the south and one in the north.
Node Crossing(const Orbit& orbit, double south, double north) {
    // The two dates may lie in either order. Each round keeps one of them on its side of the
    // equator, so the crossing stays between them. An interval of 225 seconds takes 18 halvings to
    // get below a millisecond.
    while (std::abs(north - south) > kSecond / 1000) {
        const double middle = (south + north) / 2;
        (Height(orbit, middle) < 0 ? south : north) = middle;
    }
    // The date on the northern side is the one returned, so a search that starts again from it
    // begins in the north. The satellite climbs if the southern date is the earlier one.
    return {Subpoint(orbit, north), south < north, Radius(orbit, north)};
}

// The first crossing on the way from a date, one revolution at the most. `step` may lead back.
std::optional<Node> NextNode(const Orbit& orbit, double jd, double step) {
    bool isNorth = Height(orbit, jd) >= 0;
    // A little more than a revolution, so that a crossing near its end isn't missed: with 24 steps
    // to the period, 26 are tried.
    const int most = static_cast<int>(1.1 * orbit.Period() / std::abs(step));
    for (int i = 0; i < most; ++i, jd += step) {
        if ((Height(orbit, jd + step) >= 0) == isNorth) continue;
        // Crossing wants the southern date first, whichever way the search runs.
        return isNorth ? Crossing(orbit, jd + step, jd) : Crossing(orbit, jd, jd + step);
    }
    return std::nullopt;
}

// Satellites on long ellipses hurry through one half of their way.
double StepOf(const Orbit& orbit) {
    // A step has to be shorter than the stay on either side of the equator. Otherwise two
    // crossings fall into one step, the sign looks unchanged and both are missed.
    return orbit.Period() / (orbit.Eccentricity() < 0.5 ? 24 : 120);
}

// Runs a search for a node and turns a decay on the way into an empty result. Orbits along the
// equator are refused beforehand, as their height gives no clear change of sign.
template <class Find>
std::optional<Node> Guarded(const Orbit& orbit, Find find) {
    constexpr double alongEquator = 1.7e-7;
    if (orbit.Inclination() < alongEquator) return std::nullopt;
    try {
        return find();
    } catch (const DecayException&) {
        return std::nullopt;
    }
}

// Looks for the largest radius, or for the smallest by turning the sign, so that one search serves
// both. Coarse samples choose the interval, and FindHighest refines within one step on both sides
// of the best one.
Apsis FindApsis(const Orbit& orbit, double fromJd, double toJd, bool isApogee) {
    const double side = isApogee ? 1 : -1;
    const auto radius = [&](double jd) { return side * Radius(orbit, jd); };
    // The rounder the orbit, the less the radius varies, and the more easily a lesser peak passes
    // for the highest. Closer samples help to tell them apart.
    const int count = orbit.Eccentricity() < 0.001 ? 40 : orbit.Eccentricity() < 0.01 ? 25 : 12;
    const double step = (toJd - fromJd) / count;
    double best = fromJd, bestRadius = radius(fromJd);
    for (int i = 1; i <= count; ++i) {
        const double jd = fromJd + i * step, r = radius(jd);
        if (r <= bestRadius) continue;
        best = jd;
        bestRadius = r;
    }
    // The limits keep the result between the two dates when the best sample is the first or the
    // last.
    const HighestPoint found = FindHighest(radius, std::max(fromJd, best - step), std::min(toJd, best + step),
                                           [](const HighestPoint&, double width) { return width < kSecond / 10; });
    return {Subpoint(orbit, found.at), isApogee, side * found.value};
}

}  // namespace

// The satellite's own altitude is dropped in favour of kmLoft.
GeoTime Subpoint(const Orbit& orbit, double jd, double kmLoft) {
    Geo geo = ToGeo(orbit.PositionAt(jd, true), orbit.WgsModel());
    geo.altitude = kmLoft;
    return {geo, jd};
}

std::vector<GeoTime> GroundTrack(const Orbit& orbit, double fromJd, double toJd, double step, double kmLoft) {
    std::vector<GeoTime> track;
    Steps(fromJd, toJd, step, [&](double jd) { track.push_back(Subpoint(orbit, jd, kmLoft)); });
    return track;
}

std::vector<GeoTime> GroundTrackBySpacing(const Orbit& orbit, double fromJd, double toJd, double kmSpacing,
                                          double kmLoft) {
    CheckOrder(fromJd, toJd);
    CheckSpacing(fromJd, toJd, kmSpacing);
    constexpr double tolerance = 0.05;
    std::vector<GeoTime> track{Subpoint(orbit, fromJd, kmLoft)};
    // The first guess assumes 400 km a minute; a spacing of 100 km starts with a quarter of a
    // minute.
    double pace = kmSpacing / 400 / 1440;  // days from point to point
    while (track.back().jd < toJd) {
        const GeoTime last = track.back();
        // Far enough, then back into the middle.
        double near = last.jd, far = toJd;
        GeoTime next = Subpoint(orbit, std::min(near + pace, toJd), kmLoft);
        for (int i = 0; i < 40; ++i) {
            const double share = Geo::Distance(next.place, last.place, orbit.WgsModel()) / kmSpacing;
            // The last point may come closer than the spacing, because the track ends at toJd.
            if (std::abs(share - 1) <= tolerance || (share < 1 && next.jd >= toJd)) break;
            (share < 1 ? near : far) = next.jd;
            // Scales the time by how far the guess missed. At 160 km for a spacing of 100, share
            // is 1.6 and the time is divided by 1.6. The clamp limits a correction to half or
            // double, and avoids a division by zero when the place hasn't moved.
            const double guess = last.jd + (next.jd - last.jd) / std::clamp(share, 0.5, 2.0);
            next = Subpoint(orbit, near < guess && guess < far ? guess : (near + far) / 2, kmLoft);
        }
        // The speed over ground changes slowly, so this interval is a good first guess for the
        // next point.
        pace = next.jd - last.jd;
        track.push_back(next);
    }
    return track;
}

std::vector<EciTime> OrbitTrack(const Orbit& orbit, double fromJd, double toJd, double step) {
    std::vector<EciTime> track;
    Steps(fromJd, toJd, step, [&](double jd) { track.push_back(orbit.PositionAt(jd)); });
    return track;
}

std::vector<EciTime> OrbitTrackBySpacing(const Orbit& orbit, double fromJd, double toJd, double kmSpacing) {
    CheckOrder(fromJd, toJd);
    CheckSpacing(fromJd, toJd, kmSpacing);
    std::vector<EciTime> track{orbit.PositionAt(fromJd)};
    while (track.back().jd < toJd) {
        // Takes the speed at the last point as constant up to the next: 75 km at 7.5 km a second
        // makes 10 seconds. No search corrects it.
        const double step = kmSpacing / track.back().velocity.Magnitude() * kSecond;
        track.push_back(orbit.PositionAt(std::min(track.back().jd + step, toJd)));
    }
    return track;
}

std::optional<Node> CalcAscendingNode(const Orbit& orbit, double jd) {
    return Guarded(orbit, [&]() -> std::optional<Node> {
        const double step = -StepOf(orbit);
        const auto node = NextNode(orbit, jd, step);
        if (!node || node->isAscending) return node;
        // Going back from the south, the first crossing met is the descending one. The search goes
        // on from a second before it, where the satellite is still in the north, and meets the
        // ascending one next.
        return NextNode(orbit, node->at.jd - kSecond, step);
    });
}

std::optional<Node> CalcDescendingNode(const Orbit& orbit, double jd) {
    return Guarded(orbit, [&] {
        const double step = StepOf(orbit);
        // In the south the descending node has already been passed, in the north it is still to
        // come.
        return NextNode(orbit, jd, Height(orbit, jd) < 0 ? -step : step);
    });
}

std::optional<Apsides> CalcApsides(const Orbit& orbit, double jd) {
    const auto first = CalcAscendingNode(orbit, jd);
    // The search runs backwards, so it starts half a revolution beyond the node it is to find. For
    // a period of 90 minutes that is 135 minutes after the first node.
    const auto next = first ? CalcAscendingNode(orbit, first->at.jd + 1.5 * orbit.Period()) : std::nullopt;
    if (!next) return std::nullopt;
    return CalcApsides(orbit, first->at.jd, next->at.jd);
}

Apsides CalcApsides(const Orbit& orbit, double fromJd, double toJd) {
    // Equal dates are refused as well, since they leave no interval to sample.
    if (!(fromJd < toJd)) throw std::invalid_argument("t1 must precede t2");
    return {FindApsis(orbit, fromJd, toJd, true), FindApsis(orbit, fromJd, toJd, false)};
}

std::optional<int> RevAtTime(const Orbit& orbit, double jd) {
    const auto node = CalcAscendingNode(orbit, orbit.Epoch());
    if (!node) return std::nullopt;
    constexpr double kMostRevolutions = 99999;  // the field has five digits, which may also read "48e9"
    const double atEpoch = std::clamp(orbit.Tle().GetField(Tle::Field::RevAtEpoch), 0.0, kMostRevolutions);
    // Counts from the last ascending node before the epoch, because the number changes there. With
    // 1000 at the epoch and a period of 90 minutes, 200 minutes after that node gives 1002.
    // Rounding down makes 45 minutes before it 999.
    return static_cast<int>(atEpoch) + static_cast<int>(std::floor((jd - node->at.jd) / orbit.Period()));
}

}  // namespace Tovu::Astronomy::Satellites::Track
