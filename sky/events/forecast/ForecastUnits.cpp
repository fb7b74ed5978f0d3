/*
 * Chooses the functions that carry numbers from one system of units to another, and translates the
 * systems to and from their names in files. Both tables are indexed by the numbers of
 * ForecastUnits, so a unit that is added or moved must change there too.
 */
#include "sky/events/forecast/ForecastUnits.h"

#include <algorithm>
#include <array>

namespace Tovu::Sky::SkyCalculator::ForecastUtils {
namespace {

constexpr std::array<std::string_view, 5> kNames = {"us", "si", "ca", "uk", "auto"};

// From row to column, by the numbers of ForecastUnits.
constexpr Conversion::Function kWind[5][5] = {
    {nullptr, MeterspsFromMilesph, KilometersphFromMilesph, nullptr, nullptr},
    {MilesphFromMeterps, nullptr, KilometersphFromMetersps, MilesphFromMeterps, nullptr},
    {MilesphFromKilometerph, MeterspsFromKilometerph, nullptr, MilesphFromKilometerph, nullptr},
    {nullptr, MeterspsFromMilesph, KilometersphFromMilesph, nullptr, nullptr},
    {},
};

}  // namespace

std::string_view UnitsToName(ForecastUnits units) {
    return kNames[static_cast<std::size_t>(units)];
}

// The match is exact: "si" gives SI, while "SI" gives nothing.
std::optional<ForecastUnits> NameToUnits(std::string_view name) {
    const auto found = std::ranges::find(kNames, name);
    if (found == kNames.end()) return std::nullopt;
    return static_cast<ForecastUnits>(found - kNames.begin());
}

// Only US differs in temperature and distance, but wind depends on the pair. From US to UK, 50 °F
// becomes 10 °C and miles become kilometres, while the wind stays, as both use miles per hour.
Conversion::Conversion(ForecastUnits from, ForecastUnits to)
    : windSpeed(kWind[static_cast<int>(from)][static_cast<int>(to)]) {
    if (from == to) return;
    if (from == ForecastUnits::US) {
        temperature = CelsiusFromFarenheit;
        visibility = KilometersFromMiles;
    } else if (to == ForecastUnits::US) {
        temperature = FarenheitFromCelsius;
        visibility = MilesFromKilometers;
    }
}

}  // namespace Tovu::Sky::SkyCalculator::ForecastUtils
