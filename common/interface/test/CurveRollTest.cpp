/*
 * Checks a roll of items along a curve: which items exist, how it glides, and how touches pick an
 * item or stop the roll. Row supplies the curve: the roll asks it for places and sizes, has items
 * made and given up through it, and reports clicks to it. The tests send touches and frames, then
 * compare Row's record and the scroll position. That position counts in items, so 1.2 stands for a
 * shift of 120 points.
 */
#include "common/interface/sliders/CurveRoll.h"

#include <cmath>
#include <set>

#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

// Five places in a row, 100 points apart, across the middle of 500 x 200 points.
struct Row : CurveRoll {
    std::set<int> shown;
    int clicked = -1;
    bool followsTaps = false;

    Control* CreateItem(int index) override {
        shown.insert(index);
        auto& item = Object().AddChild(std::to_string(index)).Add<Control>();
        item.forcedScale = 1;
        return &item;
    }
    // Returning true leaves the item to the roll to destroy; the count of children in the first
    // test shows that it does.
    bool WillItemDestroy(Control&, int index) override {
        shown.erase(index);
        return true;
    }
    void OnItemClick(int index) override {
        clicked = index;
        // At position p the five places hold items p to p + 4, so index - 2 brings the clicked one
        // to the middle. Item 4 leads to position 2.
        if (followsTaps) ScrollToItem(index - 2, true);
    }
    // At position 0, item i has the progress (i + 0.5) / 5. Item 3 gets 0.7 * 500 = 350, which is
    // 100 points right of the middle at 250.
    Vector2 CurveOffset(float progress) const override { return {progress * 500, 100}; }
    Vector2 CurveSize(float) const override { return {60, 60}; }
};

class CurveRollTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        row = &Make<Row>(*root, "row", {500, 200});
        row->SetMouseControl(true);
        Frame();
    }
    Row* row = nullptr;
};

TEST_F(CurveRollTest, OnlyItemsOnTheCurveExist) {
    EXPECT_EQ(row->shown, (std::set<int>{0, 1, 2, 3, 4}));
    for (int i = 0; i < 5; ++i) EXPECT_FLOAT_EQ(row->GetItem(i)->Position().x, -200 + 100 * static_cast<float>(i));
    row->ScrollToItem(10, false);
    Frame();
    EXPECT_EQ(row->shown, (std::set<int>{10, 11, 12, 13, 14}));
    EXPECT_EQ(row->Object().ChildCount(), 5);
}

TEST_F(CurveRollTest, AFlickGlidesToAWholeItem) {
    Press({100, 0});
    // 7.2 items a second to the left
    for (int i = 1; i <= 10; ++i) MoveTo({100 - 12 * static_cast<float>(i), 0});
    // Ten moves of 12 points make 120 points, or 1.2 items.
    EXPECT_NEAR(row->ScrollPosition(), 1.2, 0.02);
    Lift();
    Frame(200);
    EXPECT_EQ(row->ScrollPosition(), 3);  // 1.2 + 7.2 / 5, rounded
    Frame();
    EXPECT_EQ(row->shown, (std::set<int>{3, 4, 5, 6, 7}));
}

TEST_F(CurveRollTest, ALongFrameMovesItNoFartherThanAShortOne) {
    Engine::Global<Engine::Clock>().SetFixedStep(0.1);
    row->ScrollToItem(10, true);
    Frame();
    // The clock steps by 0.1 s, but the roll counts 0.025 s of it: about 1.18 items instead of
    // 3.93.
    EXPECT_NEAR(row->ScrollPosition(), 10 * (1 - std::exp(-5 * 0.025)), 1e-3);
}

TEST_F(CurveRollTest, AFingerThatRestedLeavesTheNearestItem) {
    Press({100, 0});
    for (int i = 1; i <= 10; ++i) MoveTo({100 - 12 * static_cast<float>(i), 0});
    // Ten frames at rest use up the finger's speed, so 1.2 goes back to 1 instead of gliding on to
    // 3.
    Frame(10);
    Lift();
    Frame(200);
    EXPECT_EQ(row->ScrollPosition(), 1);
}

TEST_F(CurveRollTest, TouchesCountNearTheCurveOnly) {
    Tap({90, 10});
    EXPECT_EQ(row->clicked, 3);
    row->clicked = -1;
    Tap({90, 70});  // beyond half the diagonal of an item and the margin
    EXPECT_EQ(row->clicked, -1);
}

TEST_F(CurveRollTest, ATapBringsAnItemToTheMiddleOrStopsAtTheNearest) {
    for (const bool followsTaps : {true, false}) {
        row->followsTaps = followsTaps;
        // Two points are 0.02 items. Such a tremble must still count as a tap, and it must leave
        // no fraction behind.
        for (const float tremble : {-2.0f, 0.0f, 2.0f}) {
            row->ScrollToItem(0, false);
            Press({200, 0});
            Frame(3);
            MoveTo({200 + tremble, 0});
            Lift();
            Frame(200);
            EXPECT_EQ(row->ScrollPosition(), followsTaps ? 2 : 0) << tremble;
        }
    }
    // followsTaps is false since the last round, so the tap ends the glide without setting a new
    // target. Settling on the nearest item then takes half an item at most.
    row->ScrollToItem(100, true);
    Frame(10);
    Tap({0, 0});
    const float stopped = row->ScrollPosition();
    Frame(200);
    EXPECT_NEAR(row->ScrollPosition(), stopped, 0.51f);
}

TEST_F(CurveRollTest, TheSecondTapOfTwoMeansTheSameItem) {
    row->followsTaps = true;
    for (const float tremble : {-2.0f, 0.0f, 2.0f}) {
        row->ScrollToItem(0, false);
        Frame();
        Tap({200, 0});
        Frame(8);
        // After 8 frames the roll is near 2 * (1 - exp(-5 * 8 / 60)), about 0.97, and item 5 has
        // come to this place. Taken for a click on 5, the second tap would lead to 3 instead of 2.
        ASSERT_GT(row->ScrollPosition(), 0.5f) << "another one lies there now";
        Press({200 + tremble, 0});
        MoveTo({200, 0});
        Lift();
        Frame(200);
        EXPECT_EQ(row->ScrollPosition(), 2) << tremble;
        // At rest on 2 the same place holds item 6, and 6 - 2 = 4.
        Tap({200, 0});
        Frame(200);
        EXPECT_EQ(row->ScrollPosition(), 4) << "nobody has to wait for longer";
    }
}

TEST_F(CurveRollTest, StopsOnAnItemWhenItIsHidden) {
    row->ScrollToItem(10, true);
    Frame(10);
    EXPECT_GT(row->ScrollPosition(), 4);
    row->SetActive(false);
    // No frame runs after SetActive, so hiding must itself put the roll, by then near 5.65, on a
    // whole item.
    EXPECT_EQ(row->ScrollPosition(), std::round(row->ScrollPosition()));
}

}  // namespace
}  // namespace Tovu::Interface
