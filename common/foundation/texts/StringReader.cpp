/*
 * Decodes UTF-8 one code point at a time and keeps the place of the current one.
 */
#include "common/foundation/texts/StringReader.h"

#include "engine/base/Utf8.h"

namespace Tovu {

char32_t StringReader::ReadNext() {
    // Counts by the character being left, so a line feed still belongs to the line it ends. From
    // -1, the first step leads to 0.
    if (current_ == '\n') {
        ++line_;
        lineOffset_ = 0;
    } else {
        lineOffset_ += current_ > 0xFFFF ? 2 : 1;
    }
    isEof_ = next_ == text_.size();
    return current_ = isEof_ ? 0 : Engine::NextCodePoint(text_, next_);
}

std::optional<std::string> StringReader::ReadLine() {
    const std::size_t start = next_;
    while (true) {
        const std::size_t end = next_;
        const char32_t c = ReadNext();
        // An empty line is not the end: there a line break was read.
        if (isEof_ && end == start) return std::nullopt;
        if (!isEof_ && c != '\n' && c != '\r') continue;
        if (c == '\r' && text_.substr(next_).starts_with('\n')) ReadNext();
        return std::string(text_.substr(start, end - start));
    }
}

}  // namespace Tovu
