#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace Tovu {

// Reads a text character by character and knows where it is, for parsers that say where an error lies. It stands in
// front of the first character until the first ReadNext. The text must outlive it.
class StringReader {
public:
    explicit StringReader(std::string_view text) : text_(text) {}

    // 0 at the end.
    char32_t ReadNext();
    // Without its end, which may be "\n", "\r" or "\r\n". Nothing at the end of the text.
    std::optional<std::string> ReadLine();

    char32_t CurrentChar() const { return current_; }
    bool IsEmpty() const { return text_.empty(); }
    bool IsEof() const { return isEof_; }

    // Of the current character, from 0 on. Offsets count UTF-16 units.
    int Line() const { return line_; }
    int LineOffset() const { return lineOffset_; }

private:
    std::string_view text_;
    std::size_t next_ = 0;
    char32_t current_ = 0;
    bool isEof_ = false;
    int line_ = 0;
    int lineOffset_ = -1;
};

}  // namespace Tovu
