/*
 * Checks how Greek letters and raised digits are spelled out for readers of Russian, and two text
 * helpers: search by the beginnings of words, and sizes in bytes.
 */
#include "common/foundation/texts/GreekLetters.h"

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/test/Fixture.h"

namespace Tovu {
namespace {

class GreekLettersTest : public ServicesTest {};

TEST_F(GreekLettersTest, SpellsLettersAndRaisedDigits) {
    Phone().facts.language = "ru";
    EXPECT_EQ(LocalizeGreek("α и β, α, ς"), "Альфа и Бета, Альфа, Сигма");
    // Just the first word is spelled out, so "β²" stays as it is.
    EXPECT_EQ(LocalizeGreekAndSuperscript("α¹ Centauri β²"), "Альфа1 Centauri β²");
    EXPECT_EQ(LocalizeGreekAndSuperscript("Q² ω"), "Q2 ω");
    EXPECT_EQ(LocalizeGreekAndSuperscript("ω") + LocalizeGreekAndSuperscript("α²"), "ОмегаАльфа2");
    EXPECT_EQ(LocalizeGreekAndSuperscript(""), "");
    EXPECT_EQ(ConvertToSuperscript(-12), "⁻¹²");
}

TEST(Extensions, SearchesForTheBeginningsOfWords) {
    const struct {
        const char* text;
        const char* search;
        bool found;
    } cases[] = {{"New York", "yo", true},        {"New York", "ork", false}, {"Нижний Новгород", "НОВ", true},
                 {"Bali (Indonesia)", "(", true}, {"Bali", ".", false},       {"Åre", "å", true},
                 {"banana nana", "nana", true}};
    // In "banana nana" the first match lies inside a word, so the search must go on to the second
    // word.
    for (const auto& [text, search, found] : cases) EXPECT_EQ(SearchFunction(text, search), found) << search;
}

TEST(Extensions, WritesSizes) {
    const std::pair<std::int64_t, const char*> cases[] = {{-5, "0.0 b"},       {1024, "1024.0 b"},
                                                          {1536, "1.5 kb"},    {1048576, "1024.0 kb"},
                                                          {1049600, "1.0 mb"}, {std::int64_t{5} << 40, "5.0 tb"}};
    // A unit changes above 1024, not at it: 1048576 stays "1024.0 kb", while 1049600 is 1.001 mb
    // and shown as "1.0 mb".
    for (const auto& [size, text] : cases) EXPECT_EQ(GetSizeString(size), text);
}

}  // namespace
}  // namespace Tovu
