#include "sky/model/search/SunlightPhaseCalculator.h"

#include <array>
#include <cmath>

#include "engine/math/Rounding.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky::SunlightPhaseCalculator {

namespace {

// Degrees: the almanacs' twilights, with the golden and the blue hour as photographers count them.
constexpr std::array<int, 6> kBounds{6, 0, -4, -6, -12, -18};

// Between which of these bounds a phase lies, in the order of SunlightPhase. Mornings go up, evenings down.
struct Span {
    std::size_t upper;
    std::size_t lower;
};
constexpr std::array<Span, SunlightPhaseCount> kSpans{
    {{4, 5}, {4, 5}, {3, 4}, {3, 4}, {1, 3}, {1, 3}, {2, 3}, {2, 3}, {0, 2}, {0, 2}}};
constexpr bool IsMorning(std::size_t phase) {
    return phase % 2 == 0;
}

// The way of the Sun from its highest point down to the night before or after: each bound is passed once, if at all.
class Descent {
public:
    Descent(const SunSolarObject& sun, const INavigator& navigator, double top, double to)
        : sun_(sun), navigator_(navigator), now_(top), to_(to) {}

    // When the Sun passes a bound, which is lower than the ones before; 0 when it starts below or stays above.
    double Next(std::size_t bound) {
        const auto altitude = [&](double jd) { return SunlightPhaseAltitude(sun_, jd, navigator_, kBounds[bound]); };
        if (altitude(now_) <= 0) return 0;
        const double jd = SkyObjectCalculator::NextCrossZeroTime(altitude, now_, to_, false);
        now_ = jd != 0 ? jd : to_;
        return jd;
    }

private:
    const SunSolarObject& sun_;
    const INavigator& navigator_;
    double now_;
    double to_;
};

SunlightPhaseTime PhaseOf(std::size_t phase, double upper, double lower) {
    return IsMorning(phase) ? SunlightPhaseTime{lower, upper} : SunlightPhaseTime{upper, lower};
}

}  // namespace

double Transit(const SunSolarObject& sun, double jd, const INavigator& navigator) {
    // The Sun comes round in 24 hours, give or take half a minute: two steps from noon bring the second.
    double transit = jd + 0.5;
    for (int i = 0; i < 2; ++i) {
        const double here = SkyUtils::ObserverLongitude(navigator, transit);
        transit += std::remainder(sun.GetLongitude(transit, navigator) - here, 360) / 360;
    }
    return transit;
}

double SunlightPhaseAltitude(const SunSolarObject& sun, double jd, const INavigator& navigator, double phaseBound) {
    return phaseBound == 0 ? sun.GetCorrectedAltitude(jd, navigator)
                           : sun.GetCenterAltitude(jd, navigator) - phaseBound;
}

SunlightPhaseTime GetTodaySunlightPhasesInfo(const SunSolarObject& sun, double jd, const INavigator& navigator,
                                             SunlightPhase phase) {
    const auto i = static_cast<std::size_t>(phase);
    const double top = Transit(sun, jd, navigator);
    Descent descent(sun, navigator, top, IsMorning(i) ? top - 0.5 : top + 0.5);
    const double upper = descent.Next(kSpans[i].upper);
    // What was over before the day began is no phase of it.
    if (IsMorning(i) && upper != 0 && upper < jd) return {};
    return PhaseOf(i, upper, descent.Next(kSpans[i].lower));
}

SunlightPhasesInfo AllSunlightPhasesTimeCalc(const SunSolarObject& sun, double jd, const INavigator& navigator) {
    const double top = Transit(sun, jd, navigator);
    Descent before(sun, navigator, top, top - 0.5), after(sun, navigator, top, top + 0.5);
    std::array<double, kBounds.size()> mornings, evenings;
    for (std::size_t bound = 0; bound < kBounds.size(); ++bound) {
        mornings[bound] = before.Next(bound);
        evenings[bound] = after.Next(bound);
    }
    SunlightPhasesInfo info;
    for (std::size_t i = 0; i < SunlightPhaseCount; ++i) {
        const auto& times = IsMorning(i) ? mornings : evenings;
        const SunlightPhaseTime time = PhaseOf(i, times[kSpans[i].upper], times[kSpans[i].lower]);
        if (time.StartDate > 0 || time.EndDate > 0)
            info.Add(static_cast<SunlightPhase>(i), time.StartDate, time.EndDate);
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
