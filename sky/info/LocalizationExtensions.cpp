/*
 * Looks texts up under several tags in turn and keeps search lists free of needless beginnings.
 */
#include "sky/info/LocalizationExtensions.h"

#include <algorithm>

#include "common/foundation/texts/Localization.h"

namespace Tovu::Sky::LocalizationExtensions {

std::string Localize(const std::string& prefix, const std::vector<std::string>& tags, const std::string& table,
                     bool useDefault) {
    for (const std::string& tag : tags) {
        const std::string key = prefix + tag;
        const std::string text = Localization::Localize(key, table, useDefault ? Localization::DefaultLanguage : "");
        // A text equal to its key counts as missing, and the next tag gets its turn.
        if (text != key) return text;
    }
    return {};
}

void AddStringToArray(const std::string& text, std::vector<std::string>& list) {
    if (text.empty() || std::ranges::any_of(list, [&](const auto& known) { return known.starts_with(text); })) return;
    const auto beginning = std::ranges::find_if(list, [&](const auto& known) { return text.starts_with(known); });
    // One erasure is enough: two beginnings of the same text would be beginnings of each other,
    // which such a list does not hold.
    if (beginning != list.end()) list.erase(beginning);
    list.push_back(text);
}

}  // namespace Tovu::Sky::LocalizationExtensions
