#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "engine/base/Clock.h"
#include "sky/events/forecast/ForecastUnits.h"

// The weather to come at one place: days, and hours in them. A number that the server doesn't know is missing.
namespace Tovu::Sky::SkyCalculator {

// An hour, or the present.
struct ForecastCurrentData {
    Engine::Clock::TimePoint DateTime;
    std::optional<double> Temperature;
    std::optional<double> TemperatureFeelsLike;
    std::optional<std::string> Icon;
    std::optional<double> WindSpeed;
    std::optional<std::string> WindDirection;
    std::optional<double> WindDirectionDegree;
    std::optional<double> Humidity;
    std::optional<double> Visibility;
    std::optional<double> CloudCover;  // 0 to 1; files hold percents

    static std::optional<ForecastCurrentData> FromDictionary(const Json& dictionary);
    Json ToDictionary() const;
    void ConvertSystemOfUnits(ForecastUnits current, ForecastUnits target);
};

struct ForecastDayData {
    Engine::Clock::TimePoint DateTime;
    std::optional<double> TemperatureMin;
    std::optional<double> TemperatureMax;
    std::optional<double> TemperatureAvg;
    std::optional<std::vector<ForecastCurrentData>> Hourly;

    static std::optional<ForecastDayData> FromDictionary(const Json& dictionary);
    Json ToDictionary() const;
    void ConvertSystemOfUnits(ForecastUnits current, ForecastUnits target);
};

struct ForecastData {
    double Latitude = 0;
    double Longitude = 0;
    std::optional<std::string> Timezone;
    std::optional<double> Offset;
    std::optional<double> LightPollution;
    std::optional<ForecastCurrentData> Currently;
    std::optional<std::vector<ForecastDayData>> Daily;
    ForecastUnits Units = ForecastUnits::SI;

    // An answer of the server does not say in what units it is; what ToDictionary writes does.
    static std::optional<ForecastData> FromDictionary(const Json& dictionary, ForecastUnits units);
    static std::optional<ForecastData> FromDictionary(const Json& dictionary);
    Json ToDictionary() const;
    void ConvertSystemOfUnits(ForecastUnits target);
};

namespace ForecastUtils {

// The first day that is less than 24 hours away from a moment.
std::optional<ForecastDayData> GetDailyForecast(const ForecastData& forecast, Engine::Clock::TimePoint day,
                                                ForecastUnits units);
// The hours of the day that begins with a moment, the next midnight included; 26 records at most.
std::vector<ForecastCurrentData> GetHourlyForecast(const ForecastData& forecast, Engine::Clock::TimePoint day,
                                                   ForecastUnits units);

}  // namespace ForecastUtils
}  // namespace Tovu::Sky::SkyCalculator
