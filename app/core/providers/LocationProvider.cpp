/*
 * Keeps the current place and its time zone, restores them at the start and stores each change. A
 * place that a person sets and a restored one both go through Accept, which tells the listeners.
 * Position fixes are followed only while the place is of the GPS type, and small movements are
 * stored without telling anybody.
 */
#include "app/core/providers/LocationProvider.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

#include "common/foundation/texts/Localization.h"
#include "common/services/place/LocationManager.h"
#include "engine/files/Preferences.h"
#include "sky/catalog/places/LocationsDB.h"
#include "sky/catalog/places/TimeZoneMap.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;
using LocationService::Location;
using LocationService::LocationManager;

constexpr const char* kType = "Location.Type";
constexpr const char* kCityId = "Location.CityId";
constexpr const char* kLatitude = "Location.Latitude";
constexpr const char* kLongitude = "Location.Longitude";
constexpr const char* kAltitude = "Location.Altitude";

// Beyond any place: what a missing coordinate reads as, and from where on one counts as missing.
constexpr float kNowhere = 1000;
// Wider than the real 90° and 180°, but well below kNowhere, so a missing value always fails.
constexpr float kLastLatitude = 100;
constexpr float kLastLongitude = 400;

constexpr double kStill = 100;  // metres

// Without a number for the height there would be no sky.
float NumberOrZero(float value) {
    return std::isfinite(value) ? value : 0;
}

// As a float, 31.55 is 31.549999 and 151° 13' is 151° 12' 59": a minute of arc less as people write it.
double WithoutNoise(float degrees) {
    // 31.549999 is 113579.997 seconds, which rounds to 113580 and gives 31.55. That is accepted
    // only if it makes the same float again.
    const double wholeSeconds = std::round(degrees * 3600.0) / 3600;
    if (static_cast<float>(wholeSeconds) == degrees) return wholeSeconds;
    // Finer values, such as 31.5501, take the shortest decimal text that still means this float,
    // read back as a double.
    const std::string shortest = fmt::format("{}", degrees);
    double value = degrees;
    std::from_chars(shortest.data(), shortest.data() + shortest.size(), value);
    return value;
}

Location StoredLocation() {
    const auto& preferences = Global<Engine::Preferences>();
    const auto type = static_cast<Location::Type>(preferences.GetInt(kType));
    if (type == Location::Type::User) {
        const int id = preferences.GetInt(kCityId, -1);
        // A city comes from the list, in the active language. If it isn't found, the stored
        // coordinates serve instead.
        if (const auto city = Global<Sky::LocationsDB>().GetLocation(id, Localization::ActiveLanguage())) return *city;
    }
    const float latitude = preferences.GetFloat(kLatitude, kNowhere);
    const float longitude = preferences.GetFloat(kLongitude, kNowhere);
    // Written as a negation so that NaN, which fails every comparison, also leads to the default
    // place.
    if (!(std::abs(latitude) <= kLastLatitude && std::abs(longitude) <= kLastLongitude)) return {};
    return {WithoutNoise(latitude), WithoutNoise(longitude), NumberOrZero(preferences.GetFloat(kAltitude)), type};
}

void Store(const Location& location) {
    auto& preferences = Global<Engine::Preferences>();
    preferences.SetFloat(kLatitude, static_cast<float>(location.Latitude));
    preferences.SetFloat(kLongitude, static_cast<float>(location.Longitude));
    preferences.SetFloat(kAltitude, NumberOrZero(static_cast<float>(location.Altitude)));
    preferences.SetInt(kType, static_cast<int>(location.type));
    preferences.SetInt(kCityId, location.id);
}

}  // namespace

void LocationProvider::SetCurrentLocation(const Location& location) {
    if (location == location_) return;
    Store(location);
    Global<Engine::Preferences>().SaveForPerson();
    Accept(location);
}

void LocationProvider::Accept(const Location& location) {
    // The place and its time zone are both set before the event, so listeners can already ask for
    // either.
    told_ = location_ = location;
    timeZone_ = Sky::TimeZoneOf(location_);
    CurrentLocationChanged(location_);
}

void LocationProvider::OnCreate() {
    Accept(StoredLocation());
    // A chosen city stays stored, also when the list of cities can't be read this time.
    if (location_.type != Location::Type::User) Store(location_);
    Global<Engine::Preferences>().Save();
    if (auto* manager = LocationManager::Instance()) manager->RequestLocation(false);
}

void LocationProvider::OnEnable() {
    auto* manager = LocationManager::Instance();
    if (!manager) return;
    fixes_ = manager->OnLocationUpdated.Subscribe([this](const Location& fix) { Follow(fix); });
    // A fix that came before the subscription would otherwise be missed until the next one.
    if (manager->CurrentLocation()) Follow(*manager->CurrentLocation());
}

void LocationProvider::Follow(const Location& fix) {
    if (location_.type != Location::Type::GPS || fix == location_) return;
    Store(fix);
    Global<Engine::Preferences>().Save();
    // Compared with the place last told, not the last fix, so that slow movement adds up: of two
    // steps of 60 m in one direction, the first is silent and the second, at 120 m, is told.
    if (fix.Equals(told_, kStill) && std::abs(fix.Altitude - told_.Altitude) < kStill) {
        // Leaves told_ and the time zone as they were.
        location_ = fix;
    } else {
        Accept(fix);
    }
}

}  // namespace Tovu::Quenvar
