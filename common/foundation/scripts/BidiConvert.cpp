#include "common/foundation/scripts/BidiConvert.h"

#include <unicode/uchar.h>

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/base/Utf8.h"

namespace Tovu {

BidiConvert& BidiConvert::Instance() {
    return Engine::Global<BidiConvert>();
}

std::string BidiConvert::Convert(std::string_view text, Brackets brackets) const {
    // Latin, Greek and Cyrillic letters begin with lower bytes than all that run from the right.
    constexpr unsigned char kFirstOther = 0xD6;
    if (std::ranges::all_of(text, [](unsigned char c) { return c < kFirstOther; })) return std::string(text);
    const std::u32string characters = Engine::ToCodePoints(text);
    const auto endsParagraph = [](char32_t c) { return u_charDirection(static_cast<UChar32>(c)) == U_BLOCK_SEPARATOR; };
    std::u32string shown;
    for (auto begin = characters.begin(); begin != characters.end();) {
        const auto end = std::find_if(begin, characters.end(), endsParagraph);
        shown += Engine::ReadingOrder(std::u32string(begin, end), brackets).Shown();
        // What separates paragraphs stays behind them.
        begin = std::find_if_not(end, characters.end(), endsParagraph);
        shown.append(end, begin);
    }
    return Engine::ToUtf8(shown);
}

}  // namespace Tovu
