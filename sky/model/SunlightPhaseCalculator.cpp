#include "sky/model/SunlightPhaseCalculator.h"

#include <array>

#include "engine/math/Rounding.h"
#include "sky/model/SkyObjectCalculator.h"

namespace Tovu::Sky::SunlightPhaseCalculator {

namespace {

constexpr double Second = SkyObjectCalculator::Second;

// In the order of SunlightPhase. Where the Sun stands when a phase starts and ends, degrees.
struct DegreePair {
    int Start;
    int End;
};
constexpr std::array<DegreePair, SunlightPhaseCount> TwilightsDegrees{
    {{-18, -12}, {-12, -18}, {-12, -6}, {-6, -12}, {-6, 0}, {0, -6}, {-6, -4}, {-4, -6}, {-4, 6}, {6, -4}}};

// All bounds in the order in which an ordinary day meets them: the first half upward, the rest downward.
constexpr std::array<int, 12> Bounds{-18, -12, -6, -4, 0, 6, 6, 0, -4, -6, -12, -18};
constexpr int Morning = 6;
// Of each phase, in the order of SunlightPhase.
struct BoundPair {
    int start;
    int end;
};
constexpr std::array<BoundPair, SunlightPhaseCount> PhaseBounds{
    {{0, 1}, {10, 11}, {1, 2}, {9, 10}, {2, 4}, {7, 9}, {2, 3}, {8, 9}, {3, 5}, {6, 8}}};

// The Sun on one day.
class Day {
public:
    Day(const SunSolarObject& sun, double start, const INavigator& navigator)
        : sun_(sun), start_(start), navigator_(navigator) {}

    double Altitude(double jd) const { return sun_.GetCorrectedAltitude(jd, navigator_); }
    bool Rises(double jd) const { return Altitude(jd + Second) > Altitude(jd); }
    bool Falls(double jd) const { return Altitude(jd + Second) < Altitude(jd); }

    enum class Within { Day, NeighbourDay };
    // The next time after a date of this day when the Sun passes a bound; up to half a day beyond, if allowed.
    double Next(double from, int bound, Within within) const {
        return Search(from, bound, start_ + (within == Within::Day ? 1 : 1.5));
    }
    // The last time before it, up to half a day before this day.
    double Last(double from, int bound) const { return Search(from, bound, start_ - 0.5); }

private:
    double Search(double from, int bound, double to) const {
        if (from < start_ || from > start_ + 1) return 0;
        const auto altitude = [&](double jd) { return SunlightPhaseAltitude(sun_, jd, navigator_, bound); };
        return SkyObjectCalculator::NextCrossZeroTime(altitude, from, to, false);
    }

    const SunSolarObject& sun_;
    double start_;
    const INavigator& navigator_;
};
using Within = Day::Within;

SunlightPhaseTime MorningPhase(const Day& day, double jd, DegreePair bounds) {
    const double altitude = day.Altitude(jd);
    if (altitude < bounds.Start) {
        const double start = day.Next(jd, bounds.Start, Within::Day);
        return {start, start > 0 ? day.Next(start, bounds.End, Within::Day) : 0};
    }
    if (altitude >= bounds.End && day.Rises(jd)) return {};

    double start = day.Last(jd, bounds.Start);
    if (start > 0 && start < jd && day.Falls(start)) start = 0;
    double end = day.Next(jd, bounds.End, Within::Day);
    if (end > 0 && day.Falls(end)) end = day.Next(end + Second, bounds.End, Within::Day);
    if (start == 0 && end > 0) start = day.Last(end, bounds.Start);
    return {start, end};
}

SunlightPhaseTime EveningPhase(const Day& day, double jd, DegreePair bounds) {
    const double altitude = day.Altitude(jd);
    // From when on the Sun can only come down through the bounds.
    double anchor = 0;
    if (altitude < bounds.Start || !day.Rises(jd)) anchor = day.Next(jd, bounds.Start, Within::Day);
    if (anchor == 0 && altitude < bounds.End) anchor = day.Next(jd, bounds.End, Within::Day);
    if (anchor == 0) anchor = jd;

    double start = day.Next(anchor + Second, bounds.Start, Within::Day);
    if (start > 0 && day.Rises(start)) start = day.Next(start + Second, bounds.Start, Within::NeighbourDay);
    double end = day.Next(start > 0 ? start : anchor + Second, bounds.End, Within::NeighbourDay);
    if (end > jd + 1 && day.Rises(end - Second)) end = 0;
    return {start, end};
}

// Follows the Sun from bound to bound.
std::array<double, Bounds.size()> Walk(const Day& day, double jd) {
    std::array<double, Bounds.size()> times{};
    const double altitude = day.Altitude(jd);
    int k = 0;
    while (k < Morning - 1 && altitude >= Bounds[k]) ++k;
    if (k > 0) {
        const double passed = day.Last(jd, Bounds[k - 1]);
        if (passed > 0 && (passed >= jd || day.Rises(passed))) times[k - 1] = passed;
    }
    double now = jd;
    while (k < static_cast<int>(Bounds.size()) && now <= jd + 1) {
        const bool evening = k >= Morning;
        const double t = day.Next(now, Bounds[k], evening ? Within::NeighbourDay : Within::Day);
        if (t > 0 && (t <= jd + 1 || !day.Rises(t - Second))) {
            times[k++] = t;
            now = t + Second;
        } else if (evening) {
            break;
        } else {
            k = static_cast<int>(Bounds.size()) - k;  // turned back below this bound: the last one comes again
        }
    }
    return times;
}

}  // namespace

double SunlightPhaseAltitude(const SunSolarObject& sun, double jd, const INavigator& navigator, double phaseBound) {
    return phaseBound == 0 ? sun.GetCorrectedAltitude(jd, navigator)
                           : sun.GetCenterAltitude(jd, navigator) - phaseBound;
}

SunlightPhaseTime GetTodaySunlightPhasesInfo(const SunSolarObject& sun, double jd, const INavigator& navigator,
                                             SunlightPhase phase) {
    const Day day(sun, jd, navigator);
    const DegreePair bounds = TwilightsDegrees[static_cast<std::size_t>(phase)];
    return bounds.Start < bounds.End ? MorningPhase(day, jd, bounds) : EveningPhase(day, jd, bounds);
}

SunlightPhasesInfo AllSunlightPhasesTimeCalc(const SunSolarObject& sun, double jd, const INavigator& navigator) {
    const auto times = Walk(Day(sun, jd, navigator), jd);
    SunlightPhasesInfo info;
    for (std::size_t i = 0; i < SunlightPhaseCount; ++i) {
        const auto phase = static_cast<SunlightPhase>(i);
        double start = times[PhaseBounds[i].start], end = times[PhaseBounds[i].end];
        // The walk misses a bound that the Sun passes twice before dawn.
        if (start == 0 || end == 0) {
            const SunlightPhaseTime alone = GetTodaySunlightPhasesInfo(sun, jd, navigator, phase);
            if (start == 0) start = alone.StartDate;
            if (end == 0) end = alone.EndDate;
        }
        if (start > 0 || end > 0) info.Add(phase, start, end);
    }
    return info;
}

std::vector<SunlightPhasesInfo> AllSunlightPhasesTimeCalc(const SunSolarObject& sun, double jd, double period,
                                                          const INavigator& navigator) {
    const int days = Engine::Truncate<int>(Engine::RoundHalfToEven(period));
    std::vector<SunlightPhasesInfo> infos;
    for (int i = 0; i < days; ++i) infos.push_back(AllSunlightPhasesTimeCalc(sun, jd + i, navigator));
    return infos;
}

}  // namespace Tovu::Sky::SunlightPhaseCalculator
