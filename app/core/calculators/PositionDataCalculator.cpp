/*
 * Calculates where a body stands for an observer, when it rises, transits and sets, and lists
 * these moments as events. Single moments and days are the base; the period methods repeat them,
 * and the event lists add the body's position to each moment. A time of 0 means that something
 * does not happen. The calculations share one navigator, which must be fetched through
 * Navigator(param) so that it stands at the right place. Derived classes change the results by
 * overriding RiseSet or LongEvents, which the lists call.
 */
#include "app/core/calculators/PositionDataCalculator.h"

#include <algorithm>
#include <utility>

#include "app/core/calculators/PeriodLoop.h"
#include "app/core/calculators/SkyObjectConstructor.h"
#include "engine/math/Rounding.h"
#include "sky/model/frames/SkyObjectCalculator.h"

namespace Tovu::Quenvar {

using MathLib::Vector3D;
using PositionDataCalculatorUtils::CalculationPeriodLoop;
using Sky::SkyObjectCalculator::Second;

namespace {

template <class Calculate>
auto Sampled(const SkyParams& param, double period, double step, Calculate calculate) {
    // Both ends count: a period of 1 with a step of 0.25 gives 4 + 1 samples, the last at param.Jd
    // + 1. The step must not be 0, and a period that is no multiple of it ends at the last full
    // step.
    std::vector<decltype(calculate(param))> samples(Engine::Truncate<std::size_t>(period / step) + 1);
    SkyParams at = param;
    for (auto& sample : samples) {
        sample = calculate(at);
        at.Jd += step;
    }
    return samples;
}

}  // namespace

BasicPositionDataCalculator::BasicPositionDataCalculator(std::shared_ptr<const Sky::SkyObject> object)
    : object_(std::move(object)), navigator_(SkyObjectConstructor::CreateEarth(), {}) {}

// Moves the one observer when the location differs, though the method is const. The reference
// returned is the same for all callers, so a call for another place also changes what earlier
// holders see.
const Sky::PlanetNavigator& BasicPositionDataCalculator::Navigator(const SkyParams& param) const {
    Sky::LocationObserver& observer = navigator_.Observer();
    if (observer.CurrentLocation() != param.Location) observer.SetCurrentLocation(param.Location);
    return navigator_;
}

Vector3D BasicPositionDataCalculator::Position(const SkyParams& param) const {
    return Sky::PositionData::GetPosition(*object_, param.Jd, Navigator(param));
}

Sky::PositionData BasicPositionDataCalculator::PositionData(const SkyParams& param) const {
    return Sky::PositionData::GetPositionData(*object_, param, Navigator(param));
}

std::vector<Vector3D> BasicPositionDataCalculator::Position(const SkyParams& param, double period, double step) const {
    return Sampled(param, period, step, [this](const SkyParams& at) { return Position(at); });
}

std::vector<Sky::PositionData> BasicPositionDataCalculator::PositionData(const SkyParams& param, double period,
                                                                         double step) const {
    return Sampled(param, period, step, [this](const SkyParams& at) { return PositionData(at); });
}

double BasicPositionDataCalculator::RiseSetCorrectedAltitude(const SkyParams& param) const {
    return object_->GetCorrectedAltitude(param.Jd, Navigator(param));
}

RiseSetData BasicPositionDataCalculator::RiseSet(const SkyParams& day) const {
    const double end = PositionDataCalculatorUtils::NextDay(day);
    const auto crossing = [&](double from) {
        return Sky::SkyObjectCalculator::NextCrossZeroTime(*object_, Navigator(day), from, end, false);
    };
    const double first = crossing(day.Jd);
    // Starts a second later, or the first crossing would be found again. Without a first crossing
    // there is no second to look for.
    const double second = first == 0 ? 0 : crossing(first + Second);
    const double altitude = RiseSetCorrectedAltitude(day);
    if (altitude == 0) return {};
    // Below the horizon at the start, the first crossing is the rise; above it, the set. Crossings
    // at 100.3 and 100.8 give rise 100.3 and set 100.8 in the one case, set 100.3 and rise 100.8
    // in the other. With no crossing both stay 0, whether the body is up or down.
    return altitude < 0 ? RiseSetData{first, second} : RiseSetData{second, first};
}

RiseSetData BasicPositionDataCalculator::RiseSetOrdered(const SkyParams& day) const {
    const RiseSetData data = RiseSet(day);
    // Keeps a set that follows the rise of the same day. Rise 100.8 with set 100.3 leaves the rise
    // alone, and a day without a rise loses its set too.
    return {data.Rise, data.Rise != 0 && data.Set > data.Rise ? data.Set : 0};
}

std::vector<RiseSetData> BasicPositionDataCalculator::RiseSet(const SkyParams& param, double period) const {
    // The second between the days keeps a crossing on their border from counting twice. A started
    // day counts here: a period of 1.5 gives two results.
    return CalculationPeriodLoop(param, period, [this](const SkyParams& day) { return RiseSet(day); });
}

std::vector<RiseSetData> BasicPositionDataCalculator::RiseSetOrdered(const SkyParams& param, double period) const {
    return CalculationPeriodLoop(param, period, [this](const SkyParams& day) { return RiseSetOrdered(day); });
}

double BasicPositionDataCalculator::Transit(const SkyParams& day) const {
    return Sky::SkyObjectCalculator::MeridianTime(*object_, Navigator(day), day.Jd,
                                                  PositionDataCalculatorUtils::NextDay(day));
}

EventData BasicPositionDataCalculator::Event(SkyEventType type, const SkyParams& param, double jd) const {
    // The place comes from param, the moment from jd. For 0 the position stays empty instead of
    // being calculated for that date.
    return {type, jd == 0 ? Sky::PositionData{} : PositionData({jd, param})};
}

std::vector<EventData> BasicPositionDataCalculator::ShortEventsData(const SkyParams& param, double period) const {
    std::vector<EventData> events;
    const auto add = [&](SkyEventType type, double jd) {
        if (jd != 0) events.push_back(Event(type, param, jd));
    };
    CalculationPeriodLoop(param, period, [&](const SkyParams& day) {
        const RiseSetData data = RiseSet(day);
        add(SkyEventType::Rise, data.Rise);
        // RiseSet above leaves MaxAltitude at 0, so the transit is searched for; an override that
        // fills it in saves the search.
        add(SkyEventType::Transit, data.MaxAltitude != 0 ? data.MaxAltitude : Transit(day));
        add(SkyEventType::Set, data.Set);
        // The loop collects what the function returns, so it needs a value here, although the
        // collected days are not used.
        return data;
    });
    // Events were added as rise, transit, set, but a body that is up at the start of the day can
    // set before it rises.
    std::ranges::sort(events, {}, &EventData::Jd);
    return events;
}

std::vector<EventData> BasicPositionDataCalculator::LongEventsData(const SkyParams& param, double period) const {
    std::vector<EventData> events;
    // The order is that of LongEvents; nothing is sorted here.
    for (const auto& [type, jd] : LongEvents(param.Jd, period)) events.push_back(Event(type, param, jd));
    return events;
}

// A body without an override has no long events, so LongEventsData gives an empty list.
std::vector<EventMoment> BasicPositionDataCalculator::LongEvents(double, double) const {
    return {};
}

}  // namespace Tovu::Quenvar
