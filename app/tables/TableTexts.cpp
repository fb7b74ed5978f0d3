/*
 * Builds localization keys by joining a fixed prefix to the Name of a kind, column or event, so a
 * changed Name also changes the key that is looked up.
 */
#include "app/tables/TableTexts.h"

#include "common/foundation/texts/Localization.h"

namespace Tovu::Quenvar::UI::Tables {

std::string TableTitle(TableKind kind) {
    return Localization::Localize("TableTitle_" + std::string(Name(kind)));
}

std::string ColumnTitle(ColumnKind column) {
    return Localization::Localize("TableHeader_" + std::string(Name(column)));
}

std::string EventName(TableKind kind, SkyEventType event) {
    const std::string body = kind == TableKind::Moon_CurrentInfo ? "Moon" : "";
    return Localization::Localize("table_" + body + std::string(Name(event)));
}

std::vector<std::string> EventNames(TableKind kind) {
    // The loop below counts from 0 up to this event, so the Moon's events have to be numbered
    // without a gap up to Set.
    const auto last =
        kind == TableKind::Moon_CurrentInfo ? SkyEventType::Set : SkyEventType::AstronomicalTwilightEveningEnd;
    std::vector<std::string> names;
    for (int event = 0; event <= static_cast<int>(last); ++event) {
        names.push_back(EventName(kind, static_cast<SkyEventType>(event)));
    }
    return names;
}

}  // namespace Tovu::Quenvar::UI::Tables
