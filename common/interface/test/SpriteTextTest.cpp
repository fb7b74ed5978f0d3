/*
 * Checks what a text control makes of a string before it is drawn. Show makes a control, sets it
 * up, gives it the text and runs a frame. The tests then compare three stages: Text is the string
 * as given or looked up, DisplayString has the capitals, the line breaks and the dots of a cut,
 * and the string in TextMesh is also turned for scripts read from the right. Widths depend on the
 * font, so they are mostly checked against bounds.
 */
#include "common/interface/display/SpriteText.h"

#include "common/interface/test/InterfaceFixture.h"
#include "engine/text/TextMesh.h"

namespace Tovu::Interface {
namespace {

using Engine::Vector2;

class SpriteTextTest : public InterfaceTest {
protected:
    SpriteText& Show(const std::string& text, Vector2 size, const std::function<void(SpriteText&)>& set = {}) {
        SpriteText& control = Make<SpriteText>(*root, "text", size);
        // The setup comes after the default size, so that it can choose another, and before the
        // text, so that SetText already finds it.
        control.SetBaseCharacterSize(20);
        if (set) set(control);
        control.SetText(text);
        Frame();
        return control;
    }
};

TEST_F(SpriteTextTest, ShowsATextThatFitsAsItIs) {
    SpriteText& text = Show("Moonrise", {300, 40});
    EXPECT_EQ(text.DisplayString(), "Moonrise");
    EXPECT_EQ(text.TextMesh().Text(), "Moonrise");
    EXPECT_GT(text.RealTextWidth(), 40);
    EXPECT_LT(text.RealTextWidth(), 160);
}

TEST_F(SpriteTextTest, TitlesMayStandInCapitals) {
    const SpriteText& text = Show("Dämmerung", {300, 40}, [](SpriteText& made) { made.inCapitals = true; });
    EXPECT_EQ(text.DisplayString(), "DÄMMERUNG");
    EXPECT_EQ(text.Text(), "Dämmerung");
}

TEST_F(SpriteTextTest, ItsLinesBeginOrEndAtTheControlsEdge) {
    using Alignment = SpriteText::HorizontalAlignment;
    for (const auto& [alignment, place] :
         {std::pair{Alignment::Left, -150.0f}, {Alignment::Center, 0.0f}, {Alignment::Right, 150.0f}}) {
        SpriteText& text =
            Show("Moonrise", {300, 40}, [&, side = alignment](SpriteText& t) { t.horizontalAlignment = side; });
        // The control is 300 wide around its centre, which puts its edges at -150 and 150.
        EXPECT_EQ(text.TextMesh().Object().LocalPosition().x, place);
        // The cast needs both enums to give the same values to the same sides.
        EXPECT_EQ(text.TextMesh().Anchor(), static_cast<Engine::TextAlignment>(alignment));
    }
}

TEST_F(SpriteTextTest, AChosenFontStaysWithAnotherSize) {
    SpriteText& text = Make<SpriteText>(*root, "text");
    const Engine::Font& chosen = Engine::Global<Engine::Fonts>().Find("Inter Medium");
    text.font = &chosen;
    text.SetCharacterSizeTag("SizeTitle");
    EXPECT_EQ(text.font, &chosen);
}

TEST_F(SpriteTextTest, HebrewReadsFromTheRightLineByLine) {
    const std::string words = "ירח (מלא) 61";
    SpriteText& text = Show(words, {300, 40});
    EXPECT_EQ(text.Text(), words);
    // The line is turned round for drawing from left to right, but the digits keep their order and
    // the brackets are mirrored, so that they still enclose the word.
    EXPECT_EQ(text.TextMesh().Text(), "61 (אלמ) חרי");
    SpriteText& lines = Show("ירח מלא", {45, 100}, [](SpriteText& made) { made.multiline = true; });
    // Lines are broken before they are turned. The other way round, the second word would stand in
    // the first line.
    EXPECT_EQ(lines.TextMesh().Text(), "חרי\nאלמ");
}

TEST_F(SpriteTextTest, HebrewLettersKeepTheirTags) {
    // Tags travel with their letters. Where turning tears a span apart, as with the number inside
    // the italics, the pieces get a pair of tags each, and a colour left open over a line break is
    // closed in both lines. Text without Hebrew stays as it is, even with an open tag.
    const std::pair<const char*, const char*> cases[] = {
        {"<color=red>Moon</color> <b>61", "<color=red>Moon</color> <b>61"},
        {"<b>אב</b> ג", "ג <b>בא</b>"},
        {"see <i>אב <size=12>12</size></i> (ג)", "see (ג) <i><size=12>12</size></i><i> בא</i>"},
        {"אב <color=#ff800080>גד\nהו", "<color=#ff800080>דג</color> בא<color=#ff800080>\nוה</color>"},
    };
    for (const auto& [text, shown] : cases) {
        SpriteText& control = Show(text, {300, 100}, [](SpriteText& made) { made.richText = made.isSimple = true; });
        EXPECT_EQ(control.TextMesh().Text(), shown);
    }
}

TEST_F(SpriteTextTest, CutsOneLineThatIsTooWide) {
    SpriteText& text = Show("Astrophotography", {100, 40});
    ASSERT_TRUE(text.DisplayString().ends_with("...")) << text.DisplayString();
    EXPECT_TRUE(std::string("Astrophotography").starts_with(text.DisplayString().substr(0, 4)));
    EXPECT_LE(text.RealTextWidth(), 100);
    // One more letter would not fit.
    const std::size_t kept = text.DisplayString().size() - 3;
    EXPECT_GT(text.GetTextWidth(std::string("Astrophotography").substr(0, kept + 1) + "..."), 100);
}

TEST_F(SpriteTextTest, CutsNoLetterInHalves) {
    const std::string letter = "பா";  // a consonant and its vowel
    std::string name;
    for (int i = 0; i < 20; ++i) name += letter;
    // Thirty widths, one point apart, let the cut fall at different places.
    for (float width = 60; width < 90; ++width) {
        const std::string shown = Show(name, {width, 40}).DisplayString();
        ASSERT_TRUE(shown.ends_with("..."));
        // The letter is two code points of three bytes, six in all, so a remainder of 3 would be a
        // consonant that has lost its vowel.
        EXPECT_EQ((shown.size() - 3) % letter.size(), 0u) << shown;
    }
}

TEST_F(SpriteTextTest, ShrinksBeforeItCuts) {
    const auto setup = [](SpriteText& text) {
        text.multiline = true;
        text.SetBaseCharacterSize(14);
        text.minCharacterSize = 12;
    };
    const std::string words = "The core of the Milky Way stands high above the southern horizon tonight";
    SpriteText& cut = Show(words, {120, 40}, setup);
    // Even at the smallest size the words need more than the two lines of 15 that fit into 40, so
    // shrinking stops there and the rest is cut.
    EXPECT_EQ(cut.RealCharacterSize(), 12);
    EXPECT_TRUE(cut.DisplayString().ends_with("..."));
    cut.SetRealCharacterSize(11);
    // The minimum also holds for a size that is set directly.
    EXPECT_EQ(cut.RealCharacterSize(), 12);

    SpriteText& shrunk = Show("Milky Way", {120, 15.5f}, setup);  // a line of 14 points is 17 high, one of 12 is 15
    EXPECT_LT(shrunk.RealCharacterSize(), 14);
    EXPECT_EQ(shrunk.DisplayString(), "Milky Way");

    shrunk.designSize.y = 60;
    Frame();
    EXPECT_EQ(shrunk.RealCharacterSize(), 14) << "with more room it begins anew";
}

TEST_F(SpriteTextTest, WritesLineBreaksInPlaceOfSpaces) {
    SpriteText& text = Show("Golden hour begins", {120, 200}, [](SpriteText& t) { t.multiline = true; });
    EXPECT_EQ(text.DisplayString(), "Golden hour\nbegins");
    SpriteText& ideographs = Show("天の川の中心が見える", {70, 200}, [](SpriteText& t) { t.multiline = true; });
    // Between ideographs a break is inserted and the string grows, whereas above it takes the
    // place of a space and the length stays the same.
    EXPECT_GT(ideographs.DisplayString().size(), ideographs.Text().size()) << "nothing there to replace";
}

TEST_F(SpriteTextTest, TheHeightFollowsATextWithoutALimit) {
    SpriteText& text = Show("Golden hour begins", {120, 10}, [](SpriteText& t) {
        t.multiline = true;
        t.hasVerticalLimit = false;
    });
    EXPECT_EQ(text.DisplayString(), "Golden hour\nbegins");
    EXPECT_EQ(text.Size().y, text.designSize.y);
    // The control has grown from 10 to the height of its two lines.
    EXPECT_GT(text.Size().y, 40);
}

TEST_F(SpriteTextTest, TheHeightMayFollowWhatFits) {
    const SpriteText& text = Show("Golden\thour begins", {130, 300}, [](SpriteText& t) {
        t.multiline = t.shouldResizeToFit = true;
        t.tabSize = 2;
    });
    EXPECT_EQ(text.DisplayString(), "Golden  hour\nbegins");
    // Here the control gives up room instead, from 300 down to its two lines.
    EXPECT_LT(text.designSize.y, 60);
}

TEST_F(SpriteTextTest, LooksUpItsTagAtCreation) {
    // A tag replaces the whole text, including the words around it. An unknown one shows its bare
    // name, and without the closing percent signs it is ordinary text.
    const std::pair<const char*, const char*> kCases[] = {
        {"%%COORDINATES_ALERT_LATITUDE*alerts%%", "Latitude"},
        {"Here: %%COORDINATES_ALERT_LATITUDE*alerts%%!", "Latitude"},
        {"%%NO_SUCH_TAG%%", "NO_SUCH_TAG"},
        {"%%COORDINATES_ALERT_LATITUDE*alerts", "%%COORDINATES_ALERT_LATITUDE*alerts"},
        {"100 % Moon", "100 % Moon"},
    };
    for (const auto& [written, shown] : kCases) {
        SpriteText* text = nullptr;
        root->Object().Instantiate(
            [&, tag = written](Engine::SceneObject& object) {
                text = &object.Add<SpriteText>();
                // The tag is set inside the callback, while the object is still being created, for
                // that is when it is looked up.
                text->SetText(tag);
            },
            "text");
        EXPECT_EQ(text->Text(), shown);
    }
}

TEST_F(SpriteTextTest, ASimpleTextGivesItsControlItsSize) {
    SpriteText& text = Make<SpriteText>(*root, "text");
    text.isSimple = true;
    text.SetText("21:29");
    // No frame runs in this test: the width has to be right as soon as SetText returns.
    const float width = text.designSize.x;
    EXPECT_GT(width, 0);
    text.SetText("21:29:30");
    EXPECT_GT(text.designSize.x, width);
}

TEST_F(SpriteTextTest, AnExpectedWidthIsWholePixels) {
    SpriteText& text = Show("Golden hour begins", {500, 200}, [](SpriteText& t) { t.multiline = true; });
    EXPECT_EQ(text.DisplayString(), "Golden hour begins");
    text.SetExpectedWidth(120);
    EXPECT_EQ(text.DisplayString(), "Golden hour\nbegins");
    // A height of 30 holds one line at size 20, so the second is cut off.
    text.SetExpectedWidthAndHeight(120, 30);
    EXPECT_TRUE(text.DisplayString().ends_with("...")) << "no room for a second line";
}

TEST_F(SpriteTextTest, ShowsNothingWithoutRoomOrFont) {
    EXPECT_EQ(Show("Moon", {100, 0}).DisplayString(), "");
    EXPECT_EQ(Show("Moon", {-5, 40}).DisplayString(), "");
    SpriteText& fontless = Show("Moon", {100, 40}, [](SpriteText& t) { t.font = nullptr; });
    EXPECT_EQ(fontless.DisplayString(), "");
    // Measuring has to cope with a missing font as well, and gives zero.
    EXPECT_EQ(fontless.GetTextSizeSimple("Moon"), (Vector2{0, 0}));
}

}  // namespace
}  // namespace Tovu::Interface
