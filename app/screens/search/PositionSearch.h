#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "app/core/calculators/CalculatorFactory.h"
#include "app/screens/search/ResultItemData.h"
#include "common/foundation/basics/Range.h"
#include "engine/base/Event.h"

namespace Tovu::Quenvar {

// Where the Sun or the Moon shall stand. Angles are degrees and hold within one degree.
struct WantedPosition {
    std::optional<float> altitude = 0;  // none for any above the horizon
    std::optional<float> azimuth;       // none for any
    // Only while it climbs, or only while it sinks; neither stands for both.
    bool rises = false;
    bool sets = false;
};

// How much of the Moon shall be lit: any of these.
struct WantedLight {
    bool newMoon = false;
    bool halfMoon = false;
    bool fullMoon = false;
    std::optional<FloatRange> illumination;  // percent; a single value holds within one percent
};

struct PositionSearchFunction {
    // Between a date and the end of a period, in order.
    std::function<std::vector<DoubleRange>(double startJd, double period)> times;
    // What is shown of a time: its middle. Over any azimuth, and of a rise or a set, these are the moments at which the
    // body passes the altitude: a sunset is the same on all screens. None for one that is over.
    std::function<std::vector<double>(const DoubleRange& time)> moments;
};
PositionSearchFunction FindSun(const SkyParams& place, const WantedPosition& position);
PositionSearchFunction FindMoon(const SkyParams& place, const WantedPosition& position, const WantedLight& light);

std::vector<DoubleRange> FilterByRiseSet(std::vector<DoubleRange> ranges, const BasicPositionDataCalculator& calc,
                                         const SkyParams& place, bool risesNeeded, bool setsNeeded);
std::vector<DoubleRange> FilterByIllumination(std::vector<DoubleRange> ranges, const BasicMoonDataCalculator& calc,
                                              const SkyParams& place, const WantedLight& light);

// Searches on another thread, a month at a time, and shows what it has found so far:
//
//   search.ResultsChanged.Add([&](const auto& results) { list.SetResults(results); });
//   search.Start(FindSun(place, {.azimuth = 120}), place, today, 365);
class PositionSearch {
public:
    static constexpr double CalculationJdPortion = 30;

    PositionSearch() = default;
    PositionSearch(const PositionSearch&) = delete;
    ~PositionSearch() { Abandon(); }

    // All results up to now; what was the last one may have grown.
    Engine::Event<const std::vector<ResultItemData>&> ResultsChanged;
    Engine::Event<> Finished;

    // False while another search runs.
    bool Start(PositionSearchFunction calc, const SkyParams& place, double startJd, double period);
    bool IsRunning() const { return run_ != nullptr; }
    // Nothing more is heard of it.
    void Abandon();

private:
    struct Run;
    std::shared_ptr<Run> run_;
};

}  // namespace Tovu::Quenvar
