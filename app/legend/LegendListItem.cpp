/*
 * Moves and paints one card of the legend, and turns touches into wishes and events. Two numbers
 * from 0 to 1 drive it: x_ places it sideways, size_ sets its height, and OnUpdate derives colours
 * and transparency from them. SetRoom has to come before other movements, as they measure with the
 * room that it stores. A drag changes x_ at once and may leave a wish for TakeWish, while a click
 * switches the layer or asks for its table.
 */
#include "app/legend/LegendListItem.h"

#include <algorithm>

#include "app/legend/GeneralLegendDataProvider.h"
#include "app/legend/LegendTemplate.h"
#include "common/interface/control/MouseManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar::UI::Legend {
namespace {

using Interface::Vector2;
using MathLib::Curve;

constexpr float kTouchWidth = kBesideLegendTabs;
constexpr float kTab = kLegendTabs;
constexpr float kIcon = 24;
constexpr float kMargin = 16;
constexpr float kTitle = 24;  // the middle of the first line
constexpr float kLightTime = 0.1f;

float Ease(float progress) {
    return MathLib::ProgressCurveValue(progress, Curve::InOutCubic);
}

float Mix(float a, float b, float part) {
    return a + (b - a) * part;
}

}  // namespace

// --- The place

void LegendListItem::SetRoom(const Room& room) {
    room_ = room;
    designSize.x = kTouchWidth + room.width;
    content->borderMin.x = kTouchWidth;
    fullContent->borderMax.x = kMargin + room.rightInset;
    objectName->borderMax.x = kMargin + room.rightInset;
    text->borderMax.x = objectName->borderMax.x + objectName->designSize.x + 8;
    move_ = {};
    SetXProgress(0);
    SetSizeProgress(0);
}

// What lies beyond the edge of the screen while it is tucked away.
float LegendListItem::HiddenWidth() const {
    // The tab and the inset stay on the screen: a card 300 wide with a tab of 40 and an inset of
    // 20 hides 240. OnMove divides by this, so the card must be wider than both together.
    return room_.width - kTab - room_.rightInset;
}

void LegendListItem::SetXProgress(float progress) {
    x_ = std::clamp(progress, 0.0f, 1.0f);
    borderMax.x = (x_ - 1) * HiddenWidth();
    // The light fades out at the edge of the screen, wherever the card stands.
    coloredBackground->borderMax.x = -borderMax.x;
    // The middle of the icon goes from the middle of the tab to 29, half of kTextLeft in the
    // template. Half its width is taken off because the border is at its left side.
    label->borderMin.x = Mix(kTab / 2, 29, x_) - label->designSize.x / 2;
}

void LegendListItem::SetSizeProgress(float progress) {
    size_ = progress;
    const float e = Ease(progress);
    designSize.y = Mix(room_.compact, fullSize, e);
    // Low cards stand closer.
    content->borderMin.y = Mix(2, 6, e);
    const float height = designSize.y - content->borderMin.y;
    SetCorners(height < 18 ? 4 : height < 26 ? 8 : 12);

    // In a low card the first line is centred, in a high one it stands 24 below the top: a card
    // with a height of 30 starts at 15.
    const float middle = Mix(std::min(kTitle, height / 2), kTitle, e);
    for (Control* part : {static_cast<Control*>(text.Get()), static_cast<Control*>(label.Get()),
                          static_cast<Control*>(objectName.Get())}) {
        part->borderMax.y = middle - part->designSize.y / 2;
    }
    // Where twelve cards have hardly room, icons shrink with them.
    const float scale = Mix(std::min(1.0f, height / kIcon), 1, e);
    label->Object().SetLocalScale({scale, scale, 1});
    // On cards lower than an icon the title stays hidden at first and appears as they grow.
    titleAlpha_ = scale < 1 ? e : 1;

    // The lines come in during the second half of the growth: nothing at 0.5, half at 0.7, all
    // from 0.9.
    fullContent->alpha = std::clamp((progress - 0.5f) / 0.4f, 0.0f, 1.0f);
}

void LegendListItem::SetCorners(int radius) {
    // SetSizeProgress calls this at each step, so textures are exchanged only when the radius
    // changes. radius_ starts at 0, which lets the first call through.
    if (radius == radius_) return;
    radius_ = radius;
    const auto size = static_cast<float>(radius);
    const auto show = [&](Interface::Sprite9& sprite, const char* name) {
        sprite.SetTexture(Interface::kInterfaceTextures, name + std::to_string(radius));
        sprite.SetBorders(size);
    };
    show(*baseBackground, "box");
    show(*shortContent, "box");
    show(*blackout, "box");
    show(*coloredBackground, "cardLight");
    show(*leftBorderLine, "cardEdge");
    coloredBackground->borderRight = leftBorderLine->borderRight = 0;
    leftBorderLine->designSize.x = size + 2;
    // The right corners stay beyond the edge.
    baseBackground->borderMax.x = shortContent->borderMax.x = blackout->borderMax.x = -size;
}

void LegendListItem::PrepareForHAnimation(bool toLeft, float begin, float end) {
    // Starts from where the card stands now, perhaps half pulled out. MoveAlong divides by end
    // minus begin, so end must be the larger.
    move_ = {x_, toLeft ? 1.0f : 0.0f, begin, end};
}

void LegendListItem::MoveAlong(float progress) {
    // A card that a finger holds is left to OnMove.
    if (Engine::Global<Interface::MouseManager>().CurrentControl() == this) return;
    // With begin 0.2 and end 0.6, a progress of 0.3 gives 0.25. Before begin it is 0, after end 1.
    const float part = (std::clamp(progress, move_.begin, move_.end) - move_.begin) / (move_.end - move_.begin);
    SetXProgress(Mix(move_.from, move_.to, Ease(part)));
}

// --- The values

bool LegendListItem::IsOfMoment() const {
    return kind == TableKind::Sun_CurrentInfo || kind == TableKind::Moon_CurrentInfo ||
           kind == TableKind::MilkyWay_CurrentInfo;
}

void LegendListItem::Refresh() {
    for (const auto& line : dataStrings) line->UpdateValueText();
    if (!objectIcon) return;
    const auto [phaseAngle, moonAngle] = GeneralLegendDataProvider::Shared().GetMoonPhaseParameters();
    objectIcon->UpdateState(static_cast<float>(phaseAngle), static_cast<float>(moonAngle));
}

// --- Looks and touch

void LegendListItem::OnUpdate() {
    if (light_.Processing()) light_.Update(Engine::Global<Engine::Clock>().FrameTime());
    Colorize();
}

void LegendListItem::Colorize() {
    // A layer that is on keeps its full colour while tucked away; one that is off gains it as the
    // card opens.
    const float shown = isOn_ ? 1 : x_;
    leftBorderLine->color = {Mix(colorOff.r, colorOn.r, shown), Mix(colorOff.g, colorOn.g, shown),
                             Mix(colorOff.b, colorOn.b, shown), 1};
    coloredBackground->alpha = 0.25f * shown;
    label->alpha = Mix(0.5f, 1, shown);
    // Beside a notch the tab is wider than its icon: no half letter may stand there.
    text->alpha = objectName->alpha = titleAlpha_ * std::min(1.0f, 5 * x_);
    blackout->alpha = light_.Current();
    // The tab is of glass, the card is not.
    shortContent->alpha = 1 - std::max(x_, size_);
    baseBackground->alpha = 1 - shortContent->alpha;
}

void LegendListItem::Light(float target, float time) {
    light_.StartAnimation(target, light_.Current(), Curve::Linear, time);
}

void LegendListItem::OnBegin(Vector2 pos) {
    Button::OnBegin(pos);
    beginPos_ = pos;
    // Only a fully open card lights up, and in the time that its light still lacks: from 0.4 it
    // takes 0.06 seconds.
    if (x_ == 1) Light(1, (1 - light_.Current()) * kLightTime);
}

void LegendListItem::OnMove(Vector2 pos, Vector2 delta) {
    Light(0, light_.Current() * kLightTime);
    const bool wasTucked = x_ == 0;
    // Pixels become points, then a share of the hidden width. A finger going left has a negative
    // delta and so opens the card.
    SetXProgress(x_ - delta.x / PixelScale() / HiddenWidth());
    if (Engine::Length(pos - beginPos_) < ClickLimit()) return;  // the finger trembles
    // A card that was tucked away already has nothing to tuck, so this gives no wish.
    if (delta.x > 0 && x_ < 0.7f && !wasTucked) wish_ = Wish::Tuck;
    if (delta.x < 0 && x_ > 0.3f) wish_ = Wish::Open;
}

void LegendListItem::OnEnd() {
    Button::OnEnd();
    Light(0, light_.Current() * kLightTime);
    // Let go near an end, the card wishes for that end. In between, a wish from OnMove stands.
    if (x_ > 0 && x_ < 0.3f) wish_ = Wish::Tuck;
    if (x_ > 0.7f && x_ < 1) wish_ = Wish::Open;
}

// A finger trembles: the card may have moved a little.
void LegendListItem::OnClick(Vector2) {
    SetXProgress(x_ < 0.5f ? 0 : 1);
    if (x_ == 1) {
        TableRequested(kind);
    } else {
        // Switched before the event, so a handler that asks On() gets the new state.
        isOn_ = !isOn_;
        LayerSwitched(kind, isOn_);
    }
}

}  // namespace Tovu::Quenvar::UI::Legend
