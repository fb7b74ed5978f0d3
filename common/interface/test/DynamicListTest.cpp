/*
 * Checks a scrolling list that gets its rows from a provider and reports taps to a delegate.
 * Content plays both parts: it answers where rows lie and how long they are, makes their controls,
 * and notes the taps in a string. The tests change its row height or displacement between frames
 * and check where the list comes to rest. Scroll positions are points from the beginning of the
 * content, and dragging upwards increases them.
 */
#include "common/interface/lists/DynamicList.h"

#include <string>
#include <utility>

#include <fmt/format.h>

#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

// Two sections of ten rows below headers of 40 points.
struct Content : IListProvider, IListDelegate {
    DynamicList* owner = nullptr;
    Engine::SceneObject* shelf = nullptr;
    float row = 100;
    float displacement = 0;
    std::string taps;

    void SetOwner(DynamicList& list) override { owner = &list; }
    int SectionCount() const override { return 2; }
    int ItemCount(int) const override { return 10; }
    float TotalSpace() const override { return 2 * SectionSpace(); }
    float SectionSpace() const { return 40 + 10 * row; }
    float GetSpace(int, int index) const override { return index < 0 ? 40 : row; }
    // An index below 0 means the section's header. With rows of 100, row 2 of section 0 begins at
    // 40 + 200 = 240, and section 1 begins at 1040.
    float GetOffset(int section, int index) const override {
        return static_cast<float>(section) * SectionSpace() + (index < 0 ? 0 : 40 + static_cast<float>(index) * row);
    }
    // Hands the displacement out once and resets it, or the same shift would be added again in
    // each frame.
    float GetDisplacement() override { return std::exchange(displacement, 0); }

    Control* Make(const std::string& name, float height) const {
        auto& made = shelf->AddChild(name).Add<Control>();
        made.forcedScale = 1;
        made.designSize = {500, height};
        return &made;
    }
    Control* CreateHeader(int section) override { return Make(fmt::format("h{}", section), 40); }
    // The control is 60 high in a row of 100, which leaves a gap of 40 below it for the taps
    // beside.
    Control* CreateItem(int section, int index) override { return Make(fmt::format("{}.{}", section, index), 60); }
    bool WillHeaderDestroy(Control&, int) override { return true; }
    // Returning false keeps the control alive in the provider's hands. It must leave the list, so
    // it moves to the inactive shelf, where it isn't shown.
    bool WillItemDestroy(Control& control, int, int) override {
        control.Object().SetParent(*shelf);
        return false;
    }

    void OnItemClick(int section, int index) override { taps += fmt::format("{}.{} ", section, index); }
    void OnHeaderClick(int section) override { taps += fmt::format("h{} ", section); }
    void OnBesideClick() override { taps += "beside "; }
};

class DynamicListTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        content.shelf = &root->Object().AddChild("shelf");
        content.shelf->SetActive(false);
        list = &Make<DynamicList>(*root, "list", {500, 500});
        list->SetMouseControl(true);
        list->discreteMagnet = false;
    }
    // The distance of a row's beginning from the list's.
    float PlaceOf(const char* row) const {
        const auto& control = *list->Object().Find(row)->Get<Control>();
        // The list is centred and 500 high, so its upper edge is at 250. The row's upper edge is
        // half its height above its position.
        return 250 - control.Position().y - control.Size().y / 2;
    }

    Content content;
    DynamicList* list = nullptr;
};

TEST_F(DynamicListTest, IsEmptyWithoutAProvider) {
    Frame();
    Tap({0, 0});
    // Even without rows the list has one child.
    EXPECT_EQ(list->Object().ChildCount(), 1);
    list->SetProvider(content);
    EXPECT_EQ(content.owner, list);
    Frame();
    // The rows at 40, 140, 240, 340 and 440 begin within the 500 points; the header isn't counted.
    EXPECT_EQ(list->VisibleItems().size(), 5u);
}

TEST_F(DynamicListTest, ShowsTheRowsOfItsProviderInTheirOwnSize) {
    list->SetProvider(content);
    list->SetDelegate(content);
    Frame();
    EXPECT_EQ(PlaceOf("0.2"), 240);
    EXPECT_EQ(list->GetItem(0, 2)->Size().y, 60);
    // 240 is 10 points below the upper edge, on the header. The next two taps are 270 and 320
    // points down: inside row 2, which covers 240 to 300, and in the gap behind it.
    Tap({0, 240});
    Tap({0, 250 - 270});
    Tap({0, 250 - 320});  // between two rows
    EXPECT_EQ(content.taps, "h0 0.2 beside ");

    list->ScrollToPos(300, false, false);
    Frame();
    EXPECT_EQ(content.shelf->Find("0.0")->Parent(), content.shelf) << "the provider keeps it";
}

TEST_F(DynamicListTest, ContentThatMovesTakesAGlideWithIt) {
    list->SetProvider(content);
    Frame();
    list->ScrollToPos(100, true, false);
    Frame(14);
    const double before = list->ScrollPosition();
    content.displacement = 5;
    Frame();
    // 15 frames are a quarter of a second, and the glide closes its distance at a rate of 4 a
    // second, hence exp(-1). The 5 points are added at once, and the target moves along from 100
    // to 105.
    EXPECT_NEAR(list->ScrollPosition(), 5 + 100 * (1 - std::exp(-1.0)), 1e-3);
    EXPECT_GT(list->ScrollPosition(), before + 5);
    Frame(100);
    EXPECT_EQ(list->ScrollPosition(), 105);
}

TEST_F(DynamicListTest, ANewLengthMovesItOnceToWhereItMayRest) {
    list->SetProvider(content);
    Frame();
    list->ScrollToPos(1e6, false, false);
    content.row = 50;
    Frame();
    // The content is now 2 * (40 + 10 * 50) = 1080 long, and the last position still fills the
    // list's 500 points.
    EXPECT_EQ(list->ScrollPosition(), 2 * 540 - 500);

    list->discreteMagnet = true;
    content.row = 60;
    Frame();
    EXPECT_EQ(list->ScrollPosition(), 40) << "its first item";
    // 200 isn't the beginning of a row (they begin at 160 and 220). It stays, because the magnet
    // acted on the change of length and not in each later frame.
    list->ScrollToPos(200, false, false);
    Frame(10);
    EXPECT_EQ(list->ScrollPosition(), 200);
}

TEST_F(DynamicListTest, ANewLengthTakesNothingFromUnderTheFinger) {
    list->SetProvider(content);
    Frame();
    Press({0, 0});
    MoveTo({0, 20});
    content.row = 110;
    MoveTo({0, 40});
    // The new length arrives during the drag, yet the list still follows the finger point for
    // point.
    EXPECT_EQ(list->ScrollPosition(), 40);
    Lift();
    Frame(300);
    // The finger left with 20 points a frame, or 1200 a second. Slowed at a rate of 2 a second,
    // that carries 600 points further, to 640.
    EXPECT_NEAR(list->ScrollPosition(), 40 + 20 * 60 / 2, 1e-2);
}

TEST_F(DynamicListTest, ReleasedWithTheMagnetItReturnsToItsFirstItem) {
    list->SetProvider(content);
    Frame();
    const auto fling = [] {
        Press({0, 0});
        for (int i = 1; i <= 10; ++i) MoveTo({0, 12 * static_cast<float>(i)});
        Lift();
        Frame(300);
    };
    fling();
    EXPECT_NEAR(list->ScrollPosition(), 120 + 720 / 2, 1e-2);
    list->discreteMagnet = true;
    fling();
    // Without the magnet the second fling would have added another 480 points.
    EXPECT_EQ(list->ScrollPosition(), 40);
}

}  // namespace
}  // namespace Tovu::Interface
