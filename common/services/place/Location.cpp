/*
 * Works on positions given in degrees: how far two lie apart, how a decimal angle splits into
 * degrees, minutes and seconds, and how a position reads as text. Writing goes through DecToDeg,
 * which yields whole numbers and a sign index, and the index picks the localized letter. Equality
 * compares coordinates exactly, while Equals adds a tolerance in metres on top of it. The hash
 * mixes fields that equality compares as well, so the two have to change together.
 */
#include "common/services/place/Location.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "common/foundation/texts/Localization.h"
#include "engine/math/Rounding.h"
#include "mathlib/MathEx.h"

namespace Tovu::LocationService {
namespace {

constexpr double kEquatorRadius = 6378137;
constexpr double kVerticalRadius = 6356752.3141;
constexpr double kMetersInEquatorGradus = kEquatorRadius * std::numbers::pi / 180;
constexpr double kMetersInMeridianGradus = kVerticalRadius * std::numbers::pi / 180;

// NaN equals NaN here, so a location with a coordinate that is not a number still equals its own
// copy.
bool IsSame(double a, double b) {
    return a == b || (std::isnan(a) && std::isnan(b));
}

// Seconds are written only in the long form; the short form drops them without rounding the
// minutes up.
std::string Write(double degrees, bool isLong, const char* positive, const char* negative) {
    const auto [deg, min, sec, signIndex] = Location::DecToDeg(degrees);
    const std::string seconds = isLong ? fmt::format(" {:02}''", sec) : "";
    return fmt::format("{}° {:02}'{}{}", deg, min, seconds, Localization::Common(signIndex == 1 ? negative : positive));
}

}  // namespace

Location::Location(double latitude, double longitude, double altitude, Type type)
    : Latitude(latitude), Longitude(longitude), Altitude(altitude), type(type) {}

Location::Location(double latitude, double longitude, double altitude, std::string timeZone, Type type)
    : TimeZone(std::move(timeZone)), Latitude(latitude), Longitude(longitude), Altitude(altitude), type(type) {}

// Copies everything from the other location first and then replaces the type; `this->` is needed
// because the parameter hides the member.
Location::Location(Type type, const Location& other) : Location(other) {
    this->type = type;
}

Location::Location(int id, std::string name, std::string search, std::string timeZone, std::string country,
                   double latitude, double longitude, double altitude, int population, int airportType)
    : id(id),
      Name(std::move(name)),
      Search(std::move(search)),
      TimeZone(std::move(timeZone)),
      Country(std::move(country)),
      Population(population),
      AirportType(airportType),
      Latitude(latitude),
      Longitude(longitude),
      Altitude(altitude),
      type(Type::User) {}

double Location::Distance(const Location& a, const Location& b) {
    // The shorter way round: from 179 to -179 the plain difference is -358, and the remainder
    // makes it 2.
    const double east = std::remainder(b.Longitude - a.Longitude, 360);
    const double latitudeA = MathLib::MathEx::Clamp(a.Latitude, -90, 90);
    const double latitudeB = MathLib::MathEx::Clamp(b.Latitude, -90, 90);
    // Meridians draw together towards the poles. Taking the latitude farther from the equator
    // gives the same result in both directions. At 60 degrees the cosine is 0.5, so one degree of
    // longitude counts about 55.7 km instead of 111.3 km.
    const double farther = std::max(std::abs(latitudeA), std::abs(latitudeB));
    return std::hypot((latitudeB - latitudeA) * kMetersInMeridianGradus,
                      east * std::cos(farther * MathLib::MathEx::Deg2Rad) * kMetersInEquatorGradus);
}

double Location::DegToDec(int deg, int min, int sec) {
    // The minutes and seconds add to the size of the angle, and the sign comes last: -33, 30, 0
    // gives -33.5, not -32.5.
    const double value = std::abs(static_cast<double>(deg)) + min / 60.0 + sec / 3600.0;
    return deg < 0 ? -value : value;
}

Location::Degrees Location::DecToDeg(double dec) {
    constexpr double almost = 1e-10;  // 59.9999999999 minutes are 60
    // 190 becomes 170 with sign index 1, and -190 becomes 170 with index 0. The input is expected
    // within 360 degrees either way.
    const bool fromOtherSide = std::abs(dec) > 180;
    const double value = fromOtherSide ? 360 - std::abs(dec) : std::abs(dec);
    const int deg = Engine::Truncate<int>(value + almost);
    const double minutes = (value - deg) * 60;
    const int min = Engine::Truncate<int>(minutes + almost);
    // Seconds are cut, not rounded: 55.7558 leaves 45.348 minutes, then 20.88 seconds, and gives
    // 55, 45, 20.
    const int sec = Engine::Truncate<int>((minutes - min) * 60 + almost);
    return {deg, min, sec, (dec < 0) != fromOtherSide};
}

std::string Location::ToString(bool isLong) const {
    return ToStringLatitude(isLong) + " " + ToStringLongitude(isLong);
}

std::string Location::ToStringLatitude(bool isLong) const {
    return Write(Latitude, isLong, "COMMON_NORTH_LETTER", "COMMON_SOUTH_LETTER");
}

std::string Location::ToStringLongitude(bool isLong) const {
    return Write(Longitude, isLong, "COMMON_EAST_LETTER", "COMMON_WEST_LETTER");
}

bool operator==(const Location& a, const Location& b) {
    return a.id == b.id && IsSame(a.Latitude, b.Latitude) && IsSame(a.Longitude, b.Longitude) &&
           IsSame(a.Altitude, b.Altitude) && a.type == b.type && a.TimeZone == b.TimeZone;
}

bool Location::Equals(const Location& other, double precisionDistance) const {
    // The exact comparison comes first because a distance of 0 is not below a precision of 0.
    // Within the precision, id, type and time zone no longer matter.
    return *this == other || Distance(other) < precisionDistance;
}

}  // namespace Tovu::LocationService

std::size_t std::hash<Tovu::LocationService::Location>::operator()(
    const Tovu::LocationService::Location& location) const noexcept {
    std::size_t hash = static_cast<std::size_t>(location.id);
    for (const double value : {location.Latitude, location.Longitude, location.Altitude}) {
        // Multiplying before each XOR makes the order count, so swapped latitude and longitude
        // normally hash differently. The time zone is left out: locations that differ only in it
        // share a hash and are told apart by equality.
        hash = hash * 397 ^ std::hash<double>()(value);
    }
    return hash * 397 ^ static_cast<std::size_t>(location.type);
}
