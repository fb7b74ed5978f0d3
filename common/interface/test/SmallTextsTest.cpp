/*
 * Checks small text controls and one string helper. Frames come at 60 a second, so waits and turns
 * are tested by counting them: 30 frames are half a second. The controls are changed through their
 * fields or setters and read back, mostly after a frame, while the link helper simply turns one
 * string into another.
 */
#include <cmath>

#include "common/interface/display/CrossedText.h"
#include "common/interface/display/ScrollingText.h"
#include "common/interface/display/SimpleWaitWheel.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

using SmallTextsTest = InterfaceTest;

TEST_F(SmallTextsTest, ALineThatIsTooWideRunsInALoop) {
    auto& text = Make<ScrollingText>(*root, "text", {200, 40});
    text.horizontalAlignment = SpriteText::HorizontalAlignment::Center;
    text.spaces = 4;
    text.scrollSpeed = 60;  // a pixel a frame
    text.waitTime = 0.5f;
    const std::string line = "The core of the Milky Way stands high";
    text.SetText(line);
    Frame();
    const float width = text.GetTextWidth(line);
    ASSERT_GT(width, 200);
    EXPECT_EQ(text.Text(), line + "    " + line);
    // MaxShift is one copy plus the gap of four spaces: there the second copy stands where the
    // first began, so the jump back to 0 is not seen.
    EXPECT_NEAR(text.MaxShift(), text.GetTextWidth(text.Text()) - width, 0.1f);
    EXPECT_GT(text.MaxShift(), width);

    Frame(29);
    EXPECT_EQ(text.Shift(), 0) << "it rests for half a second";
    // 51 frames have run after this, 30 of them at rest, which leaves about 20 pixels of movement.
    Frame(21);
    EXPECT_NEAR(text.Shift(), 20, 1.1f);
    Frame(static_cast<int>(text.MaxShift()) - 20);
    EXPECT_EQ(text.Shift(), 0) << "a new round";
    Frame(29);
    EXPECT_EQ(text.Shift(), 0);

    text.designSize.x = 600;
    Frame();
    EXPECT_EQ(text.Text(), line);
    EXPECT_EQ(text.horizontalAlignment, SpriteText::HorizontalAlignment::Center);
}

TEST_F(SmallTextsTest, TheLineThroughATextIsTheDiagonalOfItsBox) {
    auto& crossed = Make<CrossedText>(*root, "price", {0, 30});
    auto& text = Make<SpriteText>(crossed, "Text", {300, 30});
    auto& line = Make<Sprite>(crossed, "Line", {10, 1});
    text.SetBaseCharacterSize(20);
    crossed.SetText("$ 29.90 a year");
    const float width = text.GetTextWidth("$ 29.90 a year");
    EXPECT_FLOAT_EQ(crossed.designSize.x, width);
    // The line is the hypotenuse over the text's width and a height of 24, not the control's 30,
    // and its own x axis has to rise by that slope.
    EXPECT_NEAR(line.designSize.x, std::hypot(width, 24.0f), 0.01f);
    const Engine::Vector3 direction = line.Object().LocalRotation() * Engine::Vector3{1, 0, 0};
    EXPECT_NEAR(direction.y / direction.x, 24 / width, 1e-4f);

    crossed.colorTag = "TextFaint";
    Frame();
    EXPECT_EQ(line.color, text.color);
    // Without this, two colours left at their default would pass too.
    EXPECT_NE(line.color, Engine::Color());
}

TEST_F(SmallTextsTest, AWaitWheelTurnsHalfwayInASecond) {
    auto& wheel = Make<SimpleWaitWheel>(*root, "wheel", {24, 24});
    Frame(30);
    // Half a turn a second is 90 degrees in 30 frames, which takes a hand from pointing up to
    // pointing right.
    const Engine::Vector3 hand = wheel.Object().LocalRotation() * Engine::Vector3{0, 1, 0};
    EXPECT_NEAR(hand.x, 1, 0.03f) << "a quarter, clockwise";
}

TEST(UIUtils, LinksGetTheirColour) {
    const auto red = [](const std::string&) { return Engine::Color{1, 0, 0, 1}; };
    EXPECT_EQ(UIUtils::ColorizeHrefs("See <a href=\"x\">it</a>, a < b", red),
              "See <a href=\"x\"><color=#ff0000ff>it</color></a>, a < b");
    EXPECT_EQ(UIUtils::ColorizeHrefs("plain", red), "plain");
    EXPECT_EQ(UIUtils::ColorizeHrefs("cut <a href", red), "cut <a href");
    EXPECT_EQ(UIUtils::ColorizeHrefs("", red), "");
}

}  // namespace
}  // namespace Tovu::Interface
