#include "common/interface/panels/Panel.h"

#include <algorithm>
#include <cmath>

#include "common/foundation/device/Device.h"
#include "common/foundation/device/SafeZones.h"
#include "common/interface/panels/PanelAnimator.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;

constexpr float kClosed = 0;
constexpr float kOpened = 1;

constexpr float kPhoneWidth = 320;
constexpr float kTabletWidth = 400;
// A side panel that would cover more of the screen than this covers all of it.
constexpr float kMostOfScreen = 2 / 3.0f;

// What fades when a panel goes: a part of it, or all.
Engine::SceneObject& ContentOf(Engine::SceneObject& panel) {
    const auto* animator = panel.GetBelow<PanelAnimator>();
    return animator && animator->content ? animator->content->Object() : panel;
}

// While a panel goes, this lies over all that it shows and takes the touches: nobody means a row any more that is about
// to vanish.
void SetShield(Engine::SceneObject& panel, bool isOn) {
    constexpr const char* kName = "Shield";
    constexpr float kDepth = -100;  // before whatever a panel has
    Engine::SceneObject& place = ContentOf(panel);
    Engine::SceneObject* shield = place.Find(kName);
    if (!shield && isOn) {
        shield = &place.AddChild(kName);
        shield->SetLocalPosition({0, 0, kDepth});
        auto& control = shield->Add<Control>();
        control.anchor = {Anchor::BothSides, Anchor::BothSides};
        control.SetMouseControl(true);
    }
    if (shield) shield->SetActive(isOn);
}

}  // namespace

void Panel::Open() {
    if (!IsOpened() && !IsOpening()) WillOpen();
}

void Panel::Close() {
    if (IsOpened() || IsOpening()) WillClose();
}

void Panel::Animate(float target, void (Panel::*finish)()) {
    animation_.OnFinish.Assign([this, finish] { (this->*finish)(); });
    animation_.StartAnimation(target, animation_.Current(), animationCurve, openingTime);
}

// A listener may turn the panel back; and without a time it arrives at once, after all have heard that it leaves.

void Panel::WillOpen() {
    state_ = PanelState::Opening;
    SetShield(Object(), false);
    SetActive(true);
    InitSize();
    InitAppearance();
    OnWillOpen(*this);
    if (IsOpening()) Animate(kOpened, &Panel::DidOpen);
}

void Panel::DidOpen() {
    state_ = PanelState::Opened;
    OnDidOpen(*this);
}

void Panel::WillClose() {
    state_ = PanelState::Closing;
    SetShield(Object(), true);
    OnWillClose(*this);
    if (IsClosing()) Animate(kClosed, &Panel::DidClose);
}

void Panel::DidClose() {
    state_ = PanelState::Closed;
    SetActive(false);
    OnDidClose(*this);
}

void Panel::OnUpdate() {
    const Engine::Ref<Panel> self = this;  // whoever hears that it has closed may destroy it
    const float progress = animation_.Update(Global<Engine::Clock>().FrameTime());
    if (self) UpdateAppearanceProgress(progress);
}

// Once it has faded, one means what lies behind.
bool Panel::HitTest(Vector2 pos) const {
    constexpr float kFaded = 0.5f;
    const bool isSeen = !IsClosing() || Control::GetComponent(ContentOf(Object()))->FinalAlpha() >= kFaded;
    return isSeen && Control::HitTest(pos);
}

Panel::PanelAnchorType Panel::PanelAnchorX() const {
    switch (anchor[0]) {
        case Anchor::MinSide:
            return PanelAnchorType::Left;
        case Anchor::MaxSide:
            return PanelAnchorType::Right;
        case Anchor::BothSides:
            return PanelAnchorType::Full;
        case Anchor::Center:
        case Anchor::Ratio:
            break;
    }
    return PanelAnchorType::Custom;
}

float Panel::PanelWidth() const {
    const float screen = static_cast<float>(Global<Engine::Screen>().Width()) / PixelScale();
    const float width = Global<Device>().IsTablet() ? kTabletWidth : kPhoneWidth;
    return std::min(width > kMostOfScreen * screen ? std::trunc(screen) : width, maxPanelWidth * screen);
}

float Panel::PanelWidthSafeZones() const {
    const Engine::Insets insets = GetInterfaceSafeZoneInsets();
    switch (PanelAnchorX()) {
        case PanelAnchorType::Left:
            return PanelWidth() + insets.left / PixelScale();
        case PanelAnchorType::Right:
            return PanelWidth() + insets.right / PixelScale();
        case PanelAnchorType::Full:
        case PanelAnchorType::Custom:
            break;
    }
    return PanelWidth();
}

void Panel::InitSize() {
    const PanelAnchorType side = PanelAnchorX();
    if (side == PanelAnchorType::Left || side == PanelAnchorType::Right) designSize.x = PanelWidthSafeZones();
}

void Panel::UpdateAppearanceProgress(float progress) {
    const float outside = (progress - kOpened) * PanelWidthSafeZones();
    switch (PanelAnchorX()) {
        case PanelAnchorType::Left:
            borderMin.x = outside;
            break;
        case PanelAnchorType::Right:
            borderMax.x = outside;
            break;
        case PanelAnchorType::Full:
            alpha = progress;
            break;
        case PanelAnchorType::Custom:
            break;
    }
}

}  // namespace Tovu::Interface
