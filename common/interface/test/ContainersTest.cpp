/*
 * Checks controls that shape the space of what lies inside them: insets for notches, stretching,
 * clipping and fading. Most values are worked out by hand from a screen set to a known size and
 * density, and changed fields take effect with the next frame. Borders are in points while sizes
 * and positions are in pixels, so a forced scale stands between the two.
 */
#include "common/interface/control/FadeClippingPanel.h"
#include "common/interface/control/LowScreen.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/control/ScalingPanel.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

using ContainersTest = InterfaceTest;
using Engine::Global;

TEST_F(ContainersTest, SafeZonesInsetOnlyWhereTheParentReachesTheEdge) {
    // Lying on its side, with the notch at the left.
    Global<Engine::Screen>().Set(2000, 1000, 480, {.top = 0, .right = 0, .bottom = 33, .left = 110});
    auto& panel = Make<Control>(*root, "panel");
    auto& safe = Make<SafeZoneControl>(panel, "safe");
    panel.anchor = safe.anchor = {Anchor::BothSides, Anchor::BothSides};
    safe.forcedScale = 3;
    Frame();
    // The design takes 36 of 44 parts of a notch.
    EXPECT_EQ(safe.borderMin, Vector2(30, 11));
    EXPECT_EQ(safe.borderMax, Vector2(0, 0));
    EXPECT_EQ(safe.Size(), Vector2(1910, 967));

    // One point of border keeps the panel off the left edge, so the notch no longer matters there.
    panel.borderMin.x = 1;
    Frame();
    EXPECT_EQ(safe.borderMin, Vector2(0, 11));
    safe.forcedLeftSafeZone = SafeZoneControl::ForcedState::ForcedEnabled;
    safe.forcedBottomSafeZone = SafeZoneControl::ForcedState::ForcedDisabled;
    Frame();
    EXPECT_EQ(safe.borderMin, Vector2(30, 0));

    // Upright, and only at the upper edge.
    Global<Engine::Screen>().Set(1000, 2000, 480, {.top = 110, .bottom = 33});
    // Anchored to the upper side only, the control gets no inset at the bottom, although the
    // screen still has one.
    safe.anchor[1] = Anchor::MaxSide;
    safe.forcedLeftSafeZone = safe.forcedBottomSafeZone = SafeZoneControl::ForcedState::NotForced;
    Frame();
    EXPECT_EQ(safe.borderMin, Vector2(0, 0));
    EXPECT_EQ(safe.borderMax, Vector2(0, 30));
}

struct TouchCounter : Control {
    int clicks = 0;
    TouchCounter() { SetMouseControl(true); }
    void OnClick(Vector2) override { ++clicks; }
};

TEST_F(ContainersTest, EverythingBelowAScalingPanelIsStretched) {
    auto& panel = Make<ScalingPanel>(*root, "panel", {300, 100}, {50, 0});
    panel.initialSize = {200, 50};
    auto& child = Make<Control>(panel, "child", {40, 40}, {100, 0});
    auto& grandchild = Make<TouchCounter>(child, "grandchild", {10, 10}, {0, 20});
    Frame();
    EXPECT_EQ(panel.Size(), Vector2(300, 100));
    EXPECT_EQ(panel.Object().LocalScale(), Engine::Vector3(1.5f, 2, 1));
    // The offset of 100 is stretched to 150 and added to the panel's own 50.
    EXPECT_EQ(child.Object().Position().XY(), Vector2(200, 0));
    EXPECT_EQ(grandchild.Object().Position().XY(), Vector2(200, 40));

    // Without the scale the target would reach only from 195 to 205, and 193 would miss it.
    Tap({193, 31});  // inside 15 x 20 pixels around (200, 40)
    EXPECT_EQ(grandchild.clicks, 1);
    Tap({150, 20});  // where it would be without the scale
    EXPECT_EQ(grandchild.clicks, 1);

    panel.designSize = {400, 50};
    Frame();
    // The scale is now 2 and 1: 50 + 100 * 2 is 250, and 20 stays 20.
    EXPECT_EQ(grandchild.Object().Position().XY(), Vector2(250, 20));
}

TEST_F(ContainersTest, ANegativeSizeClipsByItsExtent) {
    // The centre is at 510 on a screen 1000 wide, so a width of 100 starts at 460 whatever its
    // sign.
    EXPECT_EQ(ClippingPanel::ScreenClipping({10, 0}, {-100, 50}), (Engine::Rect{460, 975, 100, 50}));
}

TEST_F(ContainersTest, OnlyAPhoneOnItsSideIsLow) {
    EXPECT_FALSE(IsLowScreen(4.5f));  // 222 x 444
    Global<Engine::Screen>().Set(2000, 1000, 320, {});
    // At this scale the screen is 800 x 400 points and low; at scale 2 it is 1000 x 500 and not.
    EXPECT_TRUE(IsLowScreen(2.5f));
    EXPECT_FALSE(IsLowScreen(2));
}

TEST_F(ContainersTest, FadesAreMeasuredInPoints) {
    auto& panel = Make<FadeClippingPanel>(*root, "panel", {100, 100});
    panel.forcedScale = 2;
    panel.topFade = 10;
    panel.leftFade = 4;
    EXPECT_EQ(panel.Fade(), (Engine::FadeWidths{.left = 8, .bottom = 0, .right = 0, .top = 20}));
}

}  // namespace
}  // namespace Tovu::Interface
