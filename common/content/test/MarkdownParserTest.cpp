/*
 * Checks the markdown parser against tables of texts and the blocks they must become. Read writes
 * the parsed blocks as one string, so a whole result is compared in one line. The first table is
 * for the cutting into blocks, the second for links and bold words, and the last test for texts of
 * about a million characters.
 */
#include <gtest/gtest.h>

#include <fmt/format.h>

#include "common/content/markdown/MarkdownParser.h"

namespace Tovu::Markdown {
namespace {

// One line a block: "2# Title", "- item", "3. item", and the text of others.
std::string Read(const std::string& text) {
    std::string lines;
    for (const BlockPtr& block : MarkdownParser::Parse(text)) {
        if (const auto* header = dynamic_cast<HeaderBlock*>(block.get())) {
            lines += fmt::format("{}# ", header->Level);
        } else if (const auto* item = dynamic_cast<OrderedListBlock*>(block.get())) {
            lines += fmt::format("{}. ", item->Index);
        } else if (dynamic_cast<UnorderedListBlock*>(block.get())) {
            lines += "- ";
        }
        // The bar ends each block, so an empty one is still seen: "* " gives "- |".
        lines += block->Text + "|";
    }
    return lines;
}

struct Case {
    const char* text;
    const char* blocks;
};

TEST(MarkdownParserTest, CutsATextIntoBlocks) {
    // An indent of three spaces still makes a list item, and four make plain text, as does a
    // seventh #. A number too large for an int becomes 2147483647. A tab goes to the next multiple
    // of four columns, counted in characters: "é" has two bytes in UTF-8 but is followed by three
    // spaces, as "a" is.
    for (const auto& [text, blocks] : std::initializer_list<Case>{
             {"", ""},
             {"  \t \n ", ""},
             {"# Title\nHello", "1# Title|Hello|"},
             {"## Title ##\n\n\nHello", "2# Title|Hello|"},
             {"####### seven", "####### seven|"},
             {"#none", "#none|"},
             {"Intro\n\n- a\n- b\n\n1. one\n2. two", "Intro|- a|- b|1. one|2. two|"},
             {"   + near\n    + far", "- near|+ far|"},
             {"-a", "-a|"},
             {"* \nnext", "- |next|"},
             {"7. seven\nof them\n8. eight", "7. seven|of them|8. eight|"},
             {"99999999999. much", "2147483647. much|"},
             {"one\r\ntwo\rthree\r", "one\ntwo\nthree|"},
             {"a\tb\né\tc\n\x1A", "a   b\né   c|"},
             {"\n\n one \n \n\n\n  two\nthree\n", "one \n\ntwo\nthree|"},
         }) {
        EXPECT_EQ(Read(text), blocks) << text;
    }
}

TEST(MarkdownParserTest, TurnsLinksAndBoldWordsIntoTags) {
    // Double underscores inside an address neither open nor close bold text. A label that is
    // itself written as an address has its "://" replaced by "\x1AP"; an empty label takes the
    // address as it is.
    for (const auto& [text, blocks] : std::initializer_list<Case>{
             {"see [the Moon](http://moon)", "see <a href=\"http://moon\">the Moon</a>|"},
             {"[a [b] c]( <http://x/(y)> 'It\"s <here>' )",
              "<a href=\"http://x/(y)\" title=\"It&quot;s &lt;here&gt;\">a [b] c</a>|"},
             {"[](http://x)", "<a href=\"http://x\">http://x</a>|"},
             {"[http://x](http://y)",
              "<a href=\"http://y\">http\x1AP"
              "x</a>|"},
             {"[no link] (http://x) [open(", "[no link] (http://x) [open(|"},
             {"**two words** __and__ ** none **", "<b>two words</b> <b>and</b> ** none **|"},
             {"**[bold](http://x)**", "<b><a href=\"http://x\">bold</a></b>|"},
             {"- **an** item", "- <b>an</b> item|"},
             {"[t](http://x/a__b__c) and __b__", "<a href=\"http://x/a__b__c\">t</a> and <b>b</b>|"},
             {"__a [t](http://x/b__c) d", "__a <a href=\"http://x/b__c\">t</a> d|"},
             {"__a [t](http://x/b__c) d__", "<b>a <a href=\"http://x/b__c\">t</a> d</b>|"},
         }) {
        EXPECT_EQ(Read(text), blocks) << text;
    }
}

// A parser that looks for an end again and again would take hours for these.
TEST(MarkdownParserTest, TimeGrowsWithTheText) {
    const std::string words(1 << 20, 'x');
    EXPECT_EQ(Read("**" + words + "**"), "<b>" + words + "</b>|");
    EXPECT_EQ(Read("[" + words + "](" + words + ")"), "<a href=\"" + words + "\">" + words + "</a>|");
    for (const char* piece : {"**a ", "__a ", "* _", "[", "[[a]", "[a](", "[a](b '", "(", "<a ", "#", " #", "1"}) {
        // The x in front keeps "#" and "* _" from starting a header or an item; the one behind
        // keeps a last space from ending the text. Each text must come out unchanged.
        std::string text = "x";
        while (text.size() < words.size()) text += piece;
        text += 'x';
        // Compared with == so that a failure prints the piece and not two texts of a megabyte.
        EXPECT_TRUE(Read(text) == text + "|") << piece;
    }
    EXPECT_EQ(Read("a" + std::string(1 << 20, '\n') + "b"), "a\n\nb|");
}

}  // namespace
}  // namespace Tovu::Markdown
