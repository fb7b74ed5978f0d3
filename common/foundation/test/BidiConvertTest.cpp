/*
 * Checks that text goes from reading order to display order paragraph by paragraph, each with a
 * direction found from its own letters. Shown trades capitals for Hebrew letters, runs Convert and
 * trades them back, which keeps the table of cases readable.
 */
#include "common/foundation/scripts/BidiConvert.h"

#include <gtest/gtest.h>

#include "engine/base/Utf8.h"

namespace Tovu {
namespace {

// Right-to-left letters as capitals, so that the order can be read here.
std::string Shown(std::string_view text) {
    std::u32string letters;
    for (const char c : text) letters += static_cast<char32_t>(c >= 'A' && c <= 'Z' ? U'א' + (c - 'A') : c);
    std::string shown;
    for (const char32_t c : Engine::ToCodePoints(BidiConvert::Instance().Convert(Engine::ToUtf8(letters)))) {
        Engine::AppendUtf8(shown, c >= U'א' && c <= U'ת' ? c - U'א' + U'A' : c);
    }
    return shown;
}

TEST(BidiConvert, EachParagraphHasItsOwnDirection) {
    const struct {
        const char* text;
        const char* shown;
    } cases[] = {{"", ""},
                 {"plain", "plain"},
                 {"ABC", "CBA"},
                 {"say ABC twice", "say CBA twice"},
                 {"AB 12.50 CD", "DC 12.50 BA"},
                 {"a (AB) b", "a (BA) b"},
                 {"AB) a", "a )BA"},
                 {"ABC def\nabc DEF\n\nAB", "def CBA\nabc FED\n\nBA"},
                 {"AB c\r\nDE f\r", "c BA\r\nf ED\r"}};
    for (const auto& [text, shown] : cases) EXPECT_EQ(Shown(text), shown) << text;
    // U+2029 ends a paragraph just as a line feed does, so each half is turned by itself and the
    // separator keeps its place.
    EXPECT_EQ(BidiConvert::Instance().Convert("אב\u2029גד"), "בא\u2029דג");
    // Turning alone would leave the closing bracket leftmost. Fitted swaps the two as well, so
    // that they still enclose the letter.
    EXPECT_EQ(BidiConvert::Instance().Convert("אב (ג)", BidiConvert::Signs::Fitted), "(ג) בא");
    EXPECT_EQ(BidiConvert::Instance().Convert("\u202Eab🌌"), "🌌ba\u202E");
}

}  // namespace
}  // namespace Tovu
