/*
 * Checks that the block templates exist for each kind of markdown and that rows made from them
 * have the right height and working links. MakeRow runs the whole path: text is parsed into
 * blocks, the first block picks a template, and the row takes the block's text and then a width.
 * Templates must be registered before a row is made, which SetUp does.
 */
#include "common/content/markdown/InfoBlock.h"
#include "common/foundation/test/LogCapture.h"
#include "common/screens/test/ScreensFixture.h"

namespace Tovu::Interface::NewsFeed {
namespace {

using BlockProvider::TemplateType;

class InfoBlockTest : public ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        RegisterBlockTemplates();
    }
    InfoBlock& MakeRow(const std::string& text) {
        const Markdown::Blocks blocks = Markdown::MarkdownParser::Parse(text);
        InfoBlock& row = *BlockProvider::Create(*blocks.at(0), TemplateType::NewsFeed, root->Object());
        // The text goes in before the width, since the height follows from the lines it breaks
        // into at 312.
        row.Init(*blocks[0]);
        row.UpdateSize(312);
        return row;
    }
};

TEST_F(InfoBlockTest, EachKindHasATemplateInEachFamily) {
    for (const auto& [text, name] : {std::pair("a", "TextBlock"),
                                     {"## a", "HeaderBlock2"},
                                     {"###### a", "HeaderBlock6"},
                                     {"- a", "UnorderedListBlock"},
                                     {"4. a", "OrderedListBlock"}}) {
        const Markdown::Blocks blocks = Markdown::MarkdownParser::Parse(text);
        EXPECT_EQ(BlockProvider::TemplateName(*blocks[0]), name);
        for (const auto type : {TemplateType::NewsFeed, TemplateType::InfoCard, TemplateType::Quizzes}) {
            EXPECT_TRUE(BlockProvider::Create(*blocks[0], type, root->Object())) << name;
        }
    }
    EXPECT_EQ(BlockProvider::TemplatePrefix(TemplateType::Quizzes), "Templates/Interface/Quizzes/Blocks");

    const LogCapture log;
    // A block of no known kind gives null and one error in the log.
    const Markdown::IBlock unknown("?");
    EXPECT_EQ(BlockProvider::Create(unknown, TemplateType::NewsFeed, root->Object()), nullptr);
    EXPECT_EQ(log.Errors().size(), 1u);
    const Markdown::HeaderBlock seventh("?", 7);
    EXPECT_EQ(BlockProvider::Create(seventh, TemplateType::NewsFeed, root->Object()), nullptr);
    EXPECT_EQ(log.Errors().size(), 1u) << "a level that nobody has drawn is no mistake";
}

TEST_F(InfoBlockTest, RowsAreAsHighAsTheirTexts) {
    const float line = MakeRow("one").TextHeight();
    EXPECT_GT(line, 20);
    const std::string words = "many words that do not fit into one line of a small screen, however one turns them";
    // Two lines at least, with 2 units of tolerance.
    EXPECT_GE(MakeRow(words).TextHeight(), 2 * line - 2);
    EXPECT_EQ(MakeRow("- ").TextHeight(), 0);

    InfoBlock& item = MakeRow("3. three");
    const auto& number = *GetChild<SpriteText>(item, "Marker");
    EXPECT_EQ(number.Text(), "3.");
    item.SetTopSpace(12);
    EXPECT_NEAR(item.TextHeight(), line + 12, 2);
    // The top space must push marker and text down alike, so their borders agree.
    EXPECT_EQ(number.borderMax.y, item.text->borderMax.y);
}

TEST_F(InfoBlockTest, LinksShowWhatTheyAreAndOpenWhatTheySay) {
    // The label is an address itself and differs from the target, whose double underscores must
    // not turn into bold tags on the way.
    InfoBlock& row = MakeRow("[http://moon](http://moon/a__b__c)");
    std::string opened;
    row.OpenHref.Add([&](SpriteText&, const OpenHrefEventsArg& link) { opened = link.href; });
    row.SetActive(true);
    Frame(2);
    EXPECT_NE(row.text->DisplayString().find("http://moon"), std::string::npos);
    // Position is the middle of the text, so half the width is taken off and 20 added to hit the
    // label near its left end.
    Tap({row.text->Position().x - row.text->Size().x / 2 + 20, row.text->Position().y});
    EXPECT_EQ(opened, "http://moon/a__b__c");
}

}  // namespace
}  // namespace Tovu::Interface::NewsFeed
