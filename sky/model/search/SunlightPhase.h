#pragma once

#include <array>
#include <cmath>
#include <cstddef>
#include <optional>

#include "sky/model/search/PositionData.h"

// The light of a day, as records. Julian dates in UTC, 0 for an end that does not come.
namespace Tovu::Sky {

enum class SunlightPhase {
    AstronomicalTwilightMorning = 0,
    AstronomicalTwilightEvening = 1,
    NauticalTwilightMorning = 2,
    NauticalTwilightEvening = 3,
    CivilTwilightMorning = 4,
    CivilTwilightEvening = 5,
    BlueHourMorning = 6,
    BlueHourEvening = 7,
    GoldenHourMorning = 8,
    GoldenHourEvening = 9,
};
inline constexpr std::size_t SunlightPhaseCount = 10;

struct SunlightPhaseTime {
    double StartDate = 0;
    double EndDate = 0;

    double Duration() const { return std::abs(EndDate - StartDate); }
};

// One day: a phase that does not come at all has no entry.
class SunlightPhasesInfo {
public:
    const std::optional<SunlightPhaseTime>& operator[](SunlightPhase phase) const {
        return times_[static_cast<std::size_t>(phase)];
    }
    void Add(SunlightPhase phase, double start, double end) { times_[static_cast<std::size_t>(phase)] = {start, end}; }

private:
    std::array<std::optional<SunlightPhaseTime>, SunlightPhaseCount> times_;
};

struct MorningEveningPeriodTime {
    double MorningStartJd = 0;
    double MorningFinishJd = 0;
    double EveningStartJd = 0;
    double EveningFinishJd = 0;
};

struct MorningEveningPeriodData {
    PositionData MorningStart;
    PositionData MorningFinish;
    PositionData EveningStart;
    PositionData EveningFinish;
};

struct TimePeriodInterval {
    double StartJd = 0;
    double EndJd = 0;
};

struct DataPeriodInterval {
    PositionData Start;
    PositionData End;
};

}  // namespace Tovu::Sky
