/*
 * Puts UTF-8 text in capitals with ICU, by the active language's rules: in Turkish, "i" becomes
 * "İ" and not "I".
 */
#include "app/timeline/decorations/UpperCase.h"

#include <unicode/locid.h>
#include <unicode/unistr.h>

#include "common/foundation/texts/Localization.h"

namespace Tovu::Quenvar::UI {

std::string UpperCase(const std::string& text) {
    std::string result;
    icu::UnicodeString::fromUTF8(text)
        .toUpper(icu::Locale(Localization::ActiveLanguage().c_str()))
        .toUTF8String(result);
    return result;
}

}  // namespace Tovu::Quenvar::UI
