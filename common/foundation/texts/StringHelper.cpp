/*
 * Cuts small text formats into their pieces: white space, quoted strings, comments, numbers and
 * keywords. The functions share the caller's StringReader, so each goes on where the one before it
 * stopped. Strings are gathered as code points and become UTF-8 only at the end, which lets two
 * escaped surrogates join into one character. GetSecureString writes with the same pair of escape
 * tables that ReadEscape reads with.
 */
#include "common/foundation/texts/StringHelper.h"

#include <unicode/uchar.h>

#include "common/foundation/texts/StringReader.h"
#include "engine/base/Utf8.h"

namespace Tovu::StringHelper {
namespace {

// Each letter stands behind a backslash for the character below it.
constexpr std::string_view kEscapeLetters = "\"\\btnfr'/";
// An index found in one table is used in the other, so both need the same order: 'n' is at 4
// above, the line feed at 4 here. Escapes that are only read must stay last.
constexpr std::string_view kEscapedChars = "\"\\\b\t\n\f\r'/";
constexpr std::size_t kWrittenEscapes = 7;  // the last two are only read

void AppendUnit(std::u32string& text, char32_t unit) {
    const bool isPair =
        unit >= 0xDC00 && unit < 0xE000 && !text.empty() && text.back() >= 0xD800 && text.back() < 0xDC00;
    // A low surrogate completes the high one before it. In hex, D83D and DE00 give 10000 + (3D <<
    // 10) + 200 = 1F600. A lone surrogate is added as it is.
    if (isPair) {
        text.back() = 0x10000 + ((text.back() - 0xD800) << 10) + (unit - 0xDC00);
    } else {
        text += unit;
    }
}

StatusCode ReadUnicodeUnit(StringReader& reader, std::u32string& output) {
    char32_t unit = 0;
    for (int i = 0; i < 4; ++i) {
        const char32_t c = reader.ReadNext();
        if (reader.IsEof()) return StatusCode::UnexpectedEoF;
        // Limited to ASCII because u_digit also knows the digits of other scripts.
        const int digit = c < 0x80 ? u_digit(static_cast<UChar32>(c), 16) : -1;
        if (digit < 0) return StatusCode::TooShortEscapedChar;
        unit = unit * 16 + static_cast<char32_t>(digit);
    }
    AppendUnit(output, unit);
    return StatusCode::Success;
}

StatusCode ReadEscape(StringReader& reader, std::u32string& output) {
    const char32_t c = reader.ReadNext();
    if (reader.IsEof()) return StatusCode::UnexpectedEoF;
    if (c == 'u' || c == 'U') return ReadUnicodeUnit(reader, output);
    const std::size_t letter = c < 0x80 ? kEscapeLetters.find(static_cast<char>(c)) : kEscapeLetters.npos;
    if (letter == kEscapeLetters.npos) return StatusCode::UnknownEscapedChar;
    output += static_cast<char32_t>(kEscapedChars[letter]);
    return StatusCode::Success;
}

// The end of the text reads as 0, so accepts must refuse 0, or the loop would not stop.
template <class Accepts>
void ReadWhile(StringReader& reader, std::string& output, Accepts accepts) {
    while (accepts(reader.ReadNext())) Engine::AppendUtf8(output, reader.CurrentChar());
}

bool IsDigit(char32_t c) {
    return u_isdigit(static_cast<UChar32>(c));
}

}  // namespace

std::string GetSecureString(std::string_view value) {
    std::string text;
    for (const char c : value) {
        const std::size_t letter = kEscapedChars.substr(0, kWrittenEscapes).find(c);
        if (letter == kEscapedChars.npos) {
            text += c;
        } else {
            (text += '\\') += kEscapeLetters[letter];
        }
    }
    return text;
}

StatusCode ReadWhiteChars(StringReader& reader) {
    while (u_isUWhiteSpace(static_cast<UChar32>(reader.ReadNext()))) continue;
    return reader.IsEof() ? StatusCode::UnexpectedEoF : StatusCode::Success;
}

StatusCode ReadStringChars(StringReader& reader, std::string& output, bool errorOnNewLine) {
    std::u32string text;
    auto status = StatusCode::Success;
    while (status == StatusCode::Success) {
        const char32_t c = reader.ReadNext();
        if (reader.IsEof()) {
            status = StatusCode::UnexpectedEoF;
        } else if (errorOnNewLine && (c == '\n' || c == '\r')) {
            status = StatusCode::UnexpectedNewLine;
        } else if (c == '\\') {
            status = ReadEscape(reader, text);
        } else if (c == '"') {
            break;
        } else {
            text += c;
        }
    }
    // Done after an error too, so that the caller can quote what was read so far.
    output += Engine::ToUtf8(text);
    return status;
}

StatusCode ReadCommentChars(StringReader& reader, bool multiline) {
    char32_t previous = 0;
    while (true) {
        const char32_t c = reader.ReadNext();
        if (reader.IsEof()) return StatusCode::UnexpectedEoF;
        if (multiline ? previous == '*' && c == '/' : c == '\n' || c == '\r') return StatusCode::Success;
        previous = c;
    }
}

// Only gathers characters: "1-2e" is taken whole, and whether it is a number is for the caller to
// find out.
void ReadDecimalNumberChars(StringReader& reader, std::string& output) {
    ReadWhile(reader, output, [](char32_t c) {
        return IsDigit(c) || (c && std::u32string_view(U"+-.eE").find(c) != std::u32string_view::npos);
    });
}

void ReadIntegerNumberChars(StringReader& reader, std::string& output) {
    ReadWhile(reader, output, [](char32_t c) { return IsDigit(c) || c == '+' || c == '-'; });
}

void ReadKeywordChars(StringReader& reader, std::string& output) {
    ReadWhile(reader, output, [](char32_t c) { return u_isalpha(static_cast<UChar32>(c)); });
}

}  // namespace Tovu::StringHelper
