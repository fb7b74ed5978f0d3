/*
 * Builds the names, title and types of a deep-sky object from its catalogue record, then answers
 * for its figures. The constructor does the lookups once; GetValueForKey reuses the results and
 * leaves other keys to the base class.
 */
#include <nlohmann/json.hpp>

#include "sky/catalog/records/EnumNames.h"
#include "sky/info/InfoStaticObject.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Sky {

using LocalizationExtensions::Localize;

namespace {

// The order is fixed: the record's own tag, then M, NGC and the name. With M 31, NGC 224 and no
// tag of its own, the list starts with "M31", "NGC224".
InfoSkyObject::Texts TagsOf(const Data::DeepSpace& record, const std::string& nameTag) {
    InfoSkyObject::Texts tags;
    if (!record.L10nTag.empty()) tags.push_back(record.L10nTag);
    if (record.Catalogs.M) tags.push_back("M" + std::to_string(*record.Catalogs.M));
    if (record.Catalogs.NGC) tags.push_back("NGC" + std::to_string(*record.Catalogs.NGC));
    if (!nameTag.empty()) tags.push_back(nameTag);
    return tags;
}

}  // namespace

InfoDeepSpaceObject::InfoDeepSpaceObject(const Data::DeepSpace& record, SkyObjectsDataProvider& records)
    : InfoStaticObject(record.Type, record, TagsOf(record, FixTag(record.Name))),
      record_(record),
      constellation_(ConstellationName(record_.ConstellationId, records)) {
    const auto numbers = record_.Catalogs.ToJson();
    for (const std::string_view catalogue : record_.CatalogShortNames) {
        const auto found = numbers.find(catalogue);
        if (found == numbers.end()) continue;
        // A string is taken out as it is, since its JSON text would carry quotes.
        const std::string number = found->is_string() ? found->get<std::string>() : JsonText(*found);
        // Only M is written without a space: "M31" but "NGC 224". SpecialNames has no space in
        // either case.
        CatalogNames.push_back(std::string(catalogue) + (catalogue == "M" ? "" : " ") + number);
        SpecialNames.push_back(std::string(catalogue) + number);
    }
    if (SpecialNames.empty() && !Name.empty()) SpecialNames.push_back(Name);
    // Runs after the loop because the last resort is the first catalogue name, so an object with
    // neither title nor name is still called "NGC 224".
    if (Title.empty()) Title = Name;
    if (Title.empty() && !CatalogNames.empty()) Title = CatalogNames.front();

    GlobalObjectType = DeepSpaceObject::GlobalTypeOf(record_.DeepSpaceType);
    const std::string type =
        "name_dso_type_" + std::string(EnumNames<DeepSpaceType>[static_cast<std::size_t>(record_.DeepSpaceType)]);
    comment_ = Localize("", {type}, "name");
    AddTypes({"OBJECT_DEEPSPACE_PLURAL", "OBJECT_DEEPSPACE", "OBJECT_DEEPSPACE_ALT_PLURAL", "OBJECT_DEEPSPACE_ALT"});
    AddTypes({type.c_str()}, "name");
    if (GlobalObjectType == DeepSpaceObject::GlobalType::Galaxy) AddTypes({"OBJECT_GALAXY_PLURAL"});
    if (GlobalObjectType == DeepSpaceObject::GlobalType::Nebula)
        AddTypes({"OBJECT_NEBULA_PLURAL", "OBJECT_NEBULA_ALT_PLURAL"});
    if (GlobalObjectType == DeepSpaceObject::GlobalType::Cluster) AddTypes({"OBJECT_CLUSTER_PLURAL"});
    FiguresKind = "dso";
    FactsIdentifiers.push_back("Mtype0");
}

std::string InfoDeepSpaceObject::GetValueForKey(const std::string& key, const Moment& moment) const {
    if (key == "VISUAL_MAGNITUDE") {
        // A magnitude at or above UnknownMagnitude counts as not known and is shown as a dash.
        return record_.Magnitude < record_.UnknownMagnitude ? FormatUtils::FormatMagnitude(record_.Magnitude) : "-";
    }
    if (key == "CONSTELLATION") return constellation_;
    if (key == "DISTANCE_FROM_SUN") {
        // A missing distance and a distance of 0 both give an empty text.
        const double distance = record_.Distance.value_or(0);
        return distance == 0 ? "" : FormatDistance(distance);
    }
    if (key == "DSO_TYPE") return comment_;
    if (key == "DIMENSION") return FormatUtils::FormatDimension(record_.MajorSize, record_.MinorSize);
    if (key == "OTHER_CATALOG") return OtherCatalog();
    return InfoStaticObject::GetValueForKey(key, moment);
}

}  // namespace Tovu::Sky
