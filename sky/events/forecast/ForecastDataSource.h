#pragma once

#include <functional>
#include <optional>
#include <string>

#include "common/services/server/ServiceStates.h"
#include "sky/events/forecast/ForecastData.h"

namespace Tovu::Sky::SkyCalculator {

// Weather forecast and light pollution of a place, from the server and from files that keep its last answers.
//
//   ForecastDataSource source(states);
//   if (!source.IsActualForecastDataInCache({}, 55.75, 37.62))
//       source.DownloadForecast({}, 55.75, 37.62, [](const std::optional<ForecastData>& forecast) { ... });
//
// Without a date, the current forecast is meant; only that one can be downloaded. Main thread only.
class ForecastDataSource {
public:
    using Time = std::optional<Engine::Clock::TimePoint>;
    using Completion = std::function<void(const std::optional<ForecastData>&)>;

    static constexpr ForecastUnits ServerAndCachedUnits = ForecastUnits::CA;

    explicit ForecastDataSource(const Service::Core::IBaseServiceStates& states) : states_(&states) {}

    // In which forecasts are handed out.
    ForecastUnits Units = ForecastUnits::SI;

    static void DeleteOldData(double oldAgeInDays);

    // A file counts for an hour; one that was written after the day that it is about counts for ever.
    static bool IsActualForecastDataInCache(Time utc, double latitude, double longitude);
    std::optional<ForecastData> LoadCachedForecast(Time utc, double latitude, double longitude) const;
    // Answers once, in a later frame unless a date is given.
    void DownloadForecast(Time utc, double latitude, double longitude, Completion completion) const;

    static std::string CombineForecastDataPath(Time utc, double latitude, double longitude);

private:
    static std::optional<ForecastData> Read(const std::string& text, ForecastUnits units);

    const Service::Core::IBaseServiceStates* states_;
};

}  // namespace Tovu::Sky::SkyCalculator
