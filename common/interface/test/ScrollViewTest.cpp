/*
 * Checks how a horizontal list of 1000 points over a content of 3000 keeps its place while its
 * owner moves it during a glide, a drag or a change of length. SetDisplacement acts at once, but
 * the visible length is known only after the first frame.
 */
#include "common/interface/lists/ScrollView.h"

#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

class ScrollViewTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        view = &Make<ScrollView>(*root, "view", {1000, 100});
        view->dimension = 0;
        view->SetContentSize(3000);
        view->SetMouseControl(true);
    }
    ScrollView* view = nullptr;
};

TEST_F(ScrollViewTest, HasNoLengthBeforeItsFirstLayout) {
    EXPECT_EQ(view->VisibleSize(), 0);
    view->SetDisplacement(500);
    // Without a visible length there is no room to scroll, so the place stays at 0.
    EXPECT_EQ(view->Displacement(), 0);
    Frame();
    EXPECT_EQ(view->VisibleSize(), 1000);
    EXPECT_TRUE(view->Object().Find("Item 0 0"));
}

TEST_F(ScrollViewTest, AGlideGoesOnThroughAJump) {
    Frame();
    view->SetDisplacement(1600);
    Frame(10);
    EXPECT_EQ(view->Displacement(), 1600) << "at rest it stays";
    view->ScrollToPos(1900, true, false);
    Frame(15);
    const double passed = view->Displacement() - 1600;
    EXPECT_NEAR(passed, 300 * (1 - std::exp(-1.0)), 1e-2);
    // A jump during a glide takes the target along: 1900 becomes 900, and the rest of the curve
    // goes on unbroken.
    view->SetDisplacement(view->Displacement() - 1000);
    Frame(15);
    EXPECT_NEAR(view->Displacement(), 600 + 300 * (1 - std::exp(-2.0)), 1e-2);
    view->SetDisplacement(view->Displacement() + 1);  // its owner rounds
    Frame(200);
    // The shift by 1 did not move the target, or the glide would end at 901.
    EXPECT_EQ(view->Displacement(), 900);
}

TEST_F(ScrollViewTest, APlaceSetAfterANewLengthHolds) {
    Frame();
    view->SetDisplacement(500);
    Frame();
    view->SetContentSize(6000);
    view->SetDisplacement(2000);
    Frame();
    EXPECT_EQ(view->Displacement(), 2000);
    view->SetContentSize(9000);
    Frame();
    EXPECT_EQ(view->TotalSpace(), 9000);
}

// The time line sets the displacement again in every frame.
TEST_F(ScrollViewTest, AFlickSurvivesAnOwnerThatSetsThePlaceEachFrame) {
    Frame();
    view->SetDisplacement(1450);
    Press({0, 0});
    for (int i = 1; i <= 10; ++i) {
        MoveTo({-10 * static_cast<float>(i), 0});
        // At 1510 the owner jumps back to 510 in the middle of the drag. The remaining four moves
        // of 10 lead to 550, and the flick must still carry on by 600 / 4 = 150 after the lift.
        view->SetDisplacement(view->Displacement() > 1500 ? view->Displacement() - 1000 : view->Displacement());
    }
    EXPECT_NEAR(view->Displacement(), 550, 1e-3);
    Lift();
    Frame(300);
    EXPECT_NEAR(view->Displacement(), 550 + 600 / 4, 1e-2);
}

}  // namespace
}  // namespace Tovu::Interface
