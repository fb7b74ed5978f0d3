/*
 * Puts a text into the order in which it is seen and remembers where each character went. ICU
 * first gives every character a level, then each line is reordered by these levels, and the
 * constructor writes the characters to their places and works out the carets beside them. A text
 * without anything that runs from right to left skips all this: its table stays empty, and Place
 * and Caret return what they are given.
 */
#include "engine/text/ReadingOrder.h"

#include <unicode/ubidi.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <memory>
#include <numeric>

#include "engine/text/Characters.h"

namespace Engine {
namespace {

// Most texts have no letter that does, and nothing to be put in order.
bool RunsFromRight(char32_t c) {
    // Hebrew, the first such script, begins at U+0590, which spares plain texts the lookup.
    if (c < 0x590) return false;
    const UCharDirection direction = u_charDirection(static_cast<UChar32>(c));
    return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC ||
           direction == U_RIGHT_TO_LEFT_EMBEDDING || direction == U_RIGHT_TO_LEFT_OVERRIDE ||
           direction == U_RIGHT_TO_LEFT_ISOLATE;
}

// How deeply each character is embedded: at odd levels it runs from right to left.
std::vector<UBiDiLevel> LevelsOf(const std::u32string& text) {
    const auto units = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()),
                                                     static_cast<std::int32_t>(text.size()));
    const std::unique_ptr<UBiDi, decltype(&ubidi_close)> bidi(ubidi_open(), ubidi_close);
    UErrorCode status = U_ZERO_ERROR;
    // The first strong character of each paragraph sets its direction, left to right if it has
    // none.
    ubidi_setPara(bidi.get(), units.getBuffer(), units.length(), UBIDI_DEFAULT_LTR, nullptr, &status);
    std::vector<UBiDiLevel> levels;
    // ICU counts UTF-16 units, the text code points: a character above U+FFFF takes two units but
    // must give one level.
    for (std::int32_t unit = 0; unit < units.length(); unit = units.moveIndex32(unit, 1)) {
        levels.push_back(ubidi_getLevelAt(bidi.get(), unit));
    }
    // The callers index the levels by character, so there have to be as many.
    levels.resize(text.size());
    return levels;
}

// Where each character shows. What ends a line stays at its end.
std::vector<std::int32_t> PlacesOf(const std::u32string& text, const std::vector<UBiDiLevel>& levels) {
    const auto endsLine = [](char32_t c) { return u_charDirection(static_cast<UChar32>(c)) == U_BLOCK_SEPARATOR; };
    std::vector<std::int32_t> places(text.size());
    std::iota(places.begin(), places.end(), 0);
    for (std::size_t begin = 0; begin < text.size(); ++begin) {
        const auto end = std::find_if(text.begin() + static_cast<std::ptrdiff_t>(begin), text.end(), endsLine);
        const auto length = static_cast<std::size_t>(end - text.begin()) - begin;
        // ICU counts from the start of the line it is given, so the start is added afterwards. The
        // separator is left out and keeps its own index, and the loop's increment steps over it:
        // in "ab\ncd" the second line begins at 3.
        ubidi_reorderLogical(&levels[begin], static_cast<std::int32_t>(length), &places[begin]);
        for (std::size_t i = 0; i < length; ++i) places[begin + i] += static_cast<std::int32_t>(begin);
        begin += length;
    }
    return places;
}

}  // namespace

ReadingOrder::ReadingOrder(std::u32string text, Signs signs) : shown_(std::move(text)) {
    if (std::ranges::none_of(shown_, RunsFromRight)) return;
    // A copy, because shown_ is overwritten out of order below.
    const std::u32string stored = shown_;
    const std::vector<UBiDiLevel> levels = LevelsOf(stored);
    std::vector<std::int32_t> places = PlacesOf(stored, levels);
    const bool fits = signs == Signs::Fitted;
    for (std::size_t i = 0; const std::size_t end : CharacterEnds(stored)) {
        // From right to left, a letter and its accent may get places 5 and 4. Sorted, the letter
        // takes 4 and the accent 5, right behind it as drawing expects.
        if (fits) std::sort(&places[i], &places[end - 1] + 1);
        const auto [left, right] = std::minmax({places[i], places[end - 1]});
        const bool runsFromRight = levels[i] % 2 != 0;
        for (; i < end; ++i) {
            const int place = places[i];
            // The caret in front of a character stands at its right edge if it runs from right to
            // left: alone at place 5, it has 6 before and 5 behind, otherwise 5 and 6. All code
            // points of one character share these edges when it runs from the right.
            text_.push_back({place, runsFromRight ? right + 1 : place, runsFromRight ? left : place + 1});
            const auto sign = static_cast<UChar32>(stored[i]);
            shown_[static_cast<std::size_t>(place)] =
                static_cast<char32_t>(fits && runsFromRight ? u_charMirror(sign) : sign);
        }
    }
}

int ReadingOrder::Place(std::size_t character) const {
    return text_.empty() ? static_cast<int>(character) : text_[character].place;
}

int ReadingOrder::Caret(std::size_t character) const {
    if (text_.empty()) return static_cast<int>(character);
    // At the end of the text, the caret stands behind the last character stored, which may be at
    // the left.
    return character < text_.size() ? text_[character].before : text_.back().behind;
}

}  // namespace Engine
