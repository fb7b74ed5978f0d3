/*
 * Writes measured values as text: angles, times, distances, speeds, periods, coordinates and
 * compass directions. Most quantities run through WithUnit, which formats the number by a pattern
 * and has the region's culture join it with a localized unit. Angles and right ascensions run
 * through Sexagesimal, which rounds once and then splits, so that neither minutes nor seconds
 * reach 60. The functions keep no state.
 */
#include "sky/model/texts/FormatUtils.h"

#include <fmt/format.h>

#include <array>
#include <cmath>
#include <cstdint>

#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/NumberText.h"
#include "engine/math/Rounding.h"

namespace Tovu::Sky::FormatUtils {
namespace {

using Engine::FormatNumber;
using Localization::Number;

constexpr double kMilesPerKilometre = 0.621371;
constexpr double kFeetPerMetre = 3.281;

std::string Unit(const char* name) {
    return Localization::Common(std::string("COMMON_") + name);
}

std::string WithUnit(double value, const char* pattern, const char* unit) {
    return Localization::RegionCultureInfo().Format(FormatNumber(value, pattern), Unit(unit));
}

// Large lengths without fractions.
std::string Length(double value, const char* unit) {
    // The limit looks at the size without its sign: 12.5 keeps its fraction, 250.4 becomes 250,
    // and negative lengths do the same.
    return WithUnit(value, std::abs(value) < 100 ? "0.##" : "0", unit);
}

// The sign is written apart because Sexagesimal drops it: -0.5 degrees have 0 whole degrees, and a
// 0 can't carry the minus.
const char* Sign(double value, bool withPlus = false) {
    return value < 0 ? "-" : withPlus ? "+" : "";
}

// Degrees or hours with their minutes and seconds. The smallest part is rounded before the others are taken out: 59.97
// seconds are a minute, not 60.0 seconds.
struct Sexagesimal {
    std::int64_t whole;
    std::int64_t minutes;
    double seconds;

    Sexagesimal(double value, int partsOfSecond) {
        // Needs 64 bits: in millionths of a second, 360 degrees are 1.296e12 parts.
        const auto parts = Engine::Truncate<std::int64_t>(std::round(std::abs(value) * 3600 * partsOfSecond));
        const std::int64_t all = parts / partsOfSecond;
        whole = all / 3600;
        minutes = all / 60 % 60;
        // With 10 parts in a second, 59.97 seconds come to 599.7 and round to 600 parts: 60
        // seconds in all, so 1 minute, and 600 % 600 leaves 0 seconds.
        seconds = static_cast<double>(parts % (60 * partsOfSecond)) / partsOfSecond;
    }
};

}  // namespace

std::string TimeToString(double h, double m) {
    return FormatNumber(h) + Unit("TIME_HOUR_SHORT") + " " + FormatNumber(m, "00") + Unit("TIME_MINUTE_SHORT");
}

std::string HourToString(double hours) {
    // Hundredths match the two decimals of the pattern below. With fewer decimals there, Number
    // would round again and could write 60 seconds.
    const Sexagesimal time(hours, 100);
    return fmt::format("{}{}{} {:02}{} {}{}", Sign(hours), time.whole, Unit("TIME_HOUR_SHORT"), time.minutes,
                       Unit("TIME_MINUTE_SHORT"), Number(time.seconds, "00.00"), Unit("TIME_SECOND_SHORT"));
}

std::string DegreeToString(double degrees, bool withPlus) {
    // Tenths, to match the one decimal of "00.0".
    const Sexagesimal angle(degrees, 10);
    return fmt::format("{}{}° {:02}' {}\"", Sign(degrees, withPlus), angle.whole, angle.minutes,
                       Number(angle.seconds, "00.0"));
}

std::string DegreeToStringShort(double degrees, bool withPlus, bool threeDigit) {
    // Rounded so finely that only the residue of binary fractions goes.
    const Sexagesimal angle(degrees, 1000000);
    const char* sign = Sign(degrees, withPlus);
    // Cut and not rounded: 59.7 seconds give 59, where rounding would give 60 without a carry into
    // the minutes.
    const auto seconds = static_cast<int>(angle.seconds);
    if (angle.whole >= 10 && threeDigit) return fmt::format("{}{}°", sign, angle.whole);
    // With three digits the larger unit stays even as a zero: half a degree is "0°30'" here, but
    // "30'00\"" without threeDigit. In the same way 45 seconds become "0'45\"" further down.
    if (angle.whole > 0 || (threeDigit && angle.minutes >= 10)) {
        return fmt::format("{}{}°{:02}'", sign, angle.whole, angle.minutes);
    }
    if (angle.minutes >= 10) return fmt::format("{}{:02}'{:02}\"", sign, angle.minutes, seconds);
    if (angle.minutes > 0 || (threeDigit && seconds >= 10)) {
        return fmt::format("{}{}'{:02}\"", sign, angle.minutes, seconds);
    }
    // Reached below one minute, or below 10 seconds with threeDigit.
    return fmt::format("{}{}\"", sign, Number(angle.seconds, "0.00"));
}

std::string FormatDimension(std::optional<double> majorSize, std::optional<double> minorSize) {
    // Arcminutes become degrees, and a missing side counts as 0, which makes a missing minor side
    // drop out below.
    const float a = static_cast<float>(majorSize.value_or(0) / 60), b = static_cast<float>(minorSize.value_or(0) / 60);
    const std::string text = DegreeToStringShort(a, false, false);
    return a == b || b == 0 ? text : text + " x " + DegreeToStringShort(b, false, false);
}

std::string FormatDistancePC(double parsecs) {
    // Each unit serves up to a thousand of its own: 1500 parsecs are written as 1.5 of the next
    // one.
    if (parsecs < 1e3) return WithUnit(parsecs, "0.##", "DISTANCE_PARSEC_SHORT");
    if (parsecs < 1e6) return WithUnit(parsecs / 1e3, "0.##", "DISTANCE_KPARSEC_SHORT");
    return WithUnit(parsecs / 1e6, "0.##", "DISTANCE_MPARSEC_SHORT");
}

// Nobody knows them better than to three digits.
std::string FormatDistanceLY(double lightYears) {
    // The step is the place value of the third digit. For 2537000 the logarithm's floor is 6, the
    // step 10000, and 253.7 steps round to 254: 2540000. The lower bound of 1 keeps zero away from
    // the logarithm and the step at 0.01 or more.
    const double step = std::pow(10, std::floor(std::log10(std::max(lightYears, 1.0))) - 2);
    return WithUnit(std::round(lightYears / step) * step, lightYears < 100 ? "0.#" : "0", "DISTANCE_LIGHTYEAR_SHORT");
}

std::string FormatDistanceAU(double astronomicalUnits) {
    return WithUnit(astronomicalUnits, "0.##", "DISTANCE_ASTRONOMICALUNIT_SHORT");
}

std::string FormatKM(double kilometres) {
    return Length(kilometres, "DISTANCE_KMETER_SHORT");
}

std::string FormatMI(double kilometres) {
    return Length(kilometres * kMilesPerKilometre, "DISTANCE_MILES_SHORT");
}

std::string FormatM(double metres) {
    return Length(metres, "DISTANCE_METER_SHORT");
}

std::string FormatFT(double metres) {
    return Length(metres * kFeetPerMetre, "DISTANCE_FOOT_SHORT");
}

std::string FormatSpeed(double speed, bool imperial) {
    const char* pattern = std::fmod(speed, 1) == 0 ? "0.#" : "0.00";
    return imperial ? WithUnit(speed * kMilesPerKilometre, pattern, "SPEED_MILES_SECOND_SHORT")
                    : WithUnit(speed, pattern, "SPEED_KMETER_SECOND_SHORT");
}

std::string FormatPeriod(double days) {
    // The first unit that fits wins: 4332.59 days are 11.86 years, 2.5 days are 60 hours, and 0.02
    // days, less than an hour, are 28.8 minutes.
    if (days > 365) return FormatYears(days / 365.25);
    if (days > 3) return WithUnit(days, "0.#", "TIME_DAYS");
    if (days * 24 > 1) return WithUnit(days * 24, "0.##", "TIME_HOUR_SHORT");
    return WithUnit(days * 24 * 60, "0.###", "TIME_MINUTE_SHORT");
}

std::string FormatYears(double years) {
    return WithUnit(years, "0.##", "TIME_JULIANYEAR");
}

std::string FormatDays(double days) {
    return WithUnit(days, "0.00", "TIME_DAYS");
}

std::string FormatValue(double value) {
    return Number(value, "0.##");
}

std::string FormatMagnitude(double magnitude) {
    return Number(magnitude, "0.0");
}

std::string FormatLonLat(double degrees, const std::string& positive, const std::string& negative, int precision) {
    const bool isBeyond = std::abs(degrees) > 180;  // then it counts from the other side
    const double value = isBeyond ? 360 - std::abs(degrees) : std::abs(degrees);
    // Being beyond 180 swaps the letter: 270 becomes 90 with the negative one, -270 becomes 90
    // with the positive one. This holds for up to 360 degrees either way.
    const std::string& letter = (degrees < 0) != isBeyond ? negative : positive;
    if (precision == 1) return fmt::format("{:.0f}°{}", std::round(value), letter);
    if (precision == 2) {
        // Rounded as a whole number of minutes before the split: 12.9999 degrees are 779.994
        // minutes, so 780, and read 13° 00' instead of 12° 60'.
        const auto minutes = Engine::Truncate<std::int64_t>(std::round(value * 60));
        return fmt::format("{}° {:02}'{}", minutes / 60, minutes % 60, letter);
    }
    // Any precision but 1 and 2 ends here. One part in a second makes the seconds whole, so the
    // format has nothing left to round.
    const Sexagesimal angle(value, 1);
    return fmt::format("{}° {:02}' {:02.0f}\"{}", angle.whole, angle.minutes, angle.seconds, letter);
}

std::string FormatAzimuth(double azimuth) {
    // Rounding comes before the remainder, so 359.7 gives 360 and then 0. The remainder keeps the
    // sign in C++: -10 stays -10 and needs the 360 added below.
    const long degrees = std::lround(azimuth) % 360;
    return std::to_string(degrees < 0 ? degrees + 360 : degrees) + "°";
}

std::string FormatDirection(double azimuth) {
    return Localize16WindCompassRose(ConvertTo16WindCompassRose(azimuth));
}

std::string ConvertTo16WindCompassRose(double azimuth) {
    constexpr std::array winds{"N", "NNE", "NE", "ENE", "E", "ESE", "SE", "SSE",
                               "S", "SSW", "SW", "WSW", "W", "WNW", "NW", "NNW"};
    // Half a sector is added so that each wind lies in the middle of its 22.5 degrees: 350 gives
    // 361.25 / 22.5, floor 16, which wraps to 0, "N".
    const auto key = Engine::Truncate<std::int64_t>(std::floor((azimuth + 11.25) / 22.5));
    // Negative keys wrap correctly too, since 16 divides the range of size_t: an azimuth of -30
    // gives key -1, and that becomes 15, "NNW". This depends on the number of winds being a power
    // of two.
    return winds[static_cast<std::size_t>(key) % winds.size()];
}

std::string Localize16WindCompassRose(const std::string& wind) {
    return Localization::Localize("COMPASS_" + wind);
}

}  // namespace Tovu::Sky::FormatUtils
