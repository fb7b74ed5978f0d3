/*
 * Checks that ReadingOrder gives a line as it shows on the screen, and where the caret stands for
 * each character.
 */
#include "engine/text/ReadingOrder.h"

#include <gtest/gtest.h>

#include "engine/base/Utf8.h"

namespace Engine {
namespace {

TEST(ReadingOrder, TheCaretStandsWhereTheNextLetterShows) {
    const struct {
        const char32_t* line;
        const char32_t* shown;
        std::vector<int> carets;  // in front of each character, and behind the last one
    } cases[] = {
        {U"", U"", {0}},
        {U"ab", U"ab", {0, 1, 2}},
        {U"אב", U"בא", {2, 1, 0}},
        {U"ab גד", U"ab דג", {0, 1, 2, 5, 4, 3}},
        {U"(א)", U"(א)", {3, 2, 1, 0}},
        {U"שָׁל", U"לשָׁ", {4, 4, 4, 1, 0}},
        {U"א 👍🏽", U"👍🏽 א", {4, 3, 2, 2, 0}},
    };
    for (const auto& [line, shown, carets] : cases) {
        SCOPED_TRACE(ToUtf8(line));
        const ReadingOrder order(line);
        EXPECT_EQ(order.Shown(), shown);
        // There is one caret more than characters. In the fourth case it goes 0, 1, 2, then jumps
        // to 5 and comes back to 3, as the Hebrew letters show from right to left.
        for (std::size_t i = 0; i < carets.size(); ++i) EXPECT_EQ(order.Caret(i), carets[i]);
    }
}

}  // namespace
}  // namespace Engine
