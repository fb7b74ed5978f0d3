#pragma once

#include <optional>
#include <string_view>

namespace Tovu::Sky::SkyCalculator {

// Systems in which forecasts come and are shown.
enum class ForecastUnits {
    US = 0,    // °F, miles, miles per hour
    SI = 1,    // °C, kilometres, metres per second
    CA = 2,    // °C, kilometres, kilometres per hour
    UK = 3,    // °C, kilometres, miles per hour
    Auto = 4,  // °C, kilometres; the wind is never converted
};

namespace ForecastUtils {

// As files name them, "si".
std::string_view UnitsToName(ForecastUnits units);
std::optional<ForecastUnits> NameToUnits(std::string_view name);

// There and back changes a distance by three parts in a million: the two factors are rounded alone.
constexpr double CelsiusFromFarenheit(double t) {
    return (t - 32) * 5 / 9;
}
constexpr double FarenheitFromCelsius(double t) {
    return t * 9 / 5 + 32;
}
constexpr double KilometersFromMiles(double d) {
    return d * 1.60934;
}
constexpr double MilesFromKilometers(double d) {
    return d * 0.621371;
}
constexpr double KilometersphFromMilesph(double v) {
    return v * 1.60934;
}
constexpr double MilesphFromKilometerph(double v) {
    return v * 0.621371;
}
constexpr double MeterspsFromMilesph(double v) {
    return v * 1.60934 / 3.6;
}
constexpr double MilesphFromMeterps(double v) {
    return v * 0.621371 * 3.6;
}
constexpr double MeterspsFromKilometerph(double v) {
    return v / 3.6;
}
constexpr double KilometersphFromMetersps(double v) {
    return v * 3.6;
}

// How numbers pass from one system to another.
struct Conversion {
    using Function = double (*)(double);

    Conversion(ForecastUnits from, ForecastUnits to);

    // A missing value stays missing.
    static void Apply(Function function, std::optional<double>& value) {
        if (function && value) value = function(*value);
    }

    // Null where the number stays.
    Function temperature = nullptr;
    Function visibility = nullptr;
    Function windSpeed = nullptr;
};

}  // namespace ForecastUtils
}  // namespace Tovu::Sky::SkyCalculator
