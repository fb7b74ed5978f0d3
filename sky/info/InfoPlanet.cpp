/*
 * Answers for the Sun, the planets, Pluto and the moons, told apart mostly by the Id of the
 * record. The constructor uses it to choose types, atlas and kind of figures. A few values that
 * change with time are computed first; the rest goes to InfoSolarObject, which looks for a text
 * before it computes.
 */
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/texts/Localization.h"
#include "mathlib/MathEx.h"
#include "sky/info/InfoSolarObject.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/model/bodies/PlanetSolarObject.h"
#include "sky/model/search/EclipticCalculator.h"
#include "sky/model/texts/FormatUtils.h"
#include "sky/model/texts/MoonPhaseName.h"

namespace Tovu::Sky {
namespace {

constexpr int kSun = 0, kVenus = 2, kMars = 4, kSaturn = 6, kNeptune = 8, kMoon = 31, kPluto = 91;
constexpr const char* kNinth = "Ninth";  // the planet that nobody has seen

}  // namespace

InfoPlanet::InfoPlanet(const Data::Planet& record)
    : InfoSolarObject(record.Type, record, RecordTags(record), "Planets", record.Albedo), id_(record.Id) {
    // Pluto is left out even when its record names a parent other than the Sun.
    IsMoon = record.ParentId.value_or(kSun) != kSun && id_ != kPluto;
    AtlasAvailability = id_ == kVenus || id_ == kMars || id_ == kMoon;
    if (id_ != kPluto) comment_ = LocalizationExtensions::Localize("syn_", Tags, "name");
    LocalizationExtensions::AddStringToArray(comment_, AlternativeNames);

    if (id_ == kSun) AddTypes({"OBJECT_STAR_PLURAL", "OBJECT_STAR"});
    if (id_ > kSun && id_ <= kNeptune) AddTypes({"OBJECT_PLANET_PLURAL", "OBJECT_PLANET"});
    if (id_ == kPluto) AddTypes({"OBJECT_DWARF_PLURAL", "OBJECT_DWARF"});
    if (IsMoon) AddTypes({"OBJECT_MOON_PLURAL", "OBJECT_MOON"});
    // The order matters: the Moon also counts as IsMoon when its record names a parent, and has to
    // be caught before "planet_moons".
    FiguresKind = id_ == kSun           ? "sun"
                  : id_ == kMoon        ? "moon"
                  : MainTag() == kNinth ? "ninth"
                  : IsMoon              ? "planet_moons"
                                        : "planet";
}

std::string InfoPlanet::GetValueForKey(const std::string& key, const Moment& moment) const {
    const auto& [date, object, sun, navigator, jd] = moment;
    if (MainTag() == kNinth) {
        // For this one the texts win even over the keys below, which are computed first for the
        // others.
        if (std::string fixed = FixedValue(key); !fixed.empty()) return fixed;
    }
    // These change, whatever the table says.
    if (key == "ILLUMINATION") {
        const auto& body = dynamic_cast<const PlanetSolarObject&>(object);
        return Localization::Percent(100 * body.Illumination(sun, jd, navigator), "0");
    }
    if (key == "APPARENT_DIAMETER_WITH_RINGS" && id_ == kSaturn) {
        const auto& body = dynamic_cast<const PlanetSolarObject&>(object);
        return FormatUtils::DegreeToString(body.AngularSizeWithRing(jd, navigator) * MathLib::MathEx::Rad2Deg, false);
    }
    if (id_ == kMoon && (key == "PHASE_NAME" || key == "MOON_AGE")) {
        const auto& moon = dynamic_cast<const PlanetSolarObject&>(object);
        const SolarObject& earth = *moon.Parent(jd);
        // The age is the number of days since the last new moon: new at 1000.0 and asked at 1007.5
        // gives 7.5.
        if (key == "MOON_AGE") return FormatUtils::FormatDays(jd - EclipticCalculator::NewMoonBefore(earth, moon, jd));
        // Takes the whole day in the zone of the date, not the moment, so the name stays the same
        // from midnight to midnight.
        return MoonPhaseName(EclipticCalculator::Phase(earth, moon, TimeUtils::StartOfDay(jd, date.timeZone),
                                                       TimeUtils::StartOfNextDay(jd, date.timeZone)));
    }
    std::string value = InfoSolarObject::GetValueForKey(key, moment);
    // No code here computes SATELLITES, so an empty value means that the table has no text for it.
    return value.empty() && key == "SATELLITES" ? "-" : value;
}

}  // namespace Tovu::Sky
