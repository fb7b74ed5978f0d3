/*
 * Finds the dates at which a function of the date passes zero or is largest, and builds rises,
 * sets and highest points from them. FirstZero samples the function at a fixed step and passes a
 * change of sign to Root, or a dip that may hide two zeros to Peak; Culmination samples too and
 * refines with Peak. NextAppearance joins both into a rise, a set and a maximum, and Appearances
 * chains such results. The exported functions wrap these templates, for a plain function or a
 * SkyObject. GetCrossTime works differently, scanning a shrinking interval with finer and finer
 * steps.
 */
#include "sky/model/frames/SkyObjectCalculator.h"

#include <algorithm>
#include <cmath>
#include <exception>
#include <limits>
#include <stdexcept>
#include <string>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "engine/base/Log.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/SkyObject.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {

// Equal means less than a millisecond apart in all three dates. This is not transitive: a can
// equal b and b equal c while a and c differ.
bool operator==(const Appearance& a, const Appearance& b) {
    constexpr double millisecond = SkyObjectCalculator::Second / 1000;
    return std::abs(a.rise - b.rise) < millisecond && std::abs(a.set - b.set) < millisecond &&
           std::abs(a.max - b.max) < millisecond;
}

namespace SkyObjectCalculator {

namespace {

constexpr double kScanStep = 0.02;  // days
constexpr double kTolerance = Second / 8;

// Without the check a NaN would compare false twice and pass for a zero. Here only NextAppearance
// catches the exception; the other searches let it through to their caller.
int Sign(double v) {
    if (std::isnan(v)) throw std::domain_error("an altitude is not a number");
    return (v > 0) - (v < 0);
}

struct Sample {
    double t = 0;
    double value = 0;
};

// The zero between two samples of different signs (Chandrupatla's method).
template <class F>
double Root(const F& f, Sample a, Sample b) {
    // From the first pass on, a is the newest point, b the opposite end of the bracket, and c the
    // point that last dropped out of it.
    Sample c = a;
    double step = std::clamp(a.value / (a.value - b.value), 0.01, 0.99);
    while (true) {
        const double t = a.t + step * (b.t - a.t);
        const Sample next{t, f(t)};
        if (Sign(next.value) == Sign(a.value)) {
            c = a;
        } else {
            c = b;
            b = a;
        }
        a = next;
        const Sample& best = std::abs(a.value) < std::abs(b.value) ? a : b;
        const double width = std::abs(b.t - a.t);
        if (best.value == 0) return best.t;
        if (width <= kTolerance) return a.t + a.value / (a.value - b.value) * (b.t - a.t);

        // Keeps the next sample a sixteenth of a second off both ends. The width exceeds
        // kTolerance here, so least stays below 0.5 and the clamp's bounds in order.
        const double least = kTolerance / 2 / width;
        const double xi = (a.t - b.t) / (c.t - b.t);
        const double phi = (a.value - b.value) / (c.value - b.value);
        // Halving is the fallback: it shrinks the bracket even where the function jumps or bends
        // too much for interpolation through a, b and c.
        step = 0.5;
        if (phi * phi < xi && (1 - phi) * (1 - phi) < 1 - xi) {  // the inverse parabola is safe
            step = a.value / (b.value - a.value) * c.value / (b.value - c.value) +
                   (c.t - a.t) / (b.t - a.t) * a.value / (c.value - a.value) * b.value / (c.value - b.value);
        }
        step = std::clamp(step, least, 1 - least);
    }
}

// The highest point between two samples, from a higher one within (Brent's method). Ends early above `enough`.
template <class F>
Sample Peak(const F& f, Sample low, Sample best, Sample high, double enough) {
    constexpr double golden = 0.3819660112501051;
    Sample second = low.value > high.value ? low : high;
    Sample third = low.value > high.value ? high : low;
    double step = 0, before = high.t - low.t;
    while (best.value <= enough) {
        const double middle = (low.t + high.t) / 2;
        // True once the farther end of the bracket is within 2 * kTolerance, a quarter of a
        // second, of best.
        if (std::abs(best.t - middle) <= 2 * kTolerance - (high.t - low.t) / 2) break;
        // The jump leads to the vertex of the parabola through the three points. Best (0, -1),
        // second (2, -1) and third (-1, -4) give r = -6, q = 0 and a jump of 1.
        const double r = (best.t - second.t) * (best.value - third.value);
        const double q = (best.t - third.t) * (best.value - second.value);
        const double denominator = 2 * (q - r);
        const double jump = -((best.t - third.t) * q - (best.t - second.t) * r) / denominator;
        const double to = best.t + jump;
        // A jump must be shorter than half the step before last, or the parabolas are not closing
        // in and a golden section follows. After a parabola in the first round, before is 0, which
        // forces a golden section in the second.
        if (std::abs(jump) < std::abs(before) / 2 && to > low.t && to < high.t) {  // false for a straight line
            before = step;
            step = jump;
            if (to - low.t < 2 * kTolerance || high.t - to < 2 * kTolerance) {
                step = std::copysign(kTolerance, middle - best.t);
            }
        } else {
            before = best.t < middle ? high.t - best.t : low.t - best.t;
            step = golden * before;
        }
        const double t = best.t + (std::abs(step) >= kTolerance ? step : std::copysign(kTolerance, step));
        const Sample next{t, f(t)};
        if (next.value > best.value) {
            (next.t < best.t ? high : low) = best;
            third = second;
            second = best;
            best = next;
        } else {
            (next.t < best.t ? low : high) = next;
            if (next.value >= second.value || second.t == best.t) {
                third = second;
                second = next;
            } else if (next.value >= third.value || third.t == best.t || third.t == second.t) {
                third = next;
            }
        }
    }
    return best;
}

constexpr double kNone = -1;

// The first zero of f at or after 0 and up to a step beyond `range`.
template <class F>
double FirstZero(const F& f, double range) {
    Sample before{0, f(0)};
    Sample last{Second, f(Second)};
    const int side = Sign(before.value);
    // A change within the first second counts as half a second in, also where f(0) is exactly 0.
    // Callers that go on from a crossing start a Second after it, or they could find it again.
    if (Sign(last.value) != side) return Second / 2;
    if (range == 0) return kNone;

    // Toward the last sample and away again: zero may have been passed twice.
    const auto hidden = [&](const Sample& next) {
        if (!(std::abs(last.value) < std::abs(before.value) && std::abs(last.value) <= std::abs(next.value))) {
            return kNone;
        }
        // Turned so that the far side of zero is positive. For samples -2, -0.3, -0.8 a peak of
        // 0.1 between them means a short time above zero, and the first zero lies between the
        // first sample and that peak.
        const auto beyond = [&](double t) { return -side * f(t); };
        const auto flip = [&](const Sample& s) { return Sample{s.t, -side * s.value}; };
        const Sample peak = Peak(beyond, flip(before), flip(last), flip(next), 0);
        return peak.value > 0 ? Root(f, before, {peak.t, -side * peak.value}) : kNone;
    };
    for (int i = 1;; ++i) {
        // One more sample a second past the end lets hidden test the last regular one as a middle.
        // A range of 0.05 is sampled at 0.02, 0.04, 0.06 and a second after that.
        const bool end = last.t >= range;
        const double t = end ? last.t + Second : i * kScanStep;
        const Sample next{t, f(t)};
        if (Sign(next.value) != side) return Root(f, last, next);
        if (const double zero = hidden(next); zero != kNone) return zero;
        if (end) return kNone;
        before = last;
        last = next;
    }
}

// Counts days away from fromJD, so that a backward search runs through the same code: from 10 to
// 9, an offset of 0.25 is 9.75. Equal dates give a range of 0 and find nothing.
template <class F>
double Crossing(const F& altitude, double fromJD, double toJD) {
    const double direction = Sign(toJD - fromJD);
    const double zero = FirstZero([&](double t) { return altitude(fromJD + direction * t); }, std::abs(toJD - fromJD));
    return zero == kNone ? 0 : fromJD + direction * zero;
}

// The scan can run about half an hour past toJD; a crossing found there becomes 0 unless the
// caller allows it.
template <class F>
double CrossingWithin(const F& altitude, double fromJD, double toJD, bool allowOutOfRange) {
    const double jd = Crossing(altitude, fromJD, toJD);
    const bool inside = std::min(fromJD, toJD) <= jd && jd <= std::max(fromJD, toJD);
    return inside || allowOutOfRange ? jd : 0;
}

template <class F>
double Culmination(const F& altitude, double fromJD, double toJD, int sign) {
    const double start = std::min(fromJD, toJD);
    const double range = std::abs(toJD - fromJD);
    if (range <= Second) {
        const double change = altitude(toJD) - altitude(fromJD);
        return (sign == 1 ? change >= 0 : change < 0) ? toJD : fromJD;
    }
    const auto f = [&](double t) { return sign * altitude(start + t); };
    const double step = std::min(kScanStep, range / 4);
    Sample best{range / 2, -std::numeric_limits<double>::max()}, before = best, after = best, previous = best;
    bool previousIsBest = false;
    for (int i = 0;; ++i) {
        const double t = std::min(i * step, range);
        const Sample sample{t, f(t)};
        // The sample after the best one closes the bracket. If best is at an end of the range,
        // before or after keeps its date, which marks that case below.
        if (previousIsBest) after = sample;
        previousIsBest = sample.value > best.value;
        if (previousIsBest) {
            before = i == 0 ? sample : previous;
            best = after = sample;
        }
        if (t >= range) break;
        previous = sample;
    }
    // At an end the highest point is the end itself, unless it goes up from there.
    if (best.t == before.t || best.t == after.t) {
        const double t = best.t == before.t ? best.t + Second : best.t - Second;
        const Sample inside{t, f(t)};
        if (!(inside.value > best.value)) return start + best.t;
        best = inside;
    }
    return start + Peak(f, before, best, after, std::numeric_limits<double>::max()).t;
}

// The function refers to object and navigator and copies neither, so both must outlive it.
auto CorrectedAltitude(const SkyObject& object, const INavigator& navigator) {
    return [&](double jd) { return object.GetCorrectedAltitude(jd, navigator); };
}

// Works in both directions. Forward from 10 to 11 with the object down, a rise at 10.3 has its set
// sought up to 11.3; with the object up, a set at 10.3 has its rise sought back to 9.
template <class F>
Appearance NextAppearance(const F& altitude, double fromJD, double toJD) {
    Appearance found;
    try {
        const double crossing = Crossing(altitude, fromJD, toJD);
        if (crossing == 0) return found;
        const double range = std::abs(toJD - fromJD);
        const int direction = Sign(toJD - fromJD);
        const int side = Sign(altitude(fromJD));
        if (side == 0) return found;
        // Up: the crossing ends the appearance in progress. Down: it begins the next one on the way.
        (side == direction ? found.set : found.rise) = crossing;
        (side == direction ? found.rise : found.set) =
            side > 0 ? Crossing(altitude, fromJD, fromJD - direction * range)
                     : Crossing(altitude, crossing + direction * Second, crossing + direction * range);
        found.max = Culmination(altitude, found.rise != 0 ? found.rise : found.set - range,
                                found.set != 0 ? found.set : found.rise + range, 1);
    } catch (const std::exception& e) {
        // A failure is logged and not passed on. With max at 0 the overload with a filter skips
        // this appearance, whatever rise or set was already found.
        Engine::Log::Error(std::string("GetNextAppearance.Exception: ") + e.what());
        found.max = 0;
    }
    return found;
}

// The search takes minAltitude as its zero, while filter is compared with the unshifted altitude.
// With 0 and 10, an appearance runs from horizon to horizon but counts only if its top reaches 10.
template <class F>
Appearance NextAppearance(const F& altitude, double fromJD, double toJD, double filter, double minAltitude) {
    const auto shifted = [&](double jd) { return altitude(jd) - minAltitude; };
    const double direction = Sign(toJD - fromJD);
    double current = fromJD;
    while (std::abs(current - fromJD) < std::abs(toJD - fromJD)) {
        const Appearance found = NextAppearance(shifted, current, toJD);
        if (found.max != 0 && altitude(found.max) >= filter) return found;
        const double next = direction > 0 ? found.set : found.rise;
        if (next == 0) break;
        current = next + direction * Second;
    }
    return {};
}

// Looks back for the appearance in progress or just ended, then forward from its set. Here
// complete counts those with a rise: with count 2 and a present one that has its rise, it can go
// 1, 2, 3, and three are returned.
template <class F>
std::vector<Appearance> Appearances(const F& altitude, int count, double fromJD, double toJD, double filter,
                                    double minAltitude) {
    std::vector<Appearance> found;
    if (count < 1) return found;
    int complete = 0;
    const Appearance present = NextAppearance(altitude, fromJD, fromJD - (toJD - fromJD), filter, minAltitude);
    if (present.set != 0) {
        found.push_back(present);
        complete = present.rise != 0;
        fromJD = std::max(fromJD, present.set + Second);
    }
    while (complete <= count && fromJD < toJD) {
        const Appearance next = NextAppearance(altitude, fromJD, toJD, filter, minAltitude);
        if (next.rise == 0 && next.set == 0) break;
        found.push_back(next);
        // An appearance whose set was not found still belongs in the list, but leaves no date to
        // go on from.
        if (next.set == 0) break;
        complete += next.rise != 0;
        fromJD = next.set + Second;
    }
    return found;
}

Appearance FirstOf(const std::vector<Appearance>& found) {
    return found.empty() ? Appearance() : found.front();
}

// The state at the start of the day tells what the first crossing is: down makes it the rise, up
// makes it a set, and the rise is the next crossing after it. Exactly on the horizon gives 0.
template <class F>
double TodayRiseTime(const F& altitude, double jd, const AstronomyTimeZoneInfo& zone) {
    const double day = TimeUtils::StartOfDay(jd, zone), end = TimeUtils::StartOfNextDay(jd, zone);
    const double first = CrossingWithin(altitude, day, end, false);
    const int side = Sign(altitude(day));
    if (side < 0) return first;
    return side > 0 && first != 0 ? CrossingWithin(altitude, first + Second, end, false) : 0;
}

// The set can fall after the end of the day, hence the check. A rise that was not found is 0 and
// fails any positive riseTime.
template <class F>
double TodaySetTime(const F& altitude, double jd, const AstronomyTimeZoneInfo& zone, double riseTime) {
    const double day = TimeUtils::StartOfDay(jd, zone), end = TimeUtils::StartOfNextDay(jd, zone);
    const Appearance today = NextAppearance(altitude, day, end);
    return today.rise >= riseTime && day <= today.set && today.set <= end ? today.set : 0;
}

}  // namespace

double NextCrossZeroTime(VisualAltitude altitude, double fromJD, double toJD, bool allowOutOfRange) {
    return CrossingWithin(altitude, fromJD, toJD, allowOutOfRange);
}

double NextCrossZeroTime(const SkyObject& object, const INavigator& navigator, double fromJD, double toJD,
                         bool allowOutOfRange) {
    return CrossingWithin(CorrectedAltitude(object, navigator), fromJD, toJD, allowOutOfRange);
}

double GetCulminationTime(VisualAltitude altitude, double fromJD, double toJD, int sign) {
    return Culmination(altitude, fromJD, toJD, sign);
}

double GetCulminationTime(const SkyObject& object, const INavigator& navigator, double fromJD, double toJD, int sign) {
    return Culmination(CorrectedAltitude(object, navigator), fromJD, toJD, sign);
}

double GetTransitTime(const SkyObject& object, const INavigator& navigator, double observerLongitude, double fromJD,
                      double toJD) {
    // Folded into 0 to 180 degrees, so that the jump of longitude does no harm: 179 and -179 are 2
    // apart.
    const auto distance = [&](double jd) {
        return std::abs(std::remainder(object.GetLongitude(jd, navigator) - observerLongitude, 360));
    };
    return Culmination(distance, fromJD, toJD, -1);
}

double MeridianTime(const SkyObject& object, const INavigator& navigator, double fromJD, double toJD) {
    const double here = SkyUtils::ObserverLongitude(navigator, fromJD);
    const auto ahead = [&](double jd) { return object.GetLongitude(jd, navigator) - here; };
    // Everything goes west by about a turn a day; two dates tell how fast exactly.
    Sample last{fromJD, MathLib::MathEx::CircleRemainder(ahead(fromJD), 360)};
    double jd = fromJD + last.value / 360;
    for (int i = 0; i < 5 && jd != last.t; ++i) {
        // A guess slightly too late must come out as, say, -2 and not 358, so that jd is moved
        // back a little.
        const Sample present{jd, std::remainder(ahead(jd), 360)};
        // A secant step with the speed just measured: 90 degrees ahead at first and 3 after 0.25
        // days give another 3 * 0.25 / 87 days, about 12 minutes.
        jd += present.value * (present.t - last.t) / (last.value - present.value);
        if (std::abs(jd - present.t) < kTolerance) break;
        last = present;
    }
    return jd < toJD ? jd : 0;
}

Appearance GetNextAppearance(VisualAltitude altitude, double fromJD, double toJD) {
    return NextAppearance(altitude, fromJD, toJD);
}

Appearance GetNextAppearance(const SkyObject& object, const INavigator& navigator, double fromJD, double toJD) {
    // An object may answer by itself. An empty list is an answer too and gives an empty
    // appearance; the search below runs only without a list.
    if (const auto found = object.FindAppearances(navigator, 1, fromJD, toJD, 0, 0)) return FirstOf(*found);
    return NextAppearance(CorrectedAltitude(object, navigator), fromJD, toJD);
}

Appearance GetNextAppearance(VisualAltitude altitude, double fromJD, double toJD, double filter, double minAltitude) {
    return NextAppearance(altitude, fromJD, toJD, filter, minAltitude);
}

Appearance GetNextAppearance(const SkyObject& object, const INavigator& navigator, double fromJD, double toJD,
                             double filter, double minAltitude) {
    if (const auto found = object.FindAppearances(navigator, 1, fromJD, toJD, filter, minAltitude)) {
        return FirstOf(*found);
    }
    return NextAppearance(CorrectedAltitude(object, navigator), fromJD, toJD, filter, minAltitude);
}

std::vector<Appearance> GetAppearances(VisualAltitude altitude, int count, double fromJD, double toJD, double filter,
                                       double minAltitude) {
    return Appearances(altitude, count, fromJD, toJD, filter, minAltitude);
}

std::vector<Appearance> GetAppearances(const SkyObject& object, const INavigator& navigator, int count, double fromJD,
                                       double toJD, double filter, double minAltitude) {
    if (auto found = object.FindAppearances(navigator, count, fromJD, toJD, filter, minAltitude)) return *found;
    return Appearances(CorrectedAltitude(object, navigator), count, fromJD, toJD, filter, minAltitude);
}

Appearance GetTodayAppearance(const SkyObject& object, double jd, const INavigator& navigator,
                              const AstronomyTimeZoneInfo& zone) {
    constexpr double none = 1e-5;
    const double day = TimeUtils::StartOfDay(jd, zone);
    const Appearance first = GetNextAppearance(object, navigator, day, TimeUtils::StartOfNextDay(jd, zone));
    // Risen today, or with no rise found, it is kept. One that rose yesterday at 22:00 and sets at
    // 4:00 gives way to the next, sought for a day from just after 4:00.
    if (first.rise >= day || std::abs(first.rise) < none) return first;
    return GetNextAppearance(object, navigator, first.set + Second, first.set + 1);
}

double GetTodayRiseTime(const SkyObject& object, double jd, const INavigator& navigator,
                        const AstronomyTimeZoneInfo& zone) {
    return TodayRiseTime(CorrectedAltitude(object, navigator), jd, zone);
}

double GetTodayRiseTime(VisualAltitude altitude, double jd, const AstronomyTimeZoneInfo& zone) {
    return TodayRiseTime(altitude, jd, zone);
}

double GetTodaySetTime(const SkyObject& object, double jd, const INavigator& navigator,
                       const AstronomyTimeZoneInfo& zone, double riseTime) {
    return TodaySetTime(CorrectedAltitude(object, navigator), jd, zone, riseTime);
}

double GetTodaySetTime(VisualAltitude altitude, double jd, const AstronomyTimeZoneInfo& zone, double riseTime) {
    return TodaySetTime(altitude, jd, zone, riseTime);
}

double GetMaximalRise(const SkyObject& object, double jd, const INavigator& navigator,
                      const AstronomyTimeZoneInfo& zone) {
    const double day = TimeUtils::StartOfDay(jd, zone), end = TimeUtils::StartOfNextDay(jd, zone);
    // The date is that of the highest corrected altitude; the value returned is what GetAltitude
    // gives for that date.
    return object.GetAltitude(GetCulminationTime(object, navigator, day, end, 1), navigator);
}

Steps MinimizationIntervals(double baseInterval, double accuracy) {
    constexpr std::size_t always = 5;
    Steps steps{{baseInterval / 50}, 1};
    while (steps.count < steps.length.size()) {
        const double last = steps.length[steps.count - 1];
        // A base of one day starts at 0.02 days and has a fifth step of 0.42 seconds. That is
        // still above an accuracy of 1e-6 days, so a sixth of 0.05 seconds is added.
        if (steps.count >= always && !(accuracy > 0 && last >= accuracy)) break;
        steps.length[steps.count++] = last / 8;
    }
    return steps;
}

double GetCrossTime(const SkyObject& object, const INavigator& navigator, double valueToCross, int sign, double fromJD,
                    double toJD, double accuracy) {
    const auto correction = [&](double jd) { return object.GetRiseSetCorrection(jd, navigator); };
    return GetCrossTime(object, navigator, valueToCross, sign, fromJD, toJD, correction, accuracy);
}

double GetCrossTime(const SkyObject& object, const INavigator& navigator, double valueToCross, int sign, double fromJD,
                    double toJD, VisualAltitude correction, double accuracy) {
    const auto side = [&](double jd) {
        return Sign(object.GetAltitude(jd, navigator) - valueToCross + correction(jd));
    };
    const Steps steps = MinimizationIntervals(std::min(1.0, toJD - fromJD), accuracy);
    for (std::size_t i = 0; i < steps.count; ++i) {
        const double step = steps.length[i];
        // Between the first two neighbouring samples of which only the second is on the wanted side.
        bool passed = false;
        int previous = side(fromJD);
        // The flag is tested first, because after a hit fromJD and toJD already hold the new
        // bracket.
        for (int k = 1; !passed && fromJD + (k - 1) * step < toJD; ++k) {
            const double t = fromJD + k * step;
            const int present = side(std::min(t, toJD));
            passed = present == sign && previous != sign;
            previous = present;
            if (passed) {
                fromJD = t - step;
                toJD = t;
            }
        }
        if (passed) continue;
        // All samples were on one side: the wanted one may only be reached at the very top.
        const double top = GetCulminationTime(object, navigator, fromJD, toJD, sign);
        // There is no passing if the interval began on the wanted side or if even the top does not
        // reach it.
        if (side(fromJD) == sign || side(top) != sign) return 0;
        fromJD = std::max(top - step, fromJD);
        toJD = std::min(top, toJD);
    }
    // The bracket is now about one last step wide, 0.42 seconds for a day, and its middle is the
    // answer.
    return (fromJD + toJD) / 2;
}

}  // namespace SkyObjectCalculator
}  // namespace Tovu::Sky
