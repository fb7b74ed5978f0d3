#pragma once

#include <optional>
#include <string>

// Values of the sky as texts, with units in the language of the interface.
namespace Tovu::Sky::FormatUtils {

inline constexpr double PC2LY = 3.26163344;  // light years in a parsec

// Hours and minutes, "5h 09m".
std::string TimeToString(double h, double m);
// A right ascension in hours, "5h 34m 31.94s".
std::string HourToString(double hours);
// "-12° 30' 00.0\"", with a plus if wanted.
std::string DegreeToString(double degrees, bool withPlus);
// The two largest units that say something: "12°30'", "30'00\"", "18.00\"". With three digits a degree more is left
// out: "12°" and "5°30'".
std::string DegreeToStringShort(double degrees, bool withPlus, bool threeDigit);

// The sides of a deep-sky object from arcminutes, "30'00\" x 15'00\""; one where both are the same or one is known.
std::string FormatDimension(std::optional<double> majorSize, std::optional<double> minorSize);

std::string FormatDistancePC(double parsecs);
std::string FormatDistanceLY(double lightYears);
std::string FormatDistanceAU(double astronomicalUnits);
std::string FormatKM(double kilometres);
std::string FormatMI(double kilometres);  // in miles
std::string FormatM(double metres);
std::string FormatFT(double metres);  // in feet
// From km/s.
std::string FormatSpeed(double speed, bool imperial);

// In years, days, hours or minutes.
std::string FormatPeriod(double days);
std::string FormatYears(double years);
std::string FormatDays(double days);

std::string FormatValue(double value);
std::string FormatMagnitude(double magnitude);

// A longitude or latitude with one of two letters. It ends with whole degrees (1), minutes (2) or seconds (3).
std::string FormatLonLat(double degrees, const std::string& positive, const std::string& negative, int precision);

// In whole degrees from north, "0°" to "359°".
std::string FormatAzimuth(double azimuth);
// The nearest of 16 winds to an azimuth in degrees, in the language of the interface.
std::string FormatDirection(double azimuth);
// "SSW"
std::string ConvertTo16WindCompassRose(double azimuth);
std::string Localize16WindCompassRose(const std::string& wind);

}  // namespace Tovu::Sky::FormatUtils
