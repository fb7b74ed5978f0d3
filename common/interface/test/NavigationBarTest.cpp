/*
 * Lays out a navigation bar 400 units wide and compares the places and widths of its parts with
 * sums done by hand. The bar makes its left and centre parts from the functions it is given, and
 * the centre's share then depends on the title's alignment and on the parts beside it. Places are
 * measured from the middle of the bar, so its edges are at -200 and 200.
 */
#include "common/interface/panels/NavigationBar.h"

#include "common/interface/display/SpriteText.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

using Alignment = SpriteText::HorizontalAlignment;

class NavigationBarTest : public InterfaceTest {
protected:
    // With a button of 44 points at its left.
    NavigationBar& MakeBar(Alignment titleAlignment) {
        // The title's function refers to titleAlignment, which is gone when MakeBar returns.
        // ForceInit therefore makes the parts here, after all settings they depend on are in
        // place.
        return *root->Object()
                    .Instantiate(
                        [&](Engine::SceneObject& object) {
                            auto& bar = object.Add<NavigationBar>();
                            bar.designSize = {400, 56};
                            bar.forcedScale = 1;
                            bar.leftSpace = 8;
                            bar.leftObject = {"Back", [](Engine::SceneObject& part) {
                                                  part.Add<Control>().designSize = {44, 44};
                                                  part.Get<Control>()->forcedScale = 1;
                                              }};
                            bar.centerObject = {"Title", [&](Engine::SceneObject& part) {
                                                    auto& title = part.Add<SpriteText>();
                                                    title.forcedScale = 1;
                                                    title.horizontalAlignment = titleAlignment;
                                                }};
                            bar.ForceInit();
                        },
                        "Bar")
                    .Get<NavigationBar>();
    }
};

TEST_F(NavigationBarTest, ACentredTitleStaysInTheMiddle) {
    const NavigationBar& bar = MakeBar(Alignment::Center);
    Frame();
    EXPECT_EQ(bar.Object().ChildCount(), 2) << "its parts are made once";
    // The left edge at -200, plus 8 of space and half of the 44 wide button, gives -178.
    EXPECT_EQ(bar.leftControl->Position().x, -178);
    EXPECT_EQ(bar.centerControl->Position().x, 0);
    // The 52 units that the button and its space take are kept free on both sides, which holds the
    // title in the middle.
    EXPECT_EQ(bar.centerControl->Size().x, 400 - 2 * 52);
}

TEST_F(NavigationBarTest, AnotherTitleTakesAllTheRoom) {
    NavigationBar& bar = MakeBar(Alignment::Left);
    Frame();
    // The room from -148 to 200 is 348 wide and has its middle at 26.
    EXPECT_EQ(bar.centerControl->Position().x, 26);
    EXPECT_EQ(bar.centerControl->Size().x, 400 - 52);

    auto& wide = Make(bar, "Menu", {44, 22});
    wide.forcedScale = 2;
    bar.rightControl = &wide;
    Frame();
    // Twice the scale makes the part 88 wide, so its middle is 44 from the right edge, and the
    // title loses the full 88.
    EXPECT_EQ(wide.Position().x, 156);
    EXPECT_EQ(bar.centerControl->Size().x, 400 - 52 - 88) << "a part that a screen puts in counts like its own";
}

}  // namespace
}  // namespace Tovu::Interface
