#include "common/foundation/scripts/BidiConvert.h"

#include <unicode/ubidi.h>
#include <unicode/unistr.h>

#include <memory>
#include <stdexcept>

#include "engine/base/Global.h"

namespace Tovu {

BidiConvert& BidiConvert::Instance() {
    return Engine::Global<BidiConvert>();
}

std::string BidiConvert::Convert(std::string_view text) const {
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
            ubidi_writeReordered(line.get(), order.data(), end - start, 0, &status);
            shown += icu::UnicodeString(order.data(), end - start);
        }
        shown.append(characters, end, next - end);
    }
    if (U_FAILURE(status)) throw std::runtime_error(std::string("BidiConvert.Convert: ") + u_errorName(status));
    std::string result;
    return shown.toUTF8String(result);
}

}  // namespace Tovu
