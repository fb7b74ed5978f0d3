/*
 * Checks that laying out an interface that has come to rest allocates no memory. A table pairs a
 * name with a template for each kind of element. The loop builds each one under the root, lets it
 * settle for three frames and compares the allocation count before and after one more layout of
 * the whole tree.
 */
#include "common/interface/display/HrefAnalyzer.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/lists/ListItem.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Fields.h"
#include "common/interface/templates/Lists.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Sliders.h"
#include "common/interface/templates/Switches.h"
#include "common/interface/templates/Texts.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/base/test/AllocationCount.h"

namespace Tovu::Interface {
namespace {

// Rests in the middle of its rows.
struct StillRows : ListControl {
    StillRows() {
        designSize = {300, 500};
        // The view is 500 high and the position is ten times that, so the list doesn't rest at its
        // start.
        ScrollToPos(5000, false, false);
    }
    int ItemCount(int) const override { return 1000; }
    float GetItemSpace(int, int) const override { return ListItem::Height; }
    Control* CreateItem(int, int) override {
        return Object().Instantiate(MakeListItem({.text = "Sunrise", .icon = "sunrise"}), "row").Get<Control>();
    }
};

using SteadyLayoutTest = InterfaceTest;

TEST_F(SteadyLayoutTest, TakesNoMemory) {
    const std::pair<const char*, Engine::Template> kKinds[] = {
        {"text", MakeText({.text = "Golden hour at 21:04"})},
        {"paragraph", MakeParagraph({.text = "The core of the Milky Way clears the ridge at 23:48"})},
        {"label", MakeLabel({.text = "21:29"})},
        {"running", MakeScrollingText({.text = "Aoraki Mackenzie International Dark Sky Reserve"})},
        {"crossed", MakeCrossedText({.text = "$29.90"})},
        {"field", MakeField({.placeholder = "Place", .icon = "search", .hasClearButton = true})},
        {"box", MakeBox({})},
        {"icon", MakeIcon({.picture = "sunrise"})},
        {"button", MakeButton({.text = "Save"})},
        {"text button", MakeTextButton({.text = "Tonight", .picture = "chevronRight"})},
        {"check box", MakeCheckBox({.text = "Sun"})},
        {"switcher", MakeSwitcher()},
        {"switcher of two", MakeTwoLabelSwitcher({.left = "Metres", .right = "Feet"})},
        {"tabs", MakeTabs({.texts = {"Sun", "Moon", "Milky Way"}})},
        {"slider", MakeSlider()},
        {"range slider", MakeRangeSlider()},
        {"moon", MakeMoonPhase(48)},
        {"list", [](Engine::SceneObject& object) { object.Add<StillRows>(); }},
        {"title bar", MakeTitleBar({.title = "Reminders", .right = "share", .isTopmost = true})},
        {"links",
         [](Engine::SceneObject& object) {
             MakeParagraph({})(object);
             object.Add<HrefAnalyzer>();
             object.Get<SpriteText>()->richText = true;
             // The text comes last, when the analyzer is in place and rich text is already on.
             object.Get<SpriteText>()->SetText("Open <a href=\"moon\">the Moon</a>");
         }},
    };
    // One element lives at a time, so a failure concerns the named kind alone, and EXPECT lets the
    // loop go on to the next.
    for (const auto& [name, build] : kKinds) {
        Engine::SceneObject& object = root->Object().Instantiate(build, name);
        // What an element allocates while it is built and first laid out falls into these frames,
        // before the count is read.
        Frame(3);
        const long before = Engine::AllocationCount();
        root->Layout(nullptr);
        // A counter that doesn't count would stay at 0 and let the comparison below pass for
        // nothing.
        ASSERT_GT(before, 0);
        EXPECT_EQ(Engine::AllocationCount(), before) << name;
        object.Destroy();
    }
}

}  // namespace
}  // namespace Tovu::Interface
