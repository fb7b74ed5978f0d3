/*
 * Finds when the core of the Milky Way is up while the sky is dark. Appearances gives the spans in
 * which the core is up, Nights those of darkness, and VisibilityParts intersects the two; the
 * other visibility methods choose from, merge or test these parts. The day passed to them is taken
 * to begin at local midnight, since noon is reached by adding or subtracting 0.5.
 */
#include "app/core/calculators/MilkyWayDataCalculator.h"

#include <algorithm>

#include "app/core/calculators/PeriodLoop.h"
#include "app/core/calculators/SkyObjectConstructor.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/search/SunlightPhaseCalculator.h"

namespace Tovu::Quenvar {

BasicMilkyWayDataCalculator::BasicMilkyWayDataCalculator()
    : BasicMilkyWayDataCalculator(std::make_shared<Sky::MilkyWayObject>()) {}

// The pointer is copied into the base class, which keeps the object alive for the plain reference
// core_.
BasicMilkyWayDataCalculator::BasicMilkyWayDataCalculator(std::shared_ptr<const Sky::MilkyWayObject> core)
    : BasicPositionDataCalculator(core), core_(*core), sun_(SkyObjectConstructor::CreateSun()) {}

namespace {

RiseSetData Longest(const std::vector<BasicMilkyWayDataCalculator::VisibilityPart>& parts) {
    if (parts.empty()) return {};
    // Of equally long parts the first wins. Parts from 100.0 to 100.1 and from 100.8 to 101.0 give
    // 100.8, 101.0 and the middle, 100.9.
    const auto longest = *std::ranges::max_element(parts, {}, [](const auto& part) { return part.end - part.begin; });
    return {longest.begin, longest.end, (longest.begin + longest.end) / 2};
}

}  // namespace

RiseSetData BasicMilkyWayDataCalculator::Visibility(const SkyParams& day) const {
    return Longest(VisibilityParts(day));
}

RiseSetData BasicMilkyWayDataCalculator::NightVisibility(const SkyParams& day) const {
    const SkyParams next(PositionDataCalculatorUtils::NextDay(day), day);
    std::vector<VisibilityPart> parts = VisibilityParts(day);
    for (const VisibilityPart& part : VisibilityParts(next)) {
        // Where the core never sets, both days end at midnight.
        if (parts.empty() || part.begin > parts.back().end) {
            parts.push_back(part);
        } else {
            // The nights of the two days overlap from noon to noon, so the same part can turn up
            // twice; the later end is kept.
            parts.back().end = std::max(parts.back().end, part.end);
        }
    }
    for (VisibilityPart& part : parts) {
        // Cuts to the span from noon to noon. With day.Jd at 100 and the next day at 101, a part
        // from 100.0 to 100.2 becomes 100.5 to 100.2 and is dropped below, because its begin is
        // past its end.
        part = {std::max(part.begin, day.Jd + 0.5), std::min(part.end, next.Jd + 0.5)};
    }
    std::erase_if(parts, [](const VisibilityPart& part) { return part.begin >= part.end; });
    return Longest(parts);
}

std::vector<RiseSetData> BasicMilkyWayDataCalculator::Visibility(const SkyParams& param, double period) const {
    return PositionDataCalculatorUtils::CalculationPeriodLoop(param, period,
                                                              [this](const SkyParams& day) { return Visibility(day); });
}

bool BasicMilkyWayDataCalculator::Visible(const SkyParams& param) const {
    // The parts belong to a whole day, so the moment is first taken back to the start of its local
    // day.
    const auto parts = VisibilityParts({TimeUtils::StartOfDay(param.Jd, param.TimeZone), param});
    return std::ranges::any_of(
        parts, [&](const VisibilityPart& part) { return part.begin <= param.Jd && param.Jd <= part.end; });
}

Engine::Quaternion BasicMilkyWayDataCalculator::PlaneRotation(const SkyParams& param) const {
    return Engine::Quaternion(core_.PlaneRotation(param.Jd, Navigator(param)));
}

std::vector<BasicMilkyWayDataCalculator::VisibilityPart> BasicMilkyWayDataCalculator::VisibilityParts(
    const SkyParams& day) const {
    const std::vector<VisibilityPart> nights = Nights(day);
    std::vector<VisibilityPart> parts;
    for (const VisibilityPart& up : Appearances(day)) {
        for (const VisibilityPart& night : nights) {
            // The core up from 100.6 to 101.1 against nights from 99.9 to 100.2 and from 100.9 to
            // 101.2: the first gives 100.6 to 100.2, which is no overlap, the second 100.9 to
            // 101.1.
            const VisibilityPart part{std::max(up.begin, night.begin), std::min(up.end, night.end)};
            if (part.begin < part.end) parts.push_back(part);
        }
    }
    return parts;
}

// Of the core, all that touch the day.
std::vector<BasicMilkyWayDataCalculator::VisibilityPart> BasicMilkyWayDataCalculator::Appearances(
    const SkyParams& day) const {
    const double end = PositionDataCalculatorUtils::NextDay(day);
    std::vector<VisibilityPart> parts;
    // Resumes a second after the last set, to look for another rise on the same day. parts.back()
    // exists here, since a pass that adds nothing leaves the loop.
    for (double from = day.Jd; from < end; from = parts.back().end + SkyParams::Second) {
        const Sky::Appearance up = Sky::SkyObjectCalculator::GetNextAppearance(core_, Navigator(day), from, from + 1);
        if (up.rise == 0 || up.set == 0 || up.rise > end) break;
        parts.push_back({up.rise, up.set});
    }
    // Without a rise and set to go by, the altitude at the start of the day decides between the
    // whole day and nothing.
    if (parts.empty() && PositionData(day).Altitude >= 0) parts.push_back({day.Jd, end});
    return parts;
}

// Of the dark sky, from noon to noon around the day.
std::vector<BasicMilkyWayDataCalculator::VisibilityPart> BasicMilkyWayDataCalculator::Nights(
    const SkyParams& day) const {
    const auto darkness = [&](double jd) {
        return -Sky::SunlightPhaseCalculator::SunlightPhaseAltitude(*sun_, jd, Navigator(day), -18);
    };
    const double end = PositionDataCalculatorUtils::NextDay(day) + 0.5;
    std::vector<VisibilityPart> nights;
    double from = day.Jd - 0.5;
    // Darkness is tested once, at the first noon; from there each crossing flips the state, and
    // without a crossing it holds to the end. With day.Jd at 100 and crossings at 99.9, 100.2,
    // 100.9 and 101.2, a light start gives the nights 99.9 to 100.2 and 100.9 to 101.2.
    for (bool isDark = darkness(from) > 0; from < end; isDark = !isDark) {
        const double change = Sky::SkyObjectCalculator::NextCrossZeroTime(darkness, from, end, false);
        const double until = change != 0 ? change : end;
        if (isDark) nights.push_back({from, until});
        // The second keeps the same crossing from being found again, which would swap dark and
        // light from there on.
        from = until + SkyParams::Second;
    }
    return nights;
}

}  // namespace Tovu::Quenvar
