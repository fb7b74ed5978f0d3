/*
 * Looks through a period for the times at which the Sun or the Moon stands as wanted, and takes a
 * picture of the sky at them. FindSun and FindMoon bind a calculator, the place and the wishes
 * into two functions: one yields ranges of time, the other the moments to show of a range. Start
 * calls both on a pool thread, portion by portion, joins ranges that a portion's end has cut, and
 * posts the list so far to the main thread. Abandon silences a search through the flag in its Run.
 */
#include "app/screens/search/PositionSearch.h"

#include <algorithm>
#include <atomic>
#include <cmath>

#include "app/core/calculators/AzimuthAltitudeInverseCalculator.h"
#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"

namespace Tovu::Quenvar {
namespace {

constexpr double kTolerance = 1;     // degrees, and percent
constexpr double kAnyAzimuth = 180;  // to each side
constexpr double kHalfWayUp = 45;    // as far from the horizon as from the zenith

double Middle(const DoubleRange& range) {
    return (range.low + range.High()) * 0.5;
}

bool IsSame(double jd, double other) {
    return std::abs(jd - other) < SkyParams::Second;
}

std::vector<DoubleRange> Find(const BasicPositionDataCalculator& calc, const SkyParams& place,
                              const WantedPosition& wanted, double startJd, double period) {
    // A sunrise is a moment, the same on all screens.
    const bool isEvent = !wanted.azimuth && (wanted.rises || wanted.sets);
    // Wishes left open become wide bands: no altitude is 45 ± 45, thus 0 to 90 degrees, and no
    // azimuth is 0 ± 180, the full circle. A rise or set at any azimuth gets tolerance 0, so that
    // the exact altitude counts.
    const double tolerance = !wanted.altitude ? kHalfWayUp : isEvent ? 0 : kTolerance;
    auto ranges = AzimuthAltitudeInverseCalculator::JdByAzimuthAltitude(
        calc, {startJd, place}, period, wanted.azimuth.value_or(0), wanted.azimuth ? kTolerance : kAnyAzimuth,
        wanted.altitude.value_or(kHalfWayUp), tolerance);
    return FilterByRiseSet(std::move(ranges), calc, place, wanted.rises, wanted.sets);
}

// A low arc has two of them in one time.
std::vector<double> Passages(const BasicPositionDataCalculator& calc, const SkyParams& place, double altitude,
                             const DoubleRange& range) {
    std::vector<double> moments;
    for (const DoubleRange& passage :
         AzimuthAltitudeInverseCalculator::JdByAltitude(calc, {range.low, place}, range.length, altitude, 0)) {
        moments.push_back(passage.low);
    }
    return moments;
}

// Whether the search began after the passage, or ends before it. Otherwise the body only comes close to the altitude,
// as at the top of a low arc.
bool IsCutOff(const BasicPositionDataCalculator& calc, const SkyParams& place, double altitude,
              const DoubleRange& range) {
    // An hour, in days, goes on at both ends: a range from 10.5 of length 0.05 is looked through
    // from about 10.458 to 10.592.
    constexpr double kAside = 1.0 / 24;
    return !Passages(calc, place, altitude, {range.low - kAside, range.length + 2 * kAside}).empty();
}

std::vector<double> MomentsOf(const DoubleRange& range, const BasicPositionDataCalculator& calc, const SkyParams& place,
                              const WantedPosition& wanted) {
    const bool isEvent = wanted.rises || wanted.sets;
    // The middle stands for a range when there is no altitude to pass, no length to look through,
    // or an azimuth without rise or set.
    if (range.length == 0 || !wanted.altitude || (wanted.azimuth && !isEvent)) return {Middle(range)};
    auto moments = Passages(calc, place, *wanted.altitude, range);
    // Without a passage, a wish with an azimuth still gets its middle. Without an azimuth, a range
    // that was cut off yields an empty list, so a range may add no result.
    if (moments.empty() && (wanted.azimuth || !IsCutOff(calc, place, *wanted.altitude, range))) {
        moments.push_back(Middle(range));
    }
    return moments;
}

// Takes the sky's picture at moments; for one thread.
class Snapshots {
public:
    explicit Snapshots(const SkyParams& place) : place_(place) {}

    ResultItemData At(double jd) const {
        const SkyParams moment{jd, place_};
        const auto milkyWay = milkyWay_->PositionData(moment);
        const auto narrow = [](double value) { return static_cast<float>(value); };
        return {jd,
                narrow(sun_->RiseSetCorrectedAltitude(moment)),
                narrow(sun_->PositionData(moment).Azimuth),
                narrow(sun_->ShadowLength(moment)),
                narrow(moon_->RiseSetCorrectedAltitude(moment)),
                narrow(moon_->PositionData(moment).Azimuth),
                narrow(moon_->IlluminationPercent(moment)),
                narrow(milkyWay.Altitude),
                narrow(milkyWay.Azimuth),
                milkyWay_->Visible(moment)};
    }

private:
    SkyParams place_;
    // Stands before the calculators because members are initialised in this order, and their
    // initialisers call it.
    CachedCalculatorFactory factory_;
    std::unique_ptr<BasicSunDataCalculator> sun_ = factory_.SunDataCalculator();
    std::unique_ptr<BasicMoonDataCalculator> moon_ = factory_.MoonDataCalculator();
    std::unique_ptr<BasicMilkyWayDataCalculator> milkyWay_ = factory_.MilkyWayDataCalculator();
};

}  // namespace

// --- What is searched for

PositionSearchFunction FindSun(const SkyParams& place, const WantedPosition& position) {
    // Shared, since both functions use the one calculator and std::function needs closures that
    // can be copied. They capture by value, as they are called after FindSun has returned.
    const std::shared_ptr sun = CachedCalculatorFactory().SunDataCalculator();
    return {[=](double startJd, double period) { return Find(*sun, place, position, startJd, period); },
            [=](const DoubleRange& time) { return MomentsOf(time, *sun, place, position); }};
}

PositionSearchFunction FindMoon(const SkyParams& place, const WantedPosition& position, const WantedLight& light) {
    const std::shared_ptr moon = CachedCalculatorFactory().MoonDataCalculator();
    return {[=](double startJd, double period) {
                return FilterByIllumination(Find(*moon, place, position, startJd, period), *moon, place, light);
            },
            [=](const DoubleRange& time) { return MomentsOf(time, *moon, place, position); }};
}

// By the way it moves at the end, which is the same for the parts of a range that was cut.
std::vector<DoubleRange> FilterByRiseSet(std::vector<DoubleRange> ranges, const BasicPositionDataCalculator& calc,
                                         const SkyParams& place, bool risesNeeded, bool setsNeeded) {
    if (!risesNeeded && !setsNeeded) return ranges;
    std::erase_if(ranges, [&](const DoubleRange& range) {
        const auto altitude = [&](double jd) { return calc.PositionData({jd, place}).Altitude; };
        // The altitude a second after the end less that a second before it, which also works for a
        // range of no length. A difference of exactly zero counts as neither way, so such a range
        // goes.
        const double climb = altitude(range.High() + SkyParams::Second) - altitude(range.High() - SkyParams::Second);
        return !(climb > 0 && risesNeeded) && !(climb < 0 && setsNeeded);
    });
    return ranges;
}

std::vector<DoubleRange> FilterByIllumination(std::vector<DoubleRange> ranges, const BasicMoonDataCalculator& calc,
                                              const SkyParams& place, const WantedLight& light) {
    // Pairs of low and length, in percent: new is 0 to 1, half 49 to 51, full 99 to 100. A single
    // wanted value of 30 becomes 29 to 31. One fitting band is enough.
    std::vector<FloatRange> bands;
    if (light.newMoon) bands.push_back({0, 1});
    if (light.halfMoon) bands.push_back({49, 2});
    if (light.fullMoon) bands.push_back({99, 1});
    if (light.illumination) {
        constexpr auto kWider = static_cast<float>(kTolerance);
        const FloatRange& range = *light.illumination;
        bands.push_back(range.length > 0 ? range : FloatRange{range.low - kWider, 2 * kWider});
    }
    std::erase_if(ranges, [&](const DoubleRange& range) {
        const auto lit = static_cast<float>(calc.IlluminationPercent({Middle(range), place}));
        return std::ranges::none_of(bands, [lit](const auto& band) { return band.low <= lit && lit <= band.High(); });
    });
    return ranges;
}

// --- The search

// Shared with the other thread, which reads nothing else of ours.
struct PositionSearch::Run {
    std::atomic<bool> isWanted = true;

    // On the main thread, unless the search was abandoned meanwhile.
    static void Post(const std::shared_ptr<Run>& run, std::function<void()> action) {
        // The flag is read when the action runs, not when it is posted, so actions still queued at
        // Abandon do nothing. They hold a bare pointer to the PositionSearch, whose destructor
        // calls Abandon.
        Dispatcher::Add([run, action = std::move(action)] {
            if (run->isWanted) action();
        });
    }
};

bool PositionSearch::Start(PositionSearchFunction calc, const SkyParams& place, double startJd, double period) {
    if (run_) return false;
    run_ = std::make_shared<Run>();
    Engine::Global<Engine::ThreadPool>().Run([this, run = run_, calc = std::move(calc), place, startJd, period] {
        Engine::Log::Guard("PositionSearch", [&] {
            const Snapshots sky(place);
            std::vector<DoubleRange> ranges;
            std::vector<ResultItemData> results;
            std::size_t ofOthers = 0;  // results, without those of the last range
            const double end = startJd + period;
            // A period of 365 gives twelve portions of 30 days and one of 5. An abandoned search
            // still ends the portion at hand.
            for (double start = startJd; start < end && run->isWanted; start += CalculationJdPortion) {
                std::vector<DoubleRange> found = calc.times(start, std::min(CalculationJdPortion, end - start));
                if (found.empty()) continue;
                // What the end of the last portion cut in two is one result.
                if (!ranges.empty() && IsSame(found.front().low, start) && IsSame(ranges.back().High(), start)) {
                    // With a border at day 30, 29.98 to 30 and 30 to 30.03 become 29.98 to 30.03.
                    // The old last range loses its results too, since the moments of the joined
                    // one are worked out anew below.
                    found.front() = DoubleRange::CreateFromBounds(ranges.back().low, found.front().High());
                    ranges.pop_back();
                    results.resize(ofOthers);
                }
                for (const DoubleRange& range : found) {
                    ranges.push_back(range);
                    ofOthers = results.size();
                    for (const double jd : calc.moments(range)) results.push_back(sky.At(jd));
                }
                // Sends a copy, as this thread goes on adding to its own list.
                Run::Post(run, [this, results] { ResultsChanged(results); });
            }
        });
        Run::Post(run, [this] {
            // Cleared before the event, so that a listener to Finished can start the next search.
            run_ = nullptr;
            Finished();
        });
    });
    return true;
}

// The worker keeps its own hold on the old Run, so a new Start can follow at once with a fresh
// flag.
void PositionSearch::Abandon() {
    if (run_) run_->isWanted = false;
    run_ = nullptr;
}

}  // namespace Tovu::Quenvar
