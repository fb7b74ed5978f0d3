#pragma once

#include <cstddef>
#include <functional>
#include <string>

namespace Tovu::LocationService {

// A place of the observer, from wherever it came. Empty texts are not known.
struct Location {
    enum class Type {
        Default = 0,  // nobody has chosen a place yet
        User = 1,     // picked from the list or entered by hand
        GPS = 2,      // the device's position
    };

    Location() = default;
    Location(double latitude, double longitude, double altitude, Type type = Type::User);
    Location(double latitude, double longitude, double altitude, std::string timeZone, Type type);
    Location(Type type, const Location& other);
    // A place of the database.
    Location(int id, std::string name, std::string search, std::string timeZone, std::string country, double latitude,
             double longitude, double altitude, int population = 0, int airportType = 0);

    int id = -1;  // in the database of places; -1 for all others
    std::string Name;
    std::string Search;    // the words that the place is found by
    std::string TimeZone;  // identifier of the zone database
    std::string Country;   // ISO 3166 code
    int Population = 0;
    int AirportType = 0;
    double Latitude = 55;   // degrees, north positive
    double Longitude = 83;  // degrees, east positive
    double Altitude = 150;  // metres
    Type type = Type::Default;

    // Metres, as on a plane: good for "is it near?", not for long ways.
    static double Distance(const Location& a, const Location& b);
    double Distance(const Location& that) const { return Distance(*this, that); }

    struct Degrees {
        int deg;
        int min;
        int sec;
        int signIndex;  // 1 for south and west

        friend bool operator==(const Degrees&, const Degrees&) = default;
    };
    // Only `deg` carries a sign.
    static double DegToDec(int deg, int min, int sec);
    // Longitudes beyond 180 degrees count from the other side.
    static Degrees DecToDeg(double dec);

    // "55° 45'N 37° 37'E", or with seconds: "55° 45' 21''N 37° 37' 04''E".
    std::string ToString(bool isLong = false) const;
    std::string ToStringLatitude(bool isLong) const;
    std::string ToStringLongitude(bool isLong) const;

    // The same place: names, country and search words do not matter.
    friend bool operator==(const Location& a, const Location& b);
    // The same place, or one that is nearer than so many metres.
    bool Equals(const Location& other, double precisionDistance) const;
};

}  // namespace Tovu::LocationService

template <>
struct std::hash<Tovu::LocationService::Location> {
    std::size_t operator()(const Tovu::LocationService::Location& location) const noexcept;
};
