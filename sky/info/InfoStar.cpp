/*
 * Answers for a star. The constructor takes tags from catalogue numbers, builds the catalogue
 * names and settles the title in steps: a translated name, then one made of the letter or number
 * and the constellation, then the first catalogue name, then the bare name. The data is kept as a
 * Star, from which magnitude, distance and radius are read later. The comment below the title
 * follows a setting shared by all stars and read at each call.
 */
#include <ranges>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/GreekLetters.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Global.h"
#include "engine/base/Utf8.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/info/InfoStaticObject.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Sky {

using LocalizationExtensions::Localize;

namespace {

// Only numbers above 0 become tags: 32349 in Hip gives "hip32349". The order decides which is the
// main tag when the record has no L10nTag. The name is not used, unlike in RecordTags.
InfoSkyObject::Texts TagsOf(const Data::Star& record) {
    InfoSkyObject::Texts tags;
    if (!record.L10nTag.empty()) tags.push_back(record.L10nTag);
    const std::pair<const char*, int> numbers[] = {
        {"hr", CatalogNumber(record.Hr)}, {"hip", CatalogNumber(record.Hip)}, {"hd", CatalogNumber(record.Hd)}};
    for (const auto& [catalogue, number] : numbers) {
        if (number > 0) tags.push_back(catalogue + std::to_string(number));
    }
    return tags;
}

// The first that is no asterism, if there is one.
std::shared_ptr<const Data::Constellation> MainConstellation(const Data::Star& star, SkyObjectsDataProvider& records) {
    std::shared_ptr<const Data::Constellation> first;
    for (const int id : star.ConstellationIds) {
        auto found = records.Get<Data::Constellation>(id);
        if (found && found->ConstellationType == ConstellationType::Regular) return found;
        // Kept in case no regular one follows; an asterism followed by a regular one still gives
        // the second. Null when nothing is found.
        if (!first) first = std::move(found);
    }
    return first;
}

// By its letter or number in the constellation, "α Orionis"; empty when the constellation has no name for that.
std::string BayerName(const std::string& name, const Data::Constellation* constellation) {
    if (name.empty() || !constellation) return {};
    // The genitive is kept under the constellation's name with "_star" at the end: "Orion" looks
    // up name_Orion_star.
    const std::string genitive = Localize("name_", {constellation->Name + "_star"}, "name");
    if (genitive.empty()) return {};
    // front() needs a character, which the check for an empty name above ensures. The first one
    // decides between the template for letters and that for numbers.
    const bool isGreek = IsGreek(Engine::ToCodePoints(name).front());
    const std::string text =
        Localization::Localize(isGreek ? "STAR_BAYER_NAME_LATTER_TEMPLATE" : "STAR_BAYER_NAME_NUMBER_TEMPLATE", "name");
    return Replace(Replace(text, "%{RT_GENITIVE}", genitive), isGreek ? "%{RT_GREEK}" : "%{RT_NUMBER}", name);
}

std::string Label(const char* key) {
    return Localization::Localize(key, "infotags") + Localization::RegionCultureInfo().colon;
}

}  // namespace

InfoStar::InfoStar(const Data::Star& record, SkyObjectsDataProvider& records)
    : InfoStaticObject(record.Type, record, TagsOf(record)), star_(record) {
    const std::tuple<const char*, std::string, bool> numbers[] = {
        {"HIP", std::to_string(star_.HIP), star_.HIP >= 1},
        {"HR", std::to_string(star_.HR), star_.HR >= 1 && star_.HR <= 9999},
        {"HD", std::to_string(star_.HD), star_.HD >= 1},
        {"TYC", star_.Tycho2, !star_.Tycho2.empty()},
        {"GCNS", star_.Gaia, !star_.Gaia.empty()}};
    for (const auto& [catalogue, number, isListed] : numbers) {
        if (!isListed) continue;
        // The parentheses make this a std::string sum; without them two plain C strings would be
        // added, which does not compile. 32349 gives "HIP 32349" here and "HIP32349" in
        // SpecialNames.
        CatalogNames.push_back(catalogue + (" " + number));
        SpecialNames.push_back(catalogue + number);
    }

    const auto constellation = MainConstellation(record, records);
    constellation_ = ConstellationName(constellation.get());
    // Has to be read before the next line fills the title, since it decides below whether the
    // title may still be replaced.
    const bool hasOwnName = !Title.empty();
    if (!hasOwnName) Title = BayerName(Name, constellation.get());
    // A star named "α" with neither a translated title nor a constellation has no title yet, so
    // name and title both become "HIP 32349"; without catalogue names the title becomes "α".
    if (Name.empty() || Title.empty()) {
        if (!CatalogNames.empty()) Name = CatalogNames.front();
        if (!hasOwnName) Title = Name;
    }
    AddSpelling(LocalizeGreekAndSuperscript(Title));

    AddTypes({"OBJECT_STAR_PLURAL", "OBJECT_STAR"});
    FiguresKind = "star";
    // Replaces the tags that the base class has put in, so all stars share the same facts.
    FactsIdentifiers = {"Star"};
}

std::string InfoStar::Comment() const {
    using enum Comments::CommentType;
    switch (Engine::Global<Comments>().CurrentCommentType) {
        case Distance:
            return Label("DISTANCE_TAG_NAME") +
                   (star_.Distance == 0 ? "-" : FormatUtils::FormatDistancePC(star_.Distance));
        case Radius:
            return Label("RADIUS_TAG_NAME") + FormatUtils::FormatValue(star_.Radius()) + " x " +
                   Localization::Localize("name_Sun", "name");
        case Brightness:
            return Label("VISUAL_MAGNITUDE_TAG_NAME") + FormatUtils::FormatValue(star_.Magnitude());
        default:
            return OtherCatalog();
    }
}

std::string InfoStar::GetValueForKey(const std::string& key, const Moment& moment) const {
    if (key == "VISUAL_MAGNITUDE") return FormatUtils::FormatMagnitude(star_.Magnitude());
    if (key == "CONSTELLATION") return constellation_;
    if (key == "OTHER_CATALOG") return OtherCatalog();
    if (key == "SPECTRAL_CLASS") return Replace(star_.SpectralType, "...", "");
    if (key == "ABSOLUTE_MAGNITUDE") {
        // A distance of 0 stands for unknown, and without it no absolute magnitude can be given.
        return star_.Distance == 0 ? "-" : FormatUtils::FormatValue(star_.AbsoluteMagnitude());
    }
    if (key == "DISTANCE_FROM_SUN") return star_.Distance == 0 ? "-" : FormatDistance(star_.Distance);
    return InfoStaticObject::GetValueForKey(key, moment);
}

}  // namespace Tovu::Sky
