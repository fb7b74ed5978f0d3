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

constexpr int Sun = 0, Venus = 2, Mars = 4, Saturn = 6, Neptune = 8, Moon = 31, Pluto = 91;
constexpr const char* Ninth = "Ninth";  // the planet that nobody has seen

}  // namespace

InfoPlanet::InfoPlanet(const Data::Planet& record)
    : InfoSolarObject(record.Type, record, RecordTags(record), "Planets", record.Albedo), id_(record.Id) {
    IsMoon = record.ParentId.value_or(Sun) != Sun && id_ != Pluto;
    AtlasAvailability = id_ == Venus || id_ == Mars || id_ == Moon;
    if (id_ != Pluto) comment_ = LocalizationExtensions::Localize("syn_", Tags, "name");
    LocalizationExtensions::AddStringToArray(comment_, AlternativeNames);

    if (id_ == Sun) AddTypes({"OBJECT_STAR_PLURAL", "OBJECT_STAR"});
    if (id_ > Sun && id_ <= Neptune) AddTypes({"OBJECT_PLANET_PLURAL", "OBJECT_PLANET"});
    if (id_ == Pluto) AddTypes({"OBJECT_DWARF_PLURAL", "OBJECT_DWARF"});
    if (IsMoon) AddTypes({"OBJECT_MOON_PLURAL", "OBJECT_MOON"});
    FiguresKind = id_ == Sun           ? "sun"
                  : id_ == Moon        ? "moon"
                  : MainTag() == Ninth ? "ninth"
                  : IsMoon             ? "planet_moons"
                                       : "planet";
}

std::string InfoPlanet::GetValueForKey(const std::string& key, const Moment& moment) const {
    const auto& [date, object, sun, navigator, jd] = moment;
    if (MainTag() == Ninth) {
        if (std::string fixed = FixedValue(key); !fixed.empty()) return fixed;
    }
    // These change, whatever the table says.
    if (key == "ILLUMINATION") {
        const auto& body = dynamic_cast<const PlanetSolarObject&>(object);
        return Localization::Percent(100 * body.Illumination(sun, jd, navigator), "0");
    }
    if (key == "APPARENT_DIAMETER_WITH_RINGS" && id_ == Saturn) {
        const auto& body = dynamic_cast<const PlanetSolarObject&>(object);
        return FormatUtils::DegreeToString(body.AngularSizeWithRing(jd, navigator) * MathLib::MathEx::Rad2Deg, false);
    }
    if (id_ == Moon && (key == "PHASE_NAME" || key == "MOON_AGE")) {
        const auto& moon = dynamic_cast<const PlanetSolarObject&>(object);
        const SolarObject& earth = *moon.Parent(jd);
        return key == "MOON_AGE" ? FormatUtils::FormatDays(jd - EclipticCalculator::NewMoonBefore(earth, moon, jd))
                                 : MoonPhaseName(EclipticCalculator::Phase(earth, moon, date.Date().JulianDate()));
    }
    std::string value = InfoSolarObject::GetValueForKey(key, moment);
    return value.empty() && key == "SATELLITES" ? "-" : value;
}

}  // namespace Tovu::Sky
