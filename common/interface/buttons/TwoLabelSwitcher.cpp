/*
 * Switches between two sides and slides the knob to the chosen one. A click goes through UserSetOn
 * to SetOn, which stores the side and starts the slide; OnStateChanged follows at once if the side
 * is new, without waiting for the knob. OnUpdate advances way_, OnLayout reads it, and its end
 * recolours the labels.
 */
#include "common/interface/buttons/TwoLabelSwitcher.h"

#include "common/interface/look/Styles.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {
namespace {

constexpr float kKnobTime = 0.25f;

}  // namespace

void TwoLabelSwitcher::OnCreate() {
    if (button) {
        button->OnButtonClick.Assign([self = Engine::Ref<TwoLabelSwitcher>(this)](Button&) {
            if (self) self->UserSetOn(!self->rightOn_);
        });
    }
    // The labels keep their colours until the knob has arrived.
    way_.OnFinish.Assign([this] { ColorLabels(); });
    SetMouseControl(true);
}

void TwoLabelSwitcher::SetTexts(const std::string& labelLeft, const std::string& labelRight) {
    if (leftLabel) leftLabel->SetText(labelLeft);
    if (rightLabel) rightLabel->SetText(labelRight);
}

void TwoLabelSwitcher::SetOn(bool right) {
    rightOn_ = right;
    // The way runs from 0 to 1 for both directions; OnLayout turns it round for the left side.
    way_.StartAnimation(1, 0, MathLib::Curve::NonLinear, kKnobTime);
}

void TwoLabelSwitcher::UserSetOn(bool right) {
    const bool previous = rightOn_;
    SetOn(right);
    if (rightOn_ != previous) OnStateChanged(*this, rightOn_);
}

void TwoLabelSwitcher::OnUpdate() {
    if (way_.Processing()) way_.Update(Engine::Global<Engine::Clock>().FrameTime());
}

void TwoLabelSwitcher::OnLayout() {
    const float width = Size(true).x;
    // At rest the way counts as complete, so the knob also stands on its side before any slide has
    // run.
    const float way = way_.Processing() ? way_.Progress() : 1;
    // In a switch 200 wide, a quarter of the way puts the knob at 25 when it goes right and at 75
    // when it goes left.
    if (knob) knob->borderMin.x = width / 2 * (rightOn_ ? way : 1 - way);
    if (leftLabel) leftLabel->borderMin.x = width / 4;
    if (rightLabel) rightLabel->borderMax.x = width / 4;
}

void TwoLabelSwitcher::ColorLabels() {
    const auto color = [](SpriteText* label, bool isOn) {
        if (!label) return;
        label->colorTag = isOn ? "SwitcherLabelOn" : "SwitcherLabelOff";
        label->ColorizeByTag([](const std::string& tag) { return Engine::Global<Styles>().ColorByKey(tag); });
    };
    color(leftLabel.Get(), !rightOn_);
    color(rightLabel.Get(), rightOn_);
}

}  // namespace Tovu::Interface
