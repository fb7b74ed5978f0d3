#include "engine/text/ReadingOrder.h"

#include <unicode/ubidi.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <memory>

namespace Engine {
namespace {

// Most lines have no letter that does, and nothing to be put in order.
bool RunsFromRight(char32_t c) {
    if (c < 0x590) return false;
    const UCharDirection direction = u_charDirection(static_cast<UChar32>(c));
    return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC ||
           direction == U_RIGHT_TO_LEFT_EMBEDDING || direction == U_RIGHT_TO_LEFT_OVERRIDE ||
           direction == U_RIGHT_TO_LEFT_ISOLATE;
}

// How deeply each character is embedded: at odd levels it runs from right to left.
std::vector<UBiDiLevel> LevelsOf(const std::u32string& line) {
    const auto units = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(line.data()),
                                                     static_cast<std::int32_t>(line.size()));
    const std::unique_ptr<UBiDi, decltype(&ubidi_close)> bidi(ubidi_open(), ubidi_close);
    UErrorCode status = U_ZERO_ERROR;
    ubidi_setPara(bidi.get(), units.getBuffer(), units.length(), UBIDI_DEFAULT_LTR, nullptr, &status);
    std::vector<UBiDiLevel> levels;
    for (std::int32_t unit = 0; unit < units.length(); unit = units.moveIndex32(unit, 1)) {
        levels.push_back(ubidi_getLevelAt(bidi.get(), unit));
    }
    levels.resize(line.size());
    return levels;
}

}  // namespace

ReadingOrder::ReadingOrder(std::u32string line, Brackets brackets) : shown_(std::move(line)) {
    if (std::ranges::none_of(shown_, RunsFromRight)) return;
    const std::u32string stored = shown_;
    const std::vector<UBiDiLevel> levels = LevelsOf(stored);
    std::vector<std::int32_t> places(stored.size());
    ubidi_reorderLogical(levels.data(), static_cast<std::int32_t>(levels.size()), places.data());
    for (std::size_t i = 0; i < stored.size(); ++i) {
        const bool runsFromRight = levels[i] % 2 != 0;
        line_.push_back({places[i], runsFromRight});
        const bool turns = runsFromRight && brackets == Brackets::Turned;
        shown_[static_cast<std::size_t>(places[i])] =
            turns ? static_cast<char32_t>(u_charMirror(static_cast<UChar32>(stored[i]))) : stored[i];
    }
}

int ReadingOrder::Caret(std::size_t character) const {
    if (line_.empty()) return static_cast<int>(character);
    const bool isAtEnd = character >= line_.size();
    const Character& neighbour = isAtEnd ? line_.back() : line_[character];
    return neighbour.place + (neighbour.runsFromRight != isAtEnd ? 1 : 0);
}

}  // namespace Engine
