/*
 * Prepares the texts of a constellation or an asterism once, in the constructor, and answers for
 * its figures on request. The record's ConstellationType decides the type names and the
 * FiguresKind.
 */
#include "common/foundation/texts/Localization.h"
#include "sky/info/InfoStaticObject.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Sky {

using LocalizationExtensions::Localize;

InfoConstellation::InfoConstellation(const Data::Constellation& record)
    : InfoStaticObject(record.Type, record, RecordTags(record)), record_(record) {
    SetFallbackTitle(record_, record_.Type);
    comment_ = Localize("syn_", Tags, "name");
    LocalizationExtensions::AddStringToArray(comment_, AlternativeNames);
    if (record_.ConstellationType == ConstellationType::Asterism) {
        AddTypes({"OBJECT_ASTERISM_PLURAL", "OBJECT_ASTERISM"});
        // This kind selects the row in FiguresKeys; the one for asterisms lacks
        // CONSTELLATION_LATIN_NAME.
        FiguresKind = "asterism";
    } else {
        AddTypes({"OBJECT_CONSTELLATION_PLURAL", "OBJECT_CONSTELLATION"});
        FiguresKind = "constellation";
    }
}

std::string InfoConstellation::GetValueForKey(const std::string& key, const Moment& moment) const {
    if (key == "VISUAL_MAGNITUDE") return FormatUtils::FormatMagnitude(record_.Magnitude);
    if (key == "CONSTELLATION_STAR_COUNT") return std::to_string(record_.NumberOfStars);
    if (key == "CONSTELLATION_LATIN_NAME") return Localization::Localize(record_.LatinName, "name");
    // Keys that depend on the moment, such as AZM and ALT, are not handled above and go to the
    // base class.
    return InfoStaticObject::GetValueForKey(key, moment);
}

}  // namespace Tovu::Sky
