/*
 * Checks links inside a text: where they can be touched, which events a tap or a long press
 * raises, and how their colors change. Show builds a text with an analyzer and notes each event
 * with the link's address in one string, so that the order can be compared too. Place turns the
 * measured frame of a link into a point for a touch. Frames must follow the text as it is
 * displayed, after line breaks and reordering, while the links are written in the source text.
 */
#include "common/interface/display/HrefAnalyzer.h"

#include "common/interface/display/SpriteText.h"
#include "common/interface/look/Styles.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/text/TextMesh.h"

namespace Tovu::Interface {
namespace {

class HrefTest : public InterfaceTest {
protected:
    SpriteText& Show(const std::string& value, Engine::Vector2 size) {
        SpriteText& text = Make<SpriteText>(*root, "text", size);
        text.richText = true;
        text.multiline = true;
        text.SetBaseCharacterSize(20);
        // Show may run twice in a test; links then belongs to the later text.
        links = &text.Object().Add<HrefAnalyzer>();
        text.SetText(value);
        const auto note = [this](const std::string& what) {
            return [this, what](SpriteText&, const OpenHrefEventsArg& link) { heard += what + link.href + " "; };
        };
        text.OpenHref.Add(note("open:"));
        text.PressHref.Add(note("press:"));
        text.DownHref.Add(note("down:"));
        text.UpHref.Add(note("up:"));
        Frame();
        return text;
    }
    // The middle of a link's line, from the middle of the screen.
    Engine::Vector2 Place(std::size_t link, std::size_t line) {
        const auto* text = links->Object().Get<SpriteText>();
        const Engine::Vector2 at = links->Hrefs()[link].frames[line].Center();
        // Frames count from the text's upper left corner with y downwards, touches from the
        // screen's middle with y upwards. In a text of 200 x 40, the frame point (20, 10) becomes
        // (-80, 10) from the text's own middle.
        return text->Position() + Engine::Vector2{at.x - text->Size().x / 2, text->Size().y / 2 - at.y};
    }

    HrefAnalyzer* links = nullptr;
    std::string heard;
};

TEST_F(HrefTest, ALinkOverTwoLinesOpensFromBoth) {
    const SpriteText& text = Show("We follow <a href=\"core\">the core of the galaxy</a> all night", {190, 100});
    ASSERT_EQ(links->Hrefs().size(), 1u);
    // Each line that the link runs over has a frame of its own.
    ASSERT_EQ(links->Hrefs()[0].frames.size(), 2u) << text.DisplayString();
    Tap(Place(0, 0));
    EXPECT_EQ(heard, "down:core open:core up:core ");
    heard.clear();
    Tap(Place(0, 1));
    EXPECT_EQ(heard, "down:core open:core up:core ");
    heard.clear();
    Tap(Place(0, 0) - Engine::Vector2{90, 0});  // on "We"
    EXPECT_EQ(heard, "");
}

TEST_F(HrefTest, ALongPressSelectsInsteadOfOpening) {
    const SpriteText& text = Show("<a href=\"moon\">Moon</a>", {200, 40});
    const auto colorOf = [](const char* tag) {
        const Engine::Color color = Engine::Global<Styles>().ColorByKey(tag);
        // Room for the # sign, six digits and the closing zero.
        char written[8];
        std::snprintf(written, sizeof written, "#%02X%02X%02X", static_cast<int>(color.r * 255),
                      static_cast<int>(color.g * 255), static_cast<int>(color.b * 255));
        return "<color=" + std::string(written) + ">Moon</color>";
    };
    EXPECT_EQ(text.DisplayString(), colorOf("HrefColor"));
    Press(Place(0, 0));
    EXPECT_EQ(text.DisplayString(), colorOf("HrefPressed"));
    // 1.6 seconds are long enough for the press event, which comes while the finger is still down.
    Frame(static_cast<int>(1.6 / kFrame));
    EXPECT_EQ(heard, "down:moon press:moon ");
    EXPECT_EQ(text.DisplayString(), colorOf("HrefSelected"));
    Lift();
    Frame();
    // Lifting after a long press raises up without open, and the link keeps its selected color.
    EXPECT_EQ(heard, "down:moon press:moon up:moon ");
    EXPECT_EQ(text.DisplayString(), colorOf("HrefSelected"));
}

TEST_F(HrefTest, NoLinkStaysPressedWhenItsPageCloses) {
    SpriteText& text = Show("<a href=\"moon\">Moon</a>", {200, 40});
    const std::string before = text.DisplayString();
    Press(Place(0, 0));
    EXPECT_NE(text.DisplayString(), before);
    // The page closes under the finger. The link must forget the touch: after the page returns
    // there is no press, open or up, and the color is the one from before.
    text.SetActive(false);
    Lift();
    text.SetActive(true);
    Frame(static_cast<int>(1.6 / kFrame));
    EXPECT_EQ(text.DisplayString(), before);
    EXPECT_EQ(heard, "down:moon ");
}

TEST_F(HrefTest, LinksThatWereCutOffCannotBeTouched) {
    Show("<a href=\"sun\">Sun</a> and a long way behind it <a href=\"moon\">Moon</a>", {120, 24});
    ASSERT_EQ(links->Hrefs().size(), 2u);
    EXPECT_EQ(links->Hrefs()[0].frames.size(), 1u);
    // The box has room for one line. The second link is still listed, but it has no frame and so
    // no place to touch.
    EXPECT_TRUE(links->Hrefs()[1].frames.empty());
}

TEST_F(HrefTest, InsertedLineBreaksMoveWhatFollows) {
    // There is no space between ideographs that a line break could replace.
    const SpriteText& text = Show("天の川の<b>中心</b>が見える<a href=\"x\">今夜</a>", {82, 200});
    const TagProcessing::HrefInfo& link = links->Hrefs()[0];
    EXPECT_EQ(link.frames.size(), 1u) << text.DisplayString();
    EXPECT_NEAR(link.frames[0].width, 40, 1) << "two ideographs of 20 pixels";
    EXPECT_NE(text.DisplayString().find(links->GetColorString(link)), std::string::npos);
    // Now a break falls inside the link: four of its six characters stand on the second line and
    // two on the third.
    Show("天の川の<a href=\"x\">中心が見える</a>今夜", {82, 200});
    const auto& frames = links->Hrefs()[0].frames;
    ASSERT_EQ(frames.size(), 2u);
    EXPECT_NEAR(frames[1].width, 40, 1) << "its end as well, behind the break in it";
}

TEST_F(HrefTest, AHebrewLinkIsTouchedWhereItIsSeen) {
    SpriteText& text = Show("ראה <a href=\"moon\">61 ירח</a> היום", {300, 40});
    const std::string shown = text.TextMesh().Text();
    // The words are put in the order in which they are seen from left to right, while the number
    // 61 keeps its own order. The color tags must enclose the link at its new place.
    EXPECT_TRUE(shown.starts_with("םויה <color=#") && shown.ends_with(">חרי 61</color> האר")) << shown;
    ASSERT_EQ(links->Hrefs()[0].frames.size(), 1u);
    // The last word of the source stands leftmost, so the link begins behind it.
    EXPECT_NEAR(links->Hrefs()[0].frames[0].x, text.GetTextWidth("םויה "), 1);
    EXPECT_NEAR(links->Hrefs()[0].frames[0].width, text.GetTextWidth("חרי 61"), 1);
}

TEST_F(HrefTest, AListenerMayReplaceTheText) {
    SpriteText& text = Show("<a href=\"more\">More</a>", {200, 40});
    // The listener runs while the tap is still being handled, and its SetText removes the very
    // link that the event came from.
    text.OpenHref.Add([](SpriteText& sender, const OpenHrefEventsArg&) { sender.SetText("Here it is"); });
    Tap(Place(0, 0));
    EXPECT_EQ(text.DisplayString(), "Here it is");
    EXPECT_TRUE(links->Hrefs().empty());
}

}  // namespace
}  // namespace Tovu::Interface
