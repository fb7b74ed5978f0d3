/*
 * Checks the reader and writer of .strings tables, which hold entries of the form "key" = "value";
 * with comments between them. Most tests read a short text and compare all entries in order, or
 * the exact message of the error. The last two cover the character reader and its helpers for
 * numbers, words and lines.
 */
#include "common/foundation/texts/StringList.h"

#include <gtest/gtest.h>

#include "common/foundation/texts/StringHelper.h"
#include "common/foundation/texts/StringReader.h"

namespace Tovu {
namespace {

using Items = std::vector<StringList::Item>;

// Copies the entries, as the list itself ends with this function.
Items Read(std::string_view text) {
    const StringList list = StringList::Read(text);
    return {list.begin(), list.end()};
}

TEST(StringList, ReadsEntriesBetweenCommentsAndStraySigns) {
    // A lone "\r" ends the line comment; otherwise the entry would be swallowed by the title.
    EXPECT_EQ(Read("// a title\r\"a\"=\"1\";"), (Items{{"a", "1"}}));
    EXPECT_EQ(Read("// a title\n;;\"a\" /*/ = \"x\" */ =\u00A0\"1\"; \"b\"=\"two\nlines\";\"\"; // end"),
              (Items{{"a", "1"}, {"b", "two\nlines"}}));
    for (const char* text : {"", ";;", " // only a comment", "/* not closed"}) EXPECT_EQ(Read(text), Items()) << text;
}

TEST(StringList, ReadsEscapes) {
    EXPECT_EQ(Read(R"("a" = "\"\'\/\\\b\f\n\r\t";)"), (Items{{"a", "\"'/\\\b\f\n\r\t"}}));
    EXPECT_EQ(Read(R"("a" = "\u00e9\U00E9 \uD83D\uDE00 \uD83D";)"), (Items{{"a", "\u00E9\u00E9 \U0001F600 \uFFFD"}}));
}

TEST(StringList, ALaterTextWinsUnlessItIsEmpty) {
    // The empty text leaves "1" in place, and "b" takes the value 3 but keeps its position.
    EXPECT_EQ(Read(R"("a"="1"; "b"="2"; "a"=""; "b"="3";)"), (Items{{"a", "1"}, {"b", "3"}}));
}

TEST(StringList, SaysWhatIsWrongAndWhere) {
    // Positions are line and column from zero, so x after two line breaks and four spaces is at
    // (2:4). A character beyond U+FFFF takes two columns, which puts the x of the second case at 9
    // and not 8. The message about an unknown escape counts lines from one.
    const struct {
        const char* text;
        const char* message;
    } cases[] = {
        {"\"a\"=\"1\";\n\n    x", "Invalid token found at (2:4)"},
        {"/* \U0001F600 */ x", "Invalid token found at (0:9)"},
        {"\n /x", "Invalid comment token at (1:1)"},
        {R"("a"="1" "2";)", "Invalid definition found at: (0:8)"},
        {R"("a"=;)", "Incomplete definition at: (0:4)"},
        {R"("a";)", R"(Single text without valid assignment found: "a")"},
        {R"("a" "b";)", "Missing identity operator"},
        {R"("a"=="b";)", "Double identity operator found"},
        {R"(""="b";)", "Empty assignment found"},
        {R"("a"="b")", "Missing value for key at the end of the file"},
        {R"("a")", "Missing definition for key at the of the file"},
        {R"("a"="bc)", R"(Unexpected end of file while reading a string: "bc")"},
        {"\n\"a\"=\"\\q\";", "Unknown escape combination: q at line 2"},
        {R"("a"="\u00e";)", "Invalid escape definition of Unicode character: \""},
    };
    for (const auto& [text, message] : cases) {
        try {
            StringList::Read(text);
            // Reached when nothing was thrown; without it, a faulty text that is accepted would
            // pass.
            ADD_FAILURE() << text << " was read";
        } catch (const StringList::FormatError& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

TEST(StringList, ReadsBackWhatItWrites) {
    StringList list;
    // Holds characters that need an escape, and a slash, which must come back unchanged too.
    list.Add("a\\b", "say \"yes\"\nor \t\b\f\r no/maybe");
    list.Add("gone", "x");
    list.Add("c", "\u65E5\u98DF");
    EXPECT_TRUE(list.Remove("gone"));
    EXPECT_FALSE(list.Remove("gone"));
    EXPECT_EQ(list.GetKeys(), (std::vector<std::string>{"a\\b", "c"}));
    EXPECT_EQ(*list.Find("c"), "\u65E5\u98DF");
    EXPECT_NE(list.ToString().find(R"(say \"yes\"\nor)"), std::string::npos);
    EXPECT_EQ(Read(list.ToString()), Items(list.begin(), list.end()));
}

TEST(StringHelper, ReadsNumbersAndWords) {
    StringReader reader(" -1.5e3;12+x;caf\u00E9 1");
    std::string number, integer, word;
    // Puts the reader on the leading space. The helpers start behind the current character: the
    // number ends on ";", and the integer begins after it.
    reader.ReadNext();
    StringHelper::ReadDecimalNumberChars(reader, number);
    // Takes digits and signs wherever they stand, hence "12+", and stops on the x.
    StringHelper::ReadIntegerNumberChars(reader, integer);
    EXPECT_EQ(reader.CurrentChar(), U'x');
    // Moves from the x to the ";", which the word helper then leaves behind.
    reader.ReadNext();
    StringHelper::ReadKeywordChars(reader, word);
    EXPECT_EQ(number + "|" + integer + "|" + word, "-1.5e3|12+|caf\u00E9");
}

TEST(StringReader, ReadsLinesOfAnyEnd) {
    StringReader reader("one\r\n\ntwo\rthree");
    std::vector<std::string> lines;
    while (auto line = reader.ReadLine()) lines.push_back(*line);
    // "\r\n" is one line end and "\r" alone is one too, while the empty line between two ends is
    // kept.
    EXPECT_EQ(lines, (std::vector<std::string>{"one", "", "two", "three"}));
    EXPECT_TRUE(reader.IsEof());
}

}  // namespace
}  // namespace Tovu
