/*
 * Sets up the texts common to all kinds of objects and gives the values that need only the time
 * and a direction in the sky. The tags lead to the rest: the first one goes into the gallery and
 * analytics tags, and all are handed to Localize to find the titles. Derived classes then add to
 * these fields or replace them, and turn to GetValueForKey here for keys they do not answer
 * themselves.
 */
#include "sky/info/InfoSkyObject.h"

#include <fmt/ranges.h>

#include "common/foundation/basics/Extensions.h"
#include "sky/catalog/records/EnumNames.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/model/texts/AstroDateFormatter.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Sky {

using LocalizationExtensions::AddStringToArray;
using LocalizationExtensions::Localize;

// Members are initialised in the order of the header, where Tags comes first; others read it
// directly or through MainTag, so it has to stay there. EnumNames is indexed by the value of the
// type and needs an entry for each.
InfoSkyObject::InfoSkyObject(SkyObjectType type, const Data::SkyObject& record, Texts tags)
    : Tags(std::move(tags)),
      GalleryTag(MainTag()),
      AnalyticsTag(fmt::format("{}|{}", EnumNames<SkyObjectType>[static_cast<std::size_t>(type)], MainTag())),
      Name(record.Name),
      Title(Localize("name_", Tags, "name")),
      ShortTitle(Localize("shortname_", Tags, "name")),
      EnglishTitle(Localize("name_", Tags, "name", true)),
      FactsIdentifiers(Tags) {
    AddStringToArray(EnglishTitle, AlternativeNames);
}

const std::string& InfoSkyObject::MainTag() const {
    // Static, because a reference to it is returned and has to outlive the call.
    static const std::string none;
    return Tags.empty() ? none : Tags.front();
}

std::string InfoSkyObject::OtherCatalog() const {
    return fmt::format("{}", fmt::join(CatalogNames, ", "));
}

std::string InfoSkyObject::GetValueForKey(const std::string& key, const Moment& moment) const {
    const auto& [date, object, sun, navigator, jd] = moment;
    if (key == "TIME") {
        using AstroDateFormatter::Style;
        return AstroDateFormatter::Format(date, Style::Medium, Style::Medium);
    }
    if (key == "RA") return FormatUtils::HourToString(object.GetRa(jd, navigator));
    if (key == "DEC") return FormatUtils::DegreeToString(object.GetDec(jd, navigator), true);
    if (key == "AZM") return FormatUtils::DegreeToString(object.GetAzimuth(jd, navigator), true);
    if (key == "ALT") return FormatUtils::DegreeToString(object.GetAltitude(jd, navigator), true);
    return {};
}

InfoSkyObject::Texts InfoSkyObject::RecordTags(const Data::SkyObject& record) {
    Texts tags;
    if (!record.L10nTag.empty()) tags.push_back(record.L10nTag);
    if (!record.Name.empty()) tags.push_back(FixTag(record.Name));
    return tags;
}

std::string InfoSkyObject::FixTag(std::string text) {
    // "A/B" becomes "A_B", and the ʻ is dropped.
    return Replace(Replace(std::move(text), "/", "_"), "ʻ", "");
}

void InfoSkyObject::AddTypes(std::initializer_list<const char*> keys, const char* table) {
    for (const char* key : keys) {
        // With an empty prefix the tag itself is the whole key. It is looked up twice, in the
        // person's language and in English.
        AddStringToArray(Localize("", {key}, table), LocalizedTypes);
        AddStringToArray(Localize("", {key}, table, true), EnglishTypes);
    }
}

}  // namespace Tovu::Sky
