/*
 * Answers for bodies of the solar system, as the base for planets, asteroids, dwarfs, comets and
 * spacecraft. A value is sought first among the texts of the table, then computed from the body at
 * the moment asked about, then asked of InfoSkyObject. Lengths come in Earth radii, angles in
 * radians and periods in days, and are converted just before they are written. A dash stands for a
 * value that is unknown or does not apply, an empty string for a key without an answer.
 */
#include "sky/info/InfoSolarObject.h"

#include <cmath>

#include "mathlib/MathEx.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/texts/AstroDateFormatter.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Sky {

using Astronomy::AstroDate;
using MathLib::MathEx::Rad2Deg;

namespace {

// From Earth radii. What is nearer than a hundredth of the Sun's distance is told in kilometres or miles.
std::string FormatDistance(double distance, bool imperial) {
    constexpr double near = 0.01;
    const double au = distance / Astronomy::AstroConstants::AU;
    // At 0.01 or more the value is in astronomical units, and imperial makes no difference. The
    // Moon, about 60 Earth radii away, is at about 0.0026 and gets kilometres or miles.
    if (au >= near) return FormatUtils::FormatDistanceAU(au);
    const double km = distance * Astronomy::AstroConstants::EarthRadiusKM;
    return imperial ? FormatUtils::FormatMI(km) : FormatUtils::FormatKM(km);
}

std::string FormatTime(double jd, const AstronomyTimeZoneInfo& zone) {
    // Zero is taken as no time at all and shown as a dash.
    return jd == 0 ? "-" : AstroDateFormatter::FormatTime(AstroDate(jd, zone), AstroDateFormatter::Style::Short);
}

}  // namespace

InfoSolarObject::InfoSolarObject(SkyObjectType type, const Data::SkyObject& record, Texts tags,
                                 const char* typeIdentifier, double albedo)
    : InfoSkyObject(type, record, std::move(tags)), albedo_(albedo) {
    if (Title.empty()) Title = Name;
    InfographicsKind = MainTag();
    if (typeIdentifier) FactsIdentifiers.push_back(typeIdentifier);
}

std::string InfoSolarObject::FixedValue(const std::string& key) const {
    // The prefix is built from the key: RADIUS with the tag "abc" looks up RADIUS_TAG_VALUE_abc.
    // Callers take an empty result as the sign to go on and compute.
    return LocalizationExtensions::Localize(key + "_TAG_VALUE_", Tags, "info");
}

std::string InfoSolarObject::GetValueForKey(const std::string& key, const Moment& moment) const {
    if (std::string fixed = FixedValue(key); !fixed.empty()) return fixed;
    if (key == "ALBEDO") return albedo_ == 0 ? "-" : FormatUtils::FormatValue(albedo_);

    const auto& [date, object, sun, navigator, jd] = moment;
    // Throws std::bad_cast when the object is not a SolarObject, even for keys that InfoSkyObject
    // could answer.
    const auto& body = dynamic_cast<const SolarObject&>(object);
    const bool imperial = key.ends_with("_IMP");
    if (key == "RISE") {
        return FormatTime(SkyObjectCalculator::GetTodayRiseTime(body, jd, navigator, date.timeZone), date.timeZone);
    }
    if (key == "SET") {
        return FormatTime(SkyObjectCalculator::GetTodaySetTime(body, jd, navigator, date.timeZone), date.timeZone);
    }
    if (key == "DISTANCE_FROM_SUN" || key == "DISTANCE_FROM_SUN_IMP") {
        if (body.IsSun()) return "-";
        const auto fromSun = body.GetPosition(jd, navigator.Center(jd)) - sun.GetPosition(jd, navigator);
        return FormatDistance(fromSun.Magnitude(), imperial);
    }
    if (key == "DISTANCE_FROM_EARTH" || key == "DISTANCE_FROM_EARTH_IMP") {
        // Measured from the navigator's own position.
        return FormatDistance((body.GetPosition(jd, navigator) - navigator.Position(jd)).Magnitude(), imperial);
    }
    if (key == "PHASE_ANGLE") {
        // The sign is dropped; only the size of the angle is shown.
        return FormatUtils::DegreeToString(std::abs(body.PhaseAngle(sun, jd, navigator)) * Rad2Deg, true);
    }
    if (key == "ELONGATION") return FormatUtils::DegreeToString(body.Elongation(jd, navigator) * Rad2Deg, true);
    if (key == "VISUAL_MAGNITUDE") {
        const float magnitude = body.GetMagnitude(sun, jd, navigator);
        return std::isinf(magnitude) ? "-" : FormatUtils::FormatMagnitude(magnitude);
    }
    if (key == "APPARENT_DIAMETER") {
        constexpr double smallest = 1e-7;
        const double size = body.AngularSize(jd, navigator);
        // The limit is in radians: 1e-7 is about 0.02 arc seconds, and anything smaller is shown
        // as a dash.
        return size < smallest ? "-" : FormatUtils::DegreeToString(size * Rad2Deg, false);
    }
    if (key == "RADIUS") {
        return body.Radius() == 0 ? "-"
                                  : FormatUtils::FormatKM(body.Radius() * Astronomy::AstroConstants::EarthRadiusKM);
    }
    if (key == "PERIOD") {
        constexpr double never = 1e20, year = 365.25;
        const double period = body.Period(jd);
        // Days become years, 730.5 giving 2. Above 1e20 the body is taken as one that does not
        // come round again.
        return period > never ? "-" : FormatUtils::FormatYears(period / year);
    }
    return InfoSkyObject::GetValueForKey(key, moment);
}

// A missing albedo becomes 0, which InfoSolarObject shows as a dash unless the table has a text.
InfoAsteroid::InfoAsteroid(const Data::Asteroid& record)
    : InfoSolarObject(record.Type, record, RecordTags(record), "Asteroids", record.Albedo.value_or(0)) {
    AddTypes({"OBJECT_ASTEROID_PLURAL", "OBJECT_ASTEROID"});
    FiguresKind = "sso";
}

InfoDwarf::InfoDwarf(const Data::Dwarf& record)
    : InfoSolarObject(record.Type, record, RecordTags(record), "Dwarfs", record.Albedo.value_or(0)) {
    AddTypes({"OBJECT_DWARF_PLURAL", "OBJECT_DWARF"});
    FiguresKind = "sso";
}

// A radius that is missing and one of 0 count the same.
InfoComet::InfoComet(const Data::Comet& record)
    : InfoSolarObject(record.Type, record, RecordTags(record), "Comets", record.Albedo.value_or(0)),
      hasRadius_(record.Radius.value_or(0) != 0) {
    AddTypes({"OBJECT_COMET_PLURAL", "OBJECT_COMET"});
    FiguresKind = "sso";
}

std::string InfoComet::GetValueForKey(const std::string& key, const Moment& moment) const {
    // Comes before the base class, so the dash wins over both a text of the table and the radius
    // of the body.
    if (key == "RADIUS" && !hasRadius_) return "-";
    return InfoSolarObject::GetValueForKey(key, moment);
}

}  // namespace Tovu::Sky
