/*
 * Shows the side menu together with a shade over the rest of the screen. BuildMenuView lays out
 * the panel and sets menuButton, which OnStart needs when it opens the first page, adds the shade
 * and connects both ways of closing. The shade is sized by InitSize and fades with the same
 * animation_ that the menu runs on.
 */
#include "app/screens/menu/MenuView.h"

#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"

namespace Tovu::Quenvar {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::Button;
using Interface::Control;
using Interface::NavigationBar;
using MathLib::Curve;

void MenuView::OnStart() {
    animation_.SetCurve(Curve::InOutCubic);
    // Found by the name that BuildMenuView gives it, so the two must change together.
    auto* bar = Interface::GetChildRecursively<NavigationBar>(*this, "FalseTitleBar");
    OpenItem("MENU", {.immediately = true, .createDefaultBar = false, .bar = bar});
    AddShadow();
    menuButton->OnButtonClick.Add([this](Button&) { Close(); });
}

void MenuView::AddShadow() {
    shadowPanel_ = &Interface::Menu::MenuBuilder::Create("Menu/ShadowPanel", *this);
    // Set here once, because UpdateAppearanceProgress changes it only while the animation runs.
    shadowPanel_->alpha = animation_.Current();
    // An earlier call would have returned before the shade existed, so its size is worked out now.
    InitSize();
    auto& button = *Interface::GetChildRecursively<Button>(*shadowPanel_, "ShadowPanelButton");
    button.OnButtonClick.Add([this](Button&) { Close(); });
}

// Also when the screen is turned.
void MenuView::InitSize() {
    NewMenuView::InitSize();
    if (!shadowPanel_) return;
    // The width comes in pixels and the layout counts in scaled units: 1080 pixels at a scale of 3
    // make 360.
    const float screen = static_cast<float>(Engine::Global<Engine::Screen>().Width()) / PixelScale();
    // The shade hangs on the menu's far edge. A negative border of its own width pushes it wholly
    // outside, so at 360 it covers the 360 units beside the menu.
    shadowPanel_->borderMax.x = -screen;
    shadowPanel_->designSize.x = screen;
}

void MenuView::WillOpen() {
    // Fast at first and slow at the end; closing uses the reverse. The curve is set before the
    // base call so that it holds for whatever that call starts.
    animationCurve = Curve::OutQuad;
    NewMenuView::WillOpen();
}

void MenuView::WillClose() {
    animationCurve = Curve::InQuad;
    NewMenuView::WillClose();
}

void MenuView::UpdateAppearanceProgress(float progress) {
    NewMenuView::UpdateAppearanceProgress(progress);
    if (shadowPanel_ && animation_.Processing()) shadowPanel_->alpha = animation_.Current();
}

// --- Templates

void BuildMenuView(SceneObject& object) {
    constexpr float kBehindButton = 56;  // where the texts of the rows begin, too
    auto& view = object.Add<MenuView>();
    view.anchor = {Anchor::MinSide, Anchor::BothSides};
    view.SetMouseControl(true);  // what lies below is out of reach
    object.Instantiate(Interface::MakeShadow(Interface::kMenuShadow), "Shadow");
    object.Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Background");
    SceneObject& area = object.AddChild("Safe area");
    auto& safe = area.Add<Interface::SafeZoneControl>();
    safe.anchor = {Anchor::BothSides, Anchor::BothSides};
    safe.forcedBottomSafeZone = Interface::SafeZoneControl::ForcedState::ForcedDisabled;  // rows pass below its bar

    auto& rows = area.AddChild("Rows").Add<Control>();
    rows.anchor = {Anchor::BothSides, Anchor::BothSides};
    rows.borderMax.y = Interface::kTitleBarHeight + 8;
    view.safeZoneControl = &rows;

    auto& bar = area.AddChild("FalseTitleBar").Add<NavigationBar>();
    bar.anchor = {Anchor::BothSides, Anchor::MaxSide};
    bar.designSize.y = Interface::kTitleBarHeight;
    bar.leftObject = {"Menu", Interface::MakeIconButton({.picture = "menu"})};
    bar.centerObject = {"Title", Interface::MakeText({.sizeTag = "SizeTitle", .bold = true, .right = 16})};
    // Creates the controls from leftObject and centerObject; leftControl is used right below.
    bar.ForceInit();
    // Centres the button in the 56 units before the texts: one that is 40 wide gets 8 on either
    // side.
    bar.leftControl->borderMin.x = (kBehindButton - bar.leftControl->designSize.x) / 2;
    bar.leftSpace = bar.leftControl->borderMin.x;
    view.menuButton = bar.leftControl->Object().Get<Button>();
}

void BuildShadowPanel(SceneObject& object) {
    // InitSize counts on this anchor at the far side when it moves the shade out of the menu.
    object.Add<Control>().anchor = {Anchor::MaxSide, Anchor::BothSides};
    object.Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "Shade"}), "Box");
    auto& button = object.AddChild("ShadowPanelButton").Add<Button>();
    button.anchor = {Anchor::BothSides, Anchor::BothSides};
    // The button fills the whole shade and takes the taps, which would otherwise reach what is
    // darkened.
    button.SetMouseControl(true);
}

}  // namespace Tovu::Quenvar
