/*
 * Answers for spacecraft, both missions and satellites. The constructors turn the record into
 * tags, names to search by and a comment, on top of what the solar base class has set. For a
 * mission a text of the table comes first, and only then the orbit at the moment; for a satellite
 * the computed values come before the texts. An object of the wrong class makes the reference
 * casts throw std::bad_cast.
 */
#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "astronomy/mechanics/bodies/StationaryBodyMath.h"
#include "astronomy/satellites/elements/SatelliteBodyMath.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Log.h"
#include "mathlib/MathEx.h"
#include "sky/info/InfoSolarObject.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/model/fixed/Star.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Sky {

using LocalizationExtensions::AddStringToArray;
using LocalizationExtensions::Localize;

namespace {

// The Id is a tag in every case, so the list is never empty and MainTag has something to return.
// An L10nTag goes in front: Id 42 with the tag "abc" gives {"abc", "42"}, without it {"42"}.
InfoSkyObject::Texts TagsOf(const Data::SkyObject& record) {
    InfoSkyObject::Texts tags{std::to_string(record.Id)};
    if (!record.L10nTag.empty()) tags.insert(tags.begin(), record.L10nTag);
    return tags;
}

// Takes degrees; a satellite's place comes in radians and has to be converted before the call.
std::string FormatLatitude(double degrees) {
    return FormatUtils::FormatLonLat(degrees, "N", "S", 3);
}
std::string FormatLongitude(double degrees) {
    return FormatUtils::FormatLonLat(degrees, "E", "W", 3);
}

// Empty, with a line in the log, for elements that do not tell.
std::string LaunchDate(const std::optional<Data::Tle>& tle) {
    try {
        // Missing elements go in as an empty line. Only std::invalid_argument is caught; anything
        // else would leave the constructor that called this.
        return Satellite::ParseLaunchDate(tle ? tle->Line1 : "");
    } catch (const std::invalid_argument& error) {
        Engine::Log::Error(std::string("ParseLaunchDate: Exception: ") + error.what() +
                           " TLE line: " + (tle ? tle->Line1 : "NULL"));
        return {};
    }
}

}  // namespace

InfoMission::InfoMission(SkyObjectType type, const Data::SkyObject& record, const char* typeIdentifier)
    : InfoSolarObject(type, record, TagsOf(record), typeIdentifier, 0) {
    FiguresKind = "mission";
    // Other types stop here; InfoSatellite sets its own comment, names and types after this
    // constructor.
    if (type != SkyObjectType::Mission) return;
    comment_ = Localize("MISSION_TYPE_TAG_VALUE_", Tags, "info");
    AddStringToArray(comment_, AlternativeNames);
    SpecialNames = {"COSPAR ID" + std::to_string(record.Id)};
    AddTypes({"OBJECT_MISSION_PLURAL", "OBJECT_MISSION"});
}

std::string InfoMission::GetValueForKey(const std::string& key, const Moment& moment) const {
    if (std::string fixed = FixedValue(key); !fixed.empty()) return fixed;
    const double jd = moment.jd;
    const auto& body = dynamic_cast<const SolarObject&>(moment.object);
    const SolarOrbit* orbit = body.OrbitByJd(jd);
    // Without an orbit at this time nothing below can be computed, and the value is left empty.
    if (!orbit) return {};
    if (key == "LAT" || key == "LON") {
        // Only a stationary orbit carries a fixed place; the cast below relies on this check.
        if (orbit->orbitType != SolarOrbit::OrbitType::Stationary) return {};
        const auto& place = dynamic_cast<const Astronomy::StationaryBodyMath&>(*orbit->bodyMath);
        return key == "LAT" ? FormatLatitude(place.Latitude()) : FormatLongitude(place.Longitude());
    }
    if (key == "PERIOD") return FormatUtils::FormatPeriod(body.Period(jd));
    if (key == "ELEV") {
        // Both lengths are in Earth radii: a distance of 1.5 from a parent of radius 1 leaves 0.5,
        // which is then turned into kilometres.
        const double height = body.LocalPosition(jd).Magnitude() - orbit->parent->Radius();
        return FormatUtils::FormatKM(height * Astronomy::AstroConstants::EarthRadiusKM);
    }
    return {};
}

InfoSatellite::InfoSatellite(const Data::Satellite& record)
    : InfoMission(record.Type, record, "Satellites"),
      noradId_(CatalogNumber(record.NoradId)),
      cosparId_(record.CosparId),
      launchDate_(LaunchDate(record.Tle)) {
    // The long title has to be kept before the next line replaces it with the short one or,
    // lacking that, with the name.
    FullName = Title;
    Title = ShortTitle.empty() ? Name : ShortTitle;
    GalleryTag = "sat" + MainTag();
    const std::string norad = std::to_string(noradId_);
    comment_ = Localization::Localize("NORAD_ID_TAG_NAME", "infotags") + " " + norad;
    const Texts names{comment_, Title, FullName, cosparId_, norad};
    for (const std::string& name : names) AddStringToArray(name, AlternativeNames);
    SpecialNames = {"COSPAR ID" + cosparId_, "NORAD ID" + norad};
    AddTypes({"OBJECT_SATELLITE_PLURAL", "OBJECT_SATELLITE", "OBJECT_SATELLITE_ALT_PLURAL", "OBJECT_SATELLITE_ALT"});
    FiguresKind = "satellite";
}

std::string InfoSatellite::GetValueForKey(const std::string& key, const Moment& moment) const {
    if (key == "NORAD_ID") return std::to_string(noradId_);
    if (key == "COSPAR_ID") return cosparId_.empty() ? "-" : cosparId_;
    const double jd = moment.jd;
    static constexpr std::string_view kOfItsPlace[] = {
        "RA", "DEC", "AZM", "ALT", "LAT", "LON", "ELEV", "ELEV_IMP", "VISUAL_MAGNITUDE"};
    const auto* satellite = dynamic_cast<const Satellite*>(&moment.object);
    // When the satellite is not known at this time, values that depend on its place show a dash;
    // the period and the identifiers are still given.
    if (satellite && !satellite->IsKnownAt(jd) && std::ranges::find(kOfItsPlace, key) != std::end(kOfItsPlace)) {
        return "-";
    }
    if (key == "VISUAL_MAGNITUDE") {
        const float magnitude = moment.object.GetMagnitude(moment.sun, jd, moment.navigator);
        return std::isinf(magnitude) ? "-" : FormatUtils::FormatMagnitude(magnitude);  // it stands before the Sun
    }
    if (key == "PERIOD") return FormatUtils::FormatPeriod(dynamic_cast<const Satellite&>(moment.object).Period(jd));
    if (key == "LAT" || key == "LON" || key == "ELEV" || key == "ELEV_IMP") {
        const auto& orbit = dynamic_cast<const Satellite&>(moment.object).Orbits().front();
        const auto place = dynamic_cast<const Astronomy::SatelliteBodyMath&>(*orbit.bodyMath).GetCoordGeo(jd);
        if (key == "LAT") return FormatLatitude(place.latitude * MathLib::MathEx::Rad2Deg);
        if (key == "LON") return FormatLongitude(place.longitude * MathLib::MathEx::Rad2Deg);
        return key == "ELEV" ? FormatUtils::FormatKM(place.altitude) : FormatUtils::FormatMI(place.altitude);
    }
    // InfoSkyObject is called by name to pass over InfoMission, where the orbit is asked for a
    // stationary place, and InfoSolarObject. Texts of the table follow only when it has no answer.
    if (std::string value = InfoSkyObject::GetValueForKey(key, moment); !value.empty()) return value;
    if (std::string fixed = FixedValue(key); !fixed.empty()) return fixed;
    return key == "MISSION_LAUNCH_DATE" ? launchDate_ : "";
}

}  // namespace Tovu::Sky
