#pragma once

#include <functional>
#include <optional>

#include "common/foundation/basics/Range.h"
#include "sky/events/forecast/ForecastDataSource.h"
#include "sky/events/forecast/StargazingIndex.h"
#include "sky/events/forecast/StargazingIndexParams.h"

namespace Tovu::Sky::SkyCalculator {

// Rates a night by its clouds, the visibility, the bright planets, the light of towns and the Moon.
//
//   StargazingIndexCalculator calculator(states);
//   calculator.UpdateDataAndCalc(0, 0, sky, [](const std::optional<StargazingIndex>& tonight) { ... });
//
// A night is named by the midnight before it, a Julian date; 0 means tonight. A forecast is named by its moment; 0
// means the current one. Main thread only.
class StargazingIndexCalculator {
public:
    using Delegate = IStargazingIndexDelegate;
    using Completion = std::function<void(const std::optional<StargazingIndex>&)>;

    explicit StargazingIndexCalculator(const Service::Core::IBaseServiceStates& states);

    // Fetches what is not fresh, then answers once; nothing without a forecast.
    void UpdateDataAndCalc(double localNightJd, double forecastJd, std::shared_ptr<const Delegate> sky,
                           Completion completion);

    // From what is there already.
    struct Cached {
        std::optional<StargazingIndex> index;
        bool isActual = false;
    };
    Cached CalcForCache(double localNightJd, double forecastJd, const Delegate& sky,
                        std::optional<ForecastData> forecast, bool useDefaultValues) const;
    static bool IsAllDataActualForStargazingIndex(double forecastJd, const LocationService::Location& location);

    // The forecast in the units SI. Nothing when it doesn't know the day.
    static std::optional<StargazingIndex> Calc(double localNightJd, const Delegate& sky, const ForecastData& forecast,
                                               const StargazingIndexParams& params);
    // Without any weather.
    static std::optional<StargazingIndex> CalcDefault(double localNightJd, const Delegate& sky,
                                                      const std::optional<ForecastData>& forecast,
                                                      const StargazingIndexParams& params);

    // The dark hours of a day: what is left of the past night before sunrise, afterwards those from sunset to midnight.
    static std::optional<DoubleRange> CalcNightTime(double localNightJd, const Delegate& sky);
    static std::optional<float> GetCloudinessFromHourlyData(const std::vector<ForecastCurrentData>& hours,
                                                            const DoubleRange& night);
    static std::optional<float> GetDailyVisibility(const ForecastDayData& day);
    static std::optional<float> GetDailyVisibilityFormulaValue(const ForecastDayData& day,
                                                               const StargazingIndexParams& params, bool isMetric);
    static double CalcPlanetsFormulaValue(const std::vector<int>& planets);
    static std::optional<int> CalcMagicValue(const StargazingIndexParams& params, const StargazingIndex& index);

private:
    ForecastDataSource source_;
};

}  // namespace Tovu::Sky::SkyCalculator
