/*
 * Measures styled text against a limited room and rewrites it to suit. Each check lays the whole
 * string out afresh, which is the main cost here. The functions that change a text edit its
 * characters and its tag map together, as both must stay equally long.
 */
#include "common/interface/display/TextFitting.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "engine/text/Characters.h"
#include "engine/text/TextLayout.h"

namespace Tovu::Interface {
namespace {

using Engine::TextLayout;
using Engine::TextStyle;

constexpr std::u32string_view kCut = U"...";
// In pixels: a text must fit a width that was measured for it.
constexpr float kTolerance = 0.02f;

TextLayout LayoutOf(const std::u32string& text, const TextStyle& style) {
    return TextLayout(Engine::ToUtf8(text), style);
}

bool IsTooWide(const TextLayout& layout, const TextStyle& style, TextRoom room) {
    return !style.wraps && room.width > 0 && layout.NaturalWidth() > room.width + kTolerance;
}

bool IsTooHigh(const TextLayout& layout, TextRoom room) {
    return room.height > 0 && layout.Size().y > room.height + kTolerance;
}

bool Fits(const TextLayout& layout, const TextStyle& style, TextRoom room) {
    return !IsTooWide(layout, style, room) && (layout.Lines().size() == 1 || !IsTooHigh(layout, room));
}

}  // namespace

bool IsTooBig(const std::u32string& text, const TextStyle& style, TextRoom room) {
    const TextLayout layout = LayoutOf(text, style);
    // Unlike in Fits, height counts only for a wrapping style, and then even for a single line.
    return IsTooWide(layout, style, room) || (style.wraps && IsTooHigh(layout, room));
}

void CutToFit(TagProcessing::TagProcessingResult& text, const TextStyle& style, TextRoom room) {
    std::u32string& characters = text.stringWithoutNonSceneTags;
    std::vector<bool>& isTag = text.isTagMapWithoutNonSceneTags;
    if (Fits(LayoutOf(characters, style), style, room)) return;

    std::vector<std::size_t> ends;  // of the text up to each letter
    for (const std::size_t end : Engine::CharacterEnds(characters)) {
        // Ends on a tag or a space are left out, so that the dots directly follow a letter.
        if (!isTag[end - 1] && characters[end - 1] != U' ') ends.push_back(end);
    }
    if (ends.empty()) return;
    const auto fits = [&](std::size_t end) {
        return Fits(LayoutOf(characters.substr(0, end).append(kCut), style), style, room);
    };
    // A binary search, which relies on no longer beginning fitting once a shorter one does not. If
    // none fits, the first letter stays with the dots all the same.
    const auto tooLong = std::partition_point(ends.begin(), ends.end(), fits);
    const std::size_t end = tooLong == ends.begin() ? ends.front() : tooLong[-1];
    characters.resize(end);
    characters += kCut;
    // Shrinks before it grows, so that the dots get fresh false flags. With 10 characters cut at
    // 9, growing straight to 12 would leave the tenth one's flag on the first dot.
    isTag.resize(end);
    isTag.resize(characters.size());
}

std::vector<int> BreakLines(TagProcessing::TagProcessingResult& text, const TextStyle& style) {
    std::u32string& characters = text.stringWithoutNonSceneTags;
    std::vector<int> inserted;
    const TextLayout layout = LayoutOf(characters, style);
    // Backwards, so that an insertion does not shift the line beginnings still to come. "abcdef"
    // broken at 3 becomes "abc", a line feed and "def", and 3 is returned.
    for (std::size_t i = layout.Lines().size(); i-- > 1;) {
        const int begin = layout.Lines()[i].begin;
        char32_t& last = characters[static_cast<std::size_t>(begin) - 1];
        if (last == U' ') {
            last = U'\n';
        } else if (last != U'\n') {
            characters.insert(static_cast<std::size_t>(begin), 1, U'\n');
            text.isTagMapWithoutNonSceneTags.insert(text.isTagMapWithoutNonSceneTags.begin() + begin, false);
            inserted.push_back(begin);
        }
    }
    return inserted;
}

}  // namespace Tovu::Interface
