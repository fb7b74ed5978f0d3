/*
 * Helps the classes of fixed objects to name a constellation, write a distance and make sure of a
 * title. A constellation without a translation keeps the name of its record. SetFallbackTitle has
 * to come before AddSpelling, which compares with the title.
 */
#include "sky/info/InfoStaticObject.h"

#include <fmt/format.h>

#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/catalog/records/EnumNames.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Sky {

std::string InfoStaticObject::ConstellationName(const Data::Constellation* constellation) {
    if (!constellation) return {};
    const std::string name = LocalizationExtensions::Localize("name_", {constellation->Name}, "name");
    return name.empty() ? constellation->Name : name;
}

std::string InfoStaticObject::ConstellationName(std::optional<int> id, SkyObjectsDataProvider& records) {
    // The pointer from Get lives until the end of this expression, long enough for the name to be
    // copied out.
    return id ? ConstellationName(records.Get<Data::Constellation>(*id).get()) : std::string();
}

std::string InfoStaticObject::FormatDistance(double parsecs) {
    // Both units at once: 10 parsecs come with about 32.6 light years.
    return FormatUtils::FormatDistancePC(parsecs) + " / " + FormatUtils::FormatDistanceLY(parsecs * FormatUtils::PC2LY);
}

void InfoStaticObject::SetFallbackTitle(const Data::SkyObject& record, SkyObjectType type) {
    if (Title.empty()) Title = record.Name;
    if (Title.empty()) {
        // With neither translation nor name, record 7 gets the name of its type followed by
        // "_7_TITLE".
        Title = fmt::format("{}_{}_TITLE", EnumNames<SkyObjectType>[static_cast<std::size_t>(type)], record.Id);
    }
}

void InfoStaticObject::AddSpelling(const std::string& spelled) {
    if (spelled != Title) LocalizationExtensions::AddStringToArray(spelled, AlternativeNames);
}

}  // namespace Tovu::Sky
