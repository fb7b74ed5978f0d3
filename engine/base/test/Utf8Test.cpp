#include "engine/base/Utf8.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

TEST(Utf8, ReadsAndWritesEveryLength) {
    const std::string text = "a\u00e9\u20ac\U0001F30C";
    const std::u32string codePoints = U"a\u00e9\u20ac\U0001F30C";
    EXPECT_EQ(ToCodePoints(text), codePoints);
    EXPECT_EQ(ToUtf8(codePoints), text);
    EXPECT_EQ(ToUtf8(std::u32string{0xD800, 0x110000}), "\uFFFD\uFFFD");
}

// The counts of replacement characters are those of Unicode's table 3-8 and its like: one for each longest beginning of
// a well-formed sequence, one for every other byte.
TEST(Utf8, ReplacesWhatIsMalformed) {
    const struct {
        std::string_view bytes;
        std::u32string_view read;
    } cases[] = {
        {"\x80z", U"\uFFFDz"},
        {"\xC0\xAFz", U"\uFFFD\uFFFDz"},
        {"\xE0\x80\xBFz", U"\uFFFD\uFFFD\uFFFDz"},
        {"\xED\xA0\x80z", U"\uFFFD\uFFFD\uFFFDz"},
        {"\xF4\x90\x80\x80z", U"\uFFFD\uFFFD\uFFFD\uFFFDz"},
        {"\xF5z", U"\uFFFDz"},
        {"\xE2\x82z", U"\uFFFDz"},
        {"\xF0\x9F\x8C", U"\uFFFD"},
        {"\xFF", U"\uFFFD"},
    };
    for (const auto& c : cases) EXPECT_EQ(ToCodePoints(c.bytes), c.read) << testing::PrintToString(c.bytes);
}

}  // namespace
}  // namespace Engine
