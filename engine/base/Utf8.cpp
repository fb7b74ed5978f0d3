/*
 * Converts between UTF-8 and code points. NextCodePoint decodes one and AppendUtf8 encodes one;
 * the functions for whole strings loop over them. Both put U+FFFD in place of what is invalid, so
 * neither reports an error.
 */
#include "engine/base/Utf8.h"

namespace Engine {

namespace {
constexpr char32_t kReplacement = 0xFFFD;
constexpr bool IsSurrogate(char32_t c) {
    return c >= 0xD800 && c < 0xE000;
}
}  // namespace

// Needs at < text.size(). The first byte is consumed before any check, so a loop over broken text
// still ends.
char32_t NextCodePoint(std::string_view text, std::size_t& at) {
    const auto first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80) return first;
    // 0xC0 and 0xC1 could only begin a longer form of what one byte says.
    const int more = first >= 0xF0 && first < 0xF5 ? 3 : first >= 0xE0 && first < 0xF0 ? 2 : first >= 0xC2 ? 1 : 0;
    if (more == 0 || first >= 0xF5) return kReplacement;

    // Keeps the payload of the first byte: 5, 4 or 3 bits for 1, 2 or 3 more bytes. E2 82 AC grows
    // from 0x2 to 0x82 to 0x20AC.
    char32_t code = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        if (at >= text.size()) return kReplacement;
        const auto next = static_cast<unsigned char>(text[at]);
        // The byte that does not fit is left for the next call: C3 41 reads as U+FFFD and then
        // "A".
        if ((next & 0xC0) != 0x80) return kReplacement;
        const char32_t grown = code << 6 | (next & 0x3F);
        // Longer forms, surrogates and values beyond the last code point show with the second byte.
        if (i == 0 && more == 2 && (grown < 0x20 || IsSurrogate(grown << 6))) return kReplacement;
        // Two bytes are still to come, so this is the code point without its last 12 bits: 0x10
        // stands for U+10000, 0x10F for the block that ends at U+10FFFF.
        if (i == 0 && more == 3 && (grown < 0x10 || grown > 0x10F)) return kReplacement;
        code = grown;
        ++at;
    }
    return code;
}

std::u32string ToCodePoints(std::string_view text) {
    std::u32string result;
    // A code point takes at least one byte, so this is enough.
    result.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) result += NextCodePoint(text, at);
    return result;
}

void AppendUtf8(std::string& text, char32_t c) {
    if (IsSurrogate(c) || c > 0x10FFFF) c = kReplacement;
    const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    const auto follow = [&](int shift) { add(0x80 | (c >> shift & 0x3F)); };
    if (c < 0x80) {
        add(c);
    } else if (c < 0x800) {
        add(0xC0 | c >> 6);
        follow(0);
    } else if (c < 0x10000) {
        add(0xE0 | c >> 12);
        follow(6);
        follow(0);
    } else {
        add(0xF0 | c >> 18);
        follow(12);
        follow(6);
        follow(0);
    }
}

std::string ToUtf8(std::u32string_view codePoints) {
    std::string result;
    result.reserve(codePoints.size());
    for (const char32_t c : codePoints) AppendUtf8(result, c);
    return result;
}

}  // namespace Engine
