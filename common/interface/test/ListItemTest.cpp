/*
 * Builds single rows by hand and checks how they lay out their texts, side controls, separator,
 * description and pressed mark, then how the names in a whole list agree on one size. MakeRow
 * gives a row the named children it works with and runs a frame before a test changes anything.
 * Most checks read the borders that the row sets on its children, which are distances from its
 * edges. The setters tested here act on these at once, while touches, pictures and the size of
 * characters need further frames.
 */
#include "common/interface/lists/ListItem.h"

#include "common/interface/lists/ImageListItem.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/lists/ListItemDetails.h"
#include "common/interface/templates/Lists.h"
#include "common/interface/templates/Texts.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

class ListItemTest : public InterfaceTest {
protected:
    template <class T = ListItem>
    T& MakeRow() {
        T* row = nullptr;
        root->Object().Instantiate(
            [&](Engine::SceneObject& object) {
                // Only the description and its container are assigned here. The text, the comment
                // and the separator are reached through the row's own members, so the children's
                // names have to stay as they are.
                row = &object.Add<T>();
                row->designSize = {1000, ListItem::Height};
                row->forcedScale = 1;
                row->offset = 12;
                object.Instantiate(MakeText({}), "Text");
                object.Instantiate(MakeText({.sizeTag = "SizeSmall"}), "Comment");
                object.AddChild("Separator").Add<Control>();
                object.AddChild("pressed").Add<Control>();
                row->descriptionContainer = &object.AddChild("Below").Add<Control>();
                const auto build = MakeParagraph({});
                row->description =
                    row->descriptionContainer->Object().Instantiate(build, "Description").template Get<SpriteText>();
            },
            "row");
        Frame();
        return *row;
    }
    Control& MakeSide(float width) { return Make(*root, "side", {width, 24}); }
};

TEST_F(ListItemTest, TextsMakeRoomForTheControlsAtTheirSides) {
    ListItem& row = MakeRow();
    EXPECT_EQ(row.text->borderMin.x, 16);
    EXPECT_EQ(row.text->borderMax.x, 12);
    Control& right = MakeSide(30);
    row.SetRight(&right);
    EXPECT_EQ(row.Object().Find("Right"), &right.Object());
    EXPECT_EQ(right.borderMax.x, 12);
    // 12 of offset, 30 for the control and 2 between it and the text.
    EXPECT_EQ(row.text->borderMax.x, 44);
    EXPECT_EQ(row.comment->borderMax.x, 44);
    right.SetActive(false);
    row.UpdateBorders();
    // Hiding the control takes off only the 12 of the offset. The border does not return to the 12
    // of a row that has no control there.
    EXPECT_EQ(row.text->borderMax.x, 32);
    row.SetRight(&MakeSide(4));
    // 12 + 4 + 2 would be 18, so beside a very narrow control the text keeps a larger distance.
    EXPECT_EQ(row.text->borderMax.x, 24);

    row.SetLeft(&MakeSide(24));
    EXPECT_EQ(row.text->borderMin.x, 64);
    row.SetLeft(nullptr);
    EXPECT_EQ(row.text->borderMin.x, 16);
}

TEST_F(ListItemTest, TextsAreLiteralUnlessTheyNameAColor) {
    ListItem& row = MakeRow();
    // Neither a tag other than the color nor a lone "<" turns on markup, so such names show as
    // they are written.
    row.SetText("<b>1 < 2");
    EXPECT_FALSE(row.text->richText);
    row.SetText("<color=#ff0000>Sun</color>");
    EXPECT_TRUE(row.text->richText);
}

TEST_F(ListItemTest, TheTextRisesAboveAComment) {
    ListItem& row = MakeRow();
    row.SetComment("48 km");
    EXPECT_TRUE(row.comment->Object().IsActive());
    // The text moves up by the height of the comment's characters and 2 points more, and has to
    // stay on one line while it shares the row.
    EXPECT_EQ(row.text->borderMin.y, row.comment->BaseCharacterSize() + 2);
    EXPECT_FALSE(row.text->multiline);
    row.SetComment("");
    EXPECT_FALSE(row.comment->Object().IsActive());
    EXPECT_EQ(row.text->borderMin.y, 0);
    EXPECT_TRUE(row.text->multiline) << "alone it may take two lines";
}

TEST_F(ListItemTest, ADescriptionMakesTheRowHigher) {
    ListItem& row = MakeRow();
    row.emptyDescriptionContainerHeight = 20;
    // No description and an empty one differ: the first adds nothing to the 56, the second opens
    // the container at its empty height of 20.
    row.SetDescription(std::nullopt);
    EXPECT_EQ(row.GetHeightWithDescription(56), 56);
    row.SetDescription("");
    EXPECT_EQ(row.GetHeightWithDescription(56), 76);
    row.SetDescription("Short");
    const float one = row.GetHeightWithDescription(56);
    std::string text;
    for (int i = 0; i < 60; ++i) text += "Longer ";
    row.SetDescription(text);
    // one - 56 is what a single line adds. The long text has to add more than twice as much, which
    // it does only when it takes several lines.
    EXPECT_GT(row.GetHeightWithDescription(56), one + (one - 56)) << "it wraps";
    // The container begins below the 56 points of the row itself.
    EXPECT_EQ(row.descriptionContainer->borderMax.y, 56);
}

TEST_F(ListItemTest, LinesKeepAwayFromTheSides) {
    ListItem& row = MakeRow();
    // This border applies only while no line is drawn below the row. With a line the pressed mark
    // reaches down to 0.
    row.pressedBorderMin = 1;
    const Control& pressed = *row.Object().Find("pressed")->Get<Control>();
    const std::tuple<SeparatorState, float, float> kCases[] = {{SeparatorState::Bordered, 12, 12},
                                                               {SeparatorState::LeftBorder, 12, 0},
                                                               {SeparatorState::RightBorder, 0, 12},
                                                               {SeparatorState::Full, 0, 0}};
    for (const auto& [state, left, right] : kCases) {
        // Starting from None each time makes every case show that the separator comes back and
        // that the pressed mark's border changes both ways.
        row.SetBottomSeparatorState(SeparatorState::None);
        EXPECT_FALSE(row.separator->Object().IsActive());
        EXPECT_EQ(pressed.borderMin.y, 1);
        row.SetBottomSeparatorState(state);
        EXPECT_TRUE(row.separator->Object().IsActive());
        EXPECT_EQ(row.separator->borderMin.x, left);
        EXPECT_EQ(row.separator->borderMax.x, right);
        EXPECT_EQ(pressed.borderMin.y, 0);
    }
}

TEST_F(ListItemTest, APictureKeepsItsProportions) {
    auto& row = MakeRow<ImageListItem>();
    Control& picture = MakeSide(100);
    row.SetLeft(&picture);
    Frame();
    // Setting the picture alone leaves its height at the 24 of MakeSide. Only with needLayout does
    // the row fit it to its own 56 points.
    EXPECT_EQ(picture.designSize.y, 24);
    row.needLayout = true;
    Frame();
    EXPECT_EQ(picture.designSize.y, 56);
}

TEST_F(ListItemTest, DetailsShowTheMarkOfTheirType) {
    auto& details = Make<ListItemDetails>(*root, "details");
    auto& group = Make<Control>(details, "group", {24, 24});
    auto& selectable = Make<Button>(details, "selectable", {48, 40});
    // The types choose from this list by their place in it, and None has no control.
    details.detailsControls = {nullptr, &group, &selectable};
    details.SetCurrentType(ItemDetailsType::SelectableGroup);
    // The details take the size of the mark they show, so that the row can leave the right room
    // for it.
    EXPECT_EQ(details.designSize, (Vector2{48, 40}));
    EXPECT_FALSE(group.Object().IsActive());
    int taps = 0;
    details.SetOnDetailClick([&](Button&) { taps += 1; });
    details.SetOnDetailClick([&](Button&) { taps += 10; });
    selectable.SetMouseControl(true);
    Frame();
    Tap({0, 0});
    // The second handler replaces the first. If both were called, the sum would be 11.
    EXPECT_EQ(taps, 10);

    details.SetCurrentType(ItemDetailsType::None);
    EXPECT_EQ(details.designSize, Vector2{});
    EXPECT_FALSE(details.Object().IsActive());
}

TEST_F(ListItemTest, IsLitOnceTheFingerRestsOnIt) {
    ListItem& row = MakeRow();
    row.SetMouseControl(true);
    const Engine::SceneObject& pressed = *row.Object().Find("pressed");
    Press({0, 0});
    // The light waits for a few frames, so that a finger which only begins to scroll does not make
    // the row flash.
    EXPECT_FALSE(pressed.IsActive());
    Frame(5);
    EXPECT_TRUE(pressed.IsActive());
    // The row reaches 28 points from its middle, so 70 is well outside it.
    MoveTo({0, 70});
    Lift();
    Frame();
    EXPECT_FALSE(pressed.IsActive());
    Tap({0, 0});
    // The finger has already gone before the wait is over. The light comes on after the lift
    // instead and goes out by itself within the next frames.
    EXPECT_TRUE(pressed.IsActive()) << "a quick tap shows as well";
    Frame(5);
    EXPECT_FALSE(pressed.IsActive());
}

TEST_F(ListItemTest, NamesOfOneListShrinkTogether) {
    struct Names : ListControl {
        std::vector<std::string> names;
        std::vector<Control*> spare;

        int ItemCount(int) const override { return static_cast<int>(names.size()); }
        float GetItemSpace(int, int) const override { return 30; }
        Control* CreateItem(int, int) override {
            // Rows are taken from the spare ones first, so the second call of show works with a
            // row that has already had a text and a size.
            if (spare.empty()) return Object().Instantiate(MakeListItem({}), "row").Get<Control>();
            Control* row = spare.front();
            spare.erase(spare.begin());
            return row;
        }
        bool WillItemDestroy(Control& row, int, int) override {
            // Returning false leaves the row alive, and spare holds it until CreateItem hands it
            // out again.
            spare.push_back(&row);
            return false;
        }
    };
    auto& list = Make<Names>(*root, "list", {170, 200});
    const auto show = [&](const std::vector<std::string>& names) {
        list.names = names;
        list.ResetContent();
        Frame();
        for (int i = 0; i < list.ItemCount(0); ++i) {
            // The texts can be set only now, because the rows of the new content exist after the
            // frame and not directly after the reset.
            dynamic_cast<ListItem&>(*list.GetItem(0, i)).SetText(names[static_cast<std::size_t>(i)]);
        }
        // The common size is not there at once: the rows have to measure their texts and then
        // agree.
        Frame(3);
    };
    const auto size = [&](int index) {
        return dynamic_cast<ListItem&>(*list.GetItem(0, index)).text->RealCharacterSize();
    };
    show({"Sun", "Astronomical twilight"});
    // The long name does not fit into a width of 170 at the full size of 16, and the short one has
    // to follow it although it would fit.
    EXPECT_LT(size(1), 16);
    EXPECT_EQ(size(0), size(1));
    show({"Sun"});
    // The second row still exists among the spare ones, but it must no longer hold the size down.
    EXPECT_EQ(size(0), 16) << "the long one has gone";
}

}  // namespace
}  // namespace Tovu::Interface
