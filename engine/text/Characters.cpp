/*
 * Finds the ends of visible characters with ICU, which works in UTF-16, and counts them back into
 * code points.
 */
#include "engine/text/Characters.h"

#include <unicode/brkiter.h>

#include <memory>
#include <numeric>

namespace Engine {

std::vector<std::size_t> CharacterEnds(std::u32string_view text) {
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::BreakIterator> characters(
        icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), error));
    std::vector<std::size_t> ends;
    if (U_FAILURE(error)) {
        // Without ICU's rules each code point counts as a character: three give 1, 2, 3.
        ends.resize(text.size());
        std::iota(ends.begin(), ends.end(), 1);
        return ends;
    }
    const auto utf16 = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()),
                                                     static_cast<std::int32_t>(text.size()));
    characters->setText(utf16);
    std::size_t end = 0;
    std::int32_t last = 0;
    for (std::int32_t next = characters->next(); next != icu::BreakIterator::DONE; next = characters->next()) {
        // Boundaries come in UTF-16 units. A flag spans 0 to 4 there but is two code points, so
        // end grows by 2.
        end += static_cast<std::size_t>(utf16.countChar32(last, next - last));
        ends.push_back(end);
        last = next;
    }
    return ends;
}

}  // namespace Engine
