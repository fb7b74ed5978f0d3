/*
 * Checks how a control gets its size, position, scale and opacity from its own fields and its
 * parent. A test changes fields, runs a frame to have the tree laid out and compares the result;
 * where no frame is run, the value has to be right at once. Positions are measured from the centre
 * of the parent, and design sizes and borders are multiplied by the scale. The last tests cover
 * hit areas, the size needed by children and the search by name.
 */
#include "common/interface/control/Control.h"

#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

TEST_F(InterfaceTest, AnchorsPlaceAndSizeAControlInItsParent) {
    struct Case {
        Anchor side;
        float designSize, borderMin, borderMax;
        float size, position;  // along x, in a parent 1000 wide at scale 2
    };
    // The parent reaches from -500 to 500. MinSide gives -500 + 10 * 2 + 100 = -380, half of the
    // size being the last term. BothSides leaves 1000 - 20 - 60 = 920 and shifts the middle by
    // half the difference of the borders. Ratio multiplies size and border once more by 2: -500 +
    // 40 + 200 = -260.
    const Case cases[] = {
        {Anchor::MinSide, 100, 10, 0, 200, -380},   {Anchor::MaxSide, 100, 0, 10, 200, 380},
        {Anchor::BothSides, 100, 10, 30, 920, -20}, {Anchor::Center, 100, 10, 30, 200, -20},
        {Anchor::Ratio, 100, 10, 0, 400, -260},  // the parent is twice as wide as it was designed
    };
    Control& parent = Make(*root, "parent");
    parent.anchor = {Anchor::BothSides, Anchor::BothSides};
    // The size the parent was designed for; against 1000 x 2000 it gives the ratios 2 and 1.
    parent.initialSize = {500, 2000};
    Control& child = Make(parent, "child");
    child.forcedScale = 2;
    Frame();
    EXPECT_EQ(parent.Ratio(), (Vector2{2, 1}));
    for (const Case& c : cases) {
        child.anchor[0] = c.side;
        child.designSize = {c.designSize, 50};
        child.borderMin = {c.borderMin, 0};
        child.borderMax = {c.borderMax, 0};
        Frame();
        EXPECT_FLOAT_EQ(child.Size().x, c.size) << static_cast<int>(c.side);
        EXPECT_FLOAT_EQ(child.Position().x, c.position) << static_cast<int>(c.side);
        EXPECT_FLOAT_EQ(child.Object().Position().x, c.position) << static_cast<int>(c.side);
    }
}

TEST_F(InterfaceTest, ProportionsAreKept) {
    Control& parent = Make(*root, "parent", {400, 100});
    Control& child = Make(parent, "child");
    child.anchor = {Anchor::BothSides, Anchor::BothSides};
    child.initialSize = {100, 50};
    child.keepProportions = true;
    Frame();
    // Stretching alone would give 400 x 100. The smaller of the factors 4 and 2 is used for both
    // directions, so the child fits.
    EXPECT_EQ(child.Size(), (Vector2{200, 100}));
}

TEST_F(InterfaceTest, ATransparentSubtreeIsLaidOutOnceMoreAndThenLeftAlone) {
    Control& parent = Make(*root, "parent", {100, 100});
    Control& child = Make(parent, "child", {10, 10});
    Frame();
    parent.alpha = 0;
    child.designSize = {20, 20};
    // The frame in which the parent turns transparent still lays out the child, so it takes the
    // new size and learns its alpha of 0. Later changes wait until the parent can be seen again.
    Frame();
    EXPECT_EQ(child.FinalAlpha(), 0);
    EXPECT_EQ(child.Size().x, 20);
    child.designSize = {30, 30};
    Frame();
    EXPECT_EQ(child.Size().x, 20);
    parent.alpha = 0.5f;
    Frame();
    EXPECT_EQ(child.Size().x, 30);
    EXPECT_EQ(child.FinalAlpha(), 0.5f);
}

TEST_F(InterfaceTest, ScaleTypesFollowTheParentUnlessTheySaySo) {
    Control& small = Make(*root, "small");
    Control& below = Make(small, "below");
    Control& big = Make(small, "big");
    small.relativeScale = RelativeScale::Small;
    big.relativeScale = RelativeScale::Big;
    Frame();
    EXPECT_EQ(root->ScaleType(), 1);
    EXPECT_EQ(small.ScaleType(), 0);
    EXPECT_EQ(below.ScaleType(), 0);
    // Its own setting wins over the small parent, whereas the sibling without one inherits.
    EXPECT_EQ(big.ScaleType(), 1);
}

TEST_F(InterfaceTest, WhatIsActivatedIsLaidOutAtOnce) {
    Control& parent = Make(*root, "parent", {100, 100});
    Control& child = Make(parent, "child", {10, 10}, {5, 0});
    child.SetActive(false);
    child.designSize = {40, 40};
    Frame();
    child.SetActive(true);
    // No frame runs after the activation, so the size set while inactive must already count.
    EXPECT_EQ(child.Size().x, 40);
}

TEST_F(InterfaceTest, WholePixels) {
    Control& control = Make(*root, "control");
    control.forcedScale = 1.5f;
    EXPECT_FLOAT_EQ(control.WholePixel(10), 10);
    EXPECT_FLOAT_EQ(control.WholePixel(10.1), 10);
    // 10.5 points are 15.75 pixels, rounded to 16 and turned back into points.
    EXPECT_FLOAT_EQ(control.WholePixel(10.5), 16 / 1.5f);
    control.roundPixel = true;
    Engine::Global<Engine::Screen>().Set(1001, 2000, 320, {});
    Frame();
    // The middle of 1001 pixels is 500.5; half a pixel more puts the control on 501.
    EXPECT_EQ(control.Position().x, 0.5f);
}

TEST_F(InterfaceTest, NeighboursShareNoPixel) {
    // The lower edge belongs to the rectangle and the upper one does not, so of two adjoining
    // controls only one is hit.
    EXPECT_TRUE(Control::InRect({}, {10, 10}, Pixel({-5, -5})));
    EXPECT_FALSE(Control::InRect({}, {10, 10}, Pixel({5, 0})));
    EXPECT_FALSE(Control::InRect({}, {10, 10}, Pixel({0, 5})));
}

TEST_F(InterfaceTest, SufficientSizeEnclosesActiveChildrenWithTheirBorders) {
    Control& parent = Make(*root, "parent", {10, 10});
    Make(parent, "wide", {100, 5}, {10, 0}).borderMax.x = 7;
    Make(parent, "high", {5, 80});
    Make(parent, "hidden", {500, 500}).SetActive(false);
    // The width is 100, plus 20 for the place of 10, plus the border of 7. The height comes from
    // another child, and the inactive one does not count.
    EXPECT_EQ(parent.SufficientSize(false), (Vector2{127, 80}));
}

TEST_F(InterfaceTest, DescendantsAreFoundLevelByLevel) {
    Control& a = Make(*root, "a");
    Make(Make(a, "b"), "x", {1, 1});
    Make(a, "x", {2, 2});
    // The deeper x was made first, so a search that went down branch by branch would return 1.
    EXPECT_EQ(GetChildRecursively<Control>(*root, "x")->designSize.x, 2);
    EXPECT_EQ(GetChild<Control>(*root, "a/b/x")->designSize.x, 1);
    EXPECT_EQ(GetChild<Control>(*root, "a/c"), nullptr);
    EXPECT_EQ(GetChildRecursively<Control>(*root, "root"), nullptr);
}

}  // namespace
}  // namespace Tovu::Interface
