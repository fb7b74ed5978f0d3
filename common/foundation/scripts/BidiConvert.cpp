#include "common/foundation/scripts/BidiConvert.h"

#include <unicode/ubidi.h>
#include <unicode/unistr.h>

#include <memory>
#include <stdexcept>

#include "engine/base/Global.h"
#include "engine/base/Utf8.h"

namespace Tovu {
namespace {

// Most texts have no letter that does, and nothing to be put in order.
bool RunsFromTheRight(std::string_view text) {
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = Engine::NextCodePoint(text, at);
        if (c < 0x590) continue;
        const UCharDirection direction = u_charDirection(static_cast<UChar32>(c));
        if (direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC ||
            direction == U_RIGHT_TO_LEFT_EMBEDDING || direction == U_RIGHT_TO_LEFT_OVERRIDE ||
            direction == U_RIGHT_TO_LEFT_ISOLATE) {
            return true;
        }
    }
    return false;
}

}  // namespace

BidiConvert& BidiConvert::Instance() {
    return Engine::Global<BidiConvert>();
}

std::string BidiConvert::Convert(std::string_view text, Brackets brackets) const {
    if (!RunsFromTheRight(text)) return std::string(text);
    const std::uint16_t options = brackets == Brackets::Turned ? UBIDI_DO_MIRRORING : 0;
    const auto characters = icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())});
    const std::unique_ptr<UBiDi, decltype(&ubidi_close)> whole(ubidi_open(), ubidi_close),
        line(ubidi_open(), ubidi_close);
    UErrorCode status = U_ZERO_ERROR;
    ubidi_setPara(whole.get(), characters.getBuffer(), characters.length(), UBIDI_DEFAULT_LTR, nullptr, &status);
    icu::UnicodeString shown;
    for (std::int32_t i = 0; i < ubidi_countParagraphs(whole.get()); ++i) {
        std::int32_t start = 0, end = 0;
        ubidi_getParagraphByIndex(whole.get(), i, &start, &end, nullptr, &status);
        // What separates paragraphs stays behind them.
        const std::int32_t next = end;
        while (end > start && u_charDirection(characters[end - 1]) == U_BLOCK_SEPARATOR) --end;
        if (end > start) {
            ubidi_setLine(whole.get(), start, end, line.get(), &status);
            std::u16string order(static_cast<std::size_t>(end - start), u' ');
            ubidi_writeReordered(line.get(), order.data(), end - start, options, &status);
            shown += icu::UnicodeString(order.data(), end - start);
        }
        shown.append(characters, end, next - end);
    }
    if (U_FAILURE(status)) throw std::runtime_error(std::string("BidiConvert.Convert: ") + u_errorName(status));
    std::string result;
    return shown.toUTF8String(result);
}

}  // namespace Tovu
