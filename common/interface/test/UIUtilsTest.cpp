/*
 * Checks that colours and font sizes are applied by tag through a whole tree, hidden objects
 * included, while an object without tags keeps what it had.
 */
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

using UIUtilsTest = InterfaceTest;

const Engine::Color kRed{1, 0, 0, 1};

TEST_F(UIUtilsTest, StylesHiddenObjectsToo) {
    auto& outer = Make<Sprite>(*root, "outer");
    auto& hidden = Make<Sprite>(outer, "hidden");
    auto& text = Make<SpriteText>(hidden, "text");
    // This hides the text below it as well, so two of the tagged objects are out of sight.
    hidden.SetActive(false);
    outer.colorTag = hidden.colorTag = text.colorTag = "Red";
    text.SetCharacterSizeTag("SizeTitle");
    auto& plain = Make<SpriteText>(outer, "plain");
    // Read before the change. The resolver gives 0 for other tags, so a size that is still usual
    // shows that the text was passed over.
    const float usual = plain.BaseCharacterSize();

    UIUtils::ColorizeRecursively(outer.Object(),
                                 [](const std::string& tag) { return tag == "Red" ? kRed : Engine::Color{}; });
    UIUtils::ChangeFontRecursively(outer.Object(), [](const std::string& tag) { return tag == "SizeTitle" ? 33 : 0; });
    EXPECT_EQ(outer.color, kRed);
    EXPECT_EQ(hidden.color, kRed);
    EXPECT_EQ(text.color, kRed);
    EXPECT_EQ(text.BaseCharacterSize(), 33);
    EXPECT_EQ(plain.color, Engine::Color{});
    EXPECT_EQ(plain.BaseCharacterSize(), usual);
}

}  // namespace
}  // namespace Tovu::Interface
