/*
 * Turns a condition on altitude or azimuth into ranges of time by looking for the zeros of a
 * difference from the target. The period is cut at those zeros, and each piece is kept or dropped
 * by a test at its middle. Azimuth needs extra steps before and after, because its difference
 * wraps around the circle. The combined search runs the azimuth search inside each range that the
 * altitude search returned.
 */
#include "sky/model/search/AzimuthAltitudeInverseCalculator.h"

#include <algorithm>
#include <cmath>

#include "sky/model/frames/SkyObjectCalculator.h"

namespace Tovu::Sky::AzimuthAltitudeInverseCalculator {

namespace {

using SkyObjectCalculator::Second;

// Collects the zeros from `jd` to `end` in order. The search answers 0 when it finds no more, and
// each new search starts a second after the last zero so as not to find it twice.
void AddCrossings(std::vector<double>& cuts, VisualAltitude difference, double jd, double end) {
    while (jd < end) {
        const double crossing = SkyObjectCalculator::NextCrossZeroTime(difference, jd, end, false);
        if (crossing == 0) return;
        cuts.push_back(crossing);
        jd = crossing + Second;
    }
}

// Where a difference is no larger than the tolerance: the period is cut wherever it passes an edge, and the middle of a
// piece speaks for all of it.
std::vector<DoubleRange> Within(VisualAltitude difference, double jd, double period, double tolerance) {
    const auto near = [&](double at) { return std::abs(difference(at)) <= std::max(tolerance, Second); };
    const double end = jd + period;
    std::vector<DoubleRange> ranges;
    if (tolerance < 0) return ranges;
    // Too short to search: the single moment is tested, and the result has length 0.
    if (period < Second) {
        if (near(jd)) ranges.push_back({jd, 0});
        return ranges;
    }
    std::vector<double> cuts;
    // Both edges coincide at the target, so the crossings themselves are the answer.
    if (tolerance == 0) {
        AddCrossings(cuts, difference, jd, end);
        for (const double moment : cuts) ranges.push_back({moment, 0});
        return ranges;
    }
    AddCrossings(
        cuts, [&](double at) { return difference(at) + tolerance; }, jd, end);
    AddCrossings(
        cuts, [&](double at) { return difference(at) - tolerance; }, jd, end);
    // The end closes the last piece. The two searches each append in order of time, but their cuts
    // interleave, hence the sort.
    cuts.push_back(end);
    std::ranges::sort(cuts);
    for (const double cut : cuts) {
        // With target 30, tolerance 5 and an altitude climbing evenly from 20 to 40, the cuts lie
        // at 25 and 35. The middles differ by -7.5, 0 and 7.5, so only the second piece stays.
        if (near((jd + cut) / 2)) ranges.push_back(DoubleRange::CreateFromBounds(jd, cut));
        jd = cut;
    }
    return ranges;
}

}  // namespace

std::vector<DoubleRange> JdByAltitude(VisualAltitude altitude, double jd, double period, double targetAltitude,
                                      double tolerance) {
    if (tolerance >= 90) return {{jd, period}};
    return Within([&](double at) { return altitude(at) - targetAltitude; }, jd, period, tolerance);
}

std::vector<DoubleRange> JdByAzimuth(VisualAltitude azimuth, double jd, double period, double targetAzimuth,
                                     double tolerance) {
    // The difference below never exceeds 180 either way, so the whole period fits.
    if (tolerance >= 180) return {{jd, period}};
    // The short way round, from -180 to 180: azimuth 350 against target 10 gives -20, not 340.
    const auto difference = [&](double at) { return std::remainder(azimuth(at) - targetAzimuth, 360); };
    // At the far side of the circle the difference jumps from one end to the other. Folded back to 0 it has no jump,
    // but also passes 0 there.
    const auto folded = [&](double at) {
        const double d = difference(at);
        // Both branches meet at 100, since 225 - 125 = 100, and the second falls to 0 at 180.
        return std::abs(d) <= 100 ? d : std::copysign(225 - 1.25 * std::abs(d), d);
    };
    std::vector<DoubleRange> ranges;
    for (const DoubleRange& range : Within(folded, jd, period, tolerance)) {
        // What passes close to the zenith changes sides faster than the search looks.
        const auto side = [&](double at) { return 90 - std::abs(difference(at)); };
        // Zero where the azimuth is 90 degrees from the target. A range that holds both the near
        // and the far side is split there, so that each half can be judged alone below.
        const double turn = range.length < 2 * Second
                                ? 0
                                : SkyObjectCalculator::NextCrossZeroTime(side, range.low, range.High(), false);
        if (turn != 0) ranges.push_back(DoubleRange::CreateFromBounds(range.low, turn));
        ranges.push_back(turn != 0 ? DoubleRange::CreateFromBounds(turn, range.High()) : range);
    }
    // Drops the far side that folding let in: a difference of 178 folds to 2.5 and passes a
    // tolerance of 5, but 178 itself does not. The floor of one degree keeps moments whose time is
    // slightly off when the tolerance is 0.
    std::erase_if(ranges, [&](const DoubleRange& range) {
        return std::abs(difference(range.low + range.length / 2)) > std::max(tolerance, 1.0);
    });
    return ranges;
}

std::vector<DoubleRange> JdByAzimuthAltitude(VisualAltitude azimuth, VisualAltitude altitude, double jd, double period,
                                             double targetAzimuth, double azimuthTolerance, double targetAltitude,
                                             double altitudeTolerance) {
    std::vector<DoubleRange> ranges;
    // A moment of length 0 is passed on as a period of 0, for which the azimuth is merely tested
    // at that moment.
    for (const DoubleRange& high : JdByAltitude(altitude, jd, period, targetAltitude, altitudeTolerance)) {
        const auto both = JdByAzimuth(azimuth, high.low, high.length, targetAzimuth, azimuthTolerance);
        ranges.insert(ranges.end(), both.begin(), both.end());
    }
    return ranges;
}

}  // namespace Tovu::Sky::AzimuthAltitudeInverseCalculator
