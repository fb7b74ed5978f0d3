/*
 * Runs an alert: it wires the buttons, passes on the answer and fits the box to its text. Button
 * presses end in CloseAction, which hands the button's name to onAlert or, without a handler,
 * closes the alert. Changes of title or text go through UpdateLayout, which derives the height
 * from title, text and borders; ShowBoxSize then passes the size to the control and the panel
 * animation. The limits are taken from the template and the room around the box.
 */
#include "common/screens/alerts/Alert.h"

#include <algorithm>
#include <cmath>

#include "common/foundation/device/Orientation.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/display/SpriteBase.h"
#include "common/screens/alerts/IPanelAnimation.h"
#include "engine/base/Global.h"

namespace Tovu::Interface::Alerts {

void Alert::OnCreate() {
    Panel::OnCreate();
    boxAnimation_ = Object().Get<IPanelAnimation>();
    for (const auto& button : {buttonOk, buttonCancel}) {
        // The name of the button's object is the action reported, so renaming it changes what
        // onAlert receives.
        if (button) button->OnButtonClick.Assign([this](Button& pressed) { CloseAction(pressed.Name()); });
    }
    if (titleControl) initialTitleDesignSize_ = titleControl->designSize;
    // The template's sizes are noted before ShowBoxSize and UpdateLayout overwrite them. Until
    // isReady_ is set, UpdateLayout returns at once, so texts set earlier can't use sizes that
    // aren't known yet.
    boxSize_ = initialBoxDesignSize_ = boxControl->designSize;
    mostHeight_ = boxSize_.y;
    if (alertText) initialTextBorderMax_ = alertText->borderMax;
    isReady_ = true;
    ShowBoxSize();
    UpdateLayout();
}

void Alert::OnEnabled() {
    if (Orientation* orientation = Orientation::Instance()) {
        turned_ = orientation->OrientationChanged.Subscribe([this] { ResizeBox(); });
    }
    ResizeBox();                                  // the phone may have been turned since the last time
    Engine::Global<MouseManager>().ResetState();  // what the finger held is out of reach now
}

void Alert::OnDisabled() {
    // The subscription lasts only while the alert is enabled; OnEnabled makes up for a turn missed
    // meanwhile.
    turned_.Cancel();
}

void Alert::ShowBoxSize() {
    boxControl->designSize = boxSize_;
    if (!boxAnimation_) return;
    boxAnimation_->Init(boxSize_);
    // Applied again after Init, so a box that is resized while it appears goes on from the same
    // stage.
    boxAnimation_->UpdateAnimationState(appearanceProgress_);
}

// --- Answers

void Alert::CloseAction(const std::string& action) {
    if (!IsWaiting()) return;  // buttons stay in reach while the alert fades
    // Called through a copy, since the handler may replace onAlert or destroy the alert. With a
    // handler set, closing is left to it.
    if (const auto answer = onAlert) {
        answer(action);
    } else {
        Close();
    }
}

void Alert::CloseImmediately() {
    // The answer may destroy the alert. The reference tells whether openingTime can still be
    // restored for the next opening.
    const Engine::Ref<Alert> self = this;
    const float time = openingTime;
    openingTime = 0;
    OnBackButtonPressed();
    if (self) openingTime = time;
}

// Without reportBack this acts as a press of the cancel button or, if there is none, of the OK
// button, and so goes through the same handlers.
void Alert::OnBackButtonPressed() {
    if (reportBack) {
        CloseAction(kBack);
    } else if (const auto& button = buttonCancel ? buttonCancel : buttonOk) {
        button->OnButtonClick(*button);
    } else {
        Close();
    }
}

// --- Appearance

void Alert::WillOpen() {
    Panel::WillOpen();
    // Gives the box its size before it begins to appear.
    Layout(Parent());
}

void Alert::SetAppearanceProgress(float progress) {
    appearanceProgress_ = progress;
    if (boxAnimation_) boxAnimation_->UpdateAnimationState(progress);
}

// --- Texts

void Alert::SetTitle(const std::string& title) {
    if (!alertTitle) return;
    alertTitle->SetText(title);
    UpdateLayout();
}

void Alert::SetText(const std::string& text) {
    if (!alertText) return;
    alertText->SetText(text);
    UpdateLayout();
}

void Alert::SetCaption(const Engine::Ref<Button>& button, const Engine::Ref<SpriteText>& caption,
                       const std::string& text) {
    if (!caption) return;
    caption->SetText(text);
    // The pressed look has a text of its own, which would otherwise show the old caption under the
    // finger.
    const Engine::SceneObject* pressed = button ? button->Object().Find("pressed") : nullptr;
    if (auto* second = pressed ? pressed->GetBelow<SpriteText>() : nullptr) second->SetText(text);
}

void Alert::SetOkTitle(const std::string& caption) {
    SetCaption(buttonOk, buttonOkCaption, caption);
    FitLoneButton();
}

void Alert::SetCancelTitle(const std::string& caption) {
    SetCaption(buttonCancel, buttonCancelCaption, caption);
    FitLoneButton();
}

void Alert::FitLoneButton() {
    const bool isOk = buttonOk && !buttonCancel;
    // Goes on only for a single button: a lone cancel button, or a lone OK button if
    // fixAutoButtonOkWidth is set.
    if (isOk ? !fixAutoButtonOkWidth : !buttonCancel || buttonOk) return;
    Button& button = isOk ? *buttonOk : *buttonCancel;
    const auto& caption = isOk ? buttonOkCaption : buttonCancelCaption;
    const Control* area = button.Parent();
    if (!caption || !area || !button.Object().GetBelow<SpriteBase>()) return;
    const float width = boxSize_.x;
    // In a box 300 wide with sides of 20 and 40 and a proportion of 0.5, 300 - (60 + 150) leaves
    // 90, so each border becomes 45. A negative rest gives 0.
    const float spare = width - (Sides(*area) + Sides(*caption) + buttonWidthProportion * width);
    button.borderMin.x = button.borderMax.x = std::max(0.0f, std::floor(spare / 2));
}

// --- Layout

void Alert::UpdateLayout() {
    if (!isReady_) return;
    const float titleHeight = HasTitle() ? initialTitleDesignSize_.y : 0;
    if (titleControl) titleControl->SetActive(HasTitle());
    if (messageControl) messageControl->borderMax.y = titleHeight;
    if (HasTitle()) {
        const SpriteText& title = *alertTitle;
        alertTitle->SetExpectedWidthAndHeight(boxSize_.x - Sides(title),
                                              titleHeight - title.borderMin.y - title.borderMax.y);
    }
    if (!alertText) return;
    SpriteText& text = *alertText;
    const float top = HasTitle() ? titleHeight : noTitleBorder;
    if (!text.Text().empty()) {
        // Counted from the initial border, so repeated calls don't add noTitleBorder again and
        // again.
        text.borderMax.y = initialTextBorderMax_.y + (HasTitle() ? 0 : noTitleBorder);
        // The limit is mostHeight_, since boxSize_.y may already have shrunk to an earlier text.
        // With 400 at most, a title of 50 and borders of 10 and 10, the text may take 330.
        text.SetExpectedWidthAndHeight(WholePixel(boxSize_.x - Sides(text)),
                                       WholePixel(mostHeight_ - top - text.borderMin.y - initialTextBorderMax_.y));
    }
    const float textHeight = text.Text().empty() ? 0 : text.designSize.y;
    // A title of 50, borders of 10 and 10 and a text of 100 make a box of 170. An empty text adds
    // no height, but its borders remain.
    boxSize_.y = WholePixel(titleHeight + text.borderMin.y + textHeight + text.borderMax.y);
    ShowBoxSize();
}

void Alert::OnLayout() {
    const Vector2 room = Size();
    // Waits until there is real room; with a size of zero the limits would come out as nothing or
    // less.
    if (needsBoxSizes_ && room.x > 0 && room.y > 0) {
        needsBoxSizes_ = false;  // it may ask for another layout
        UpdateInnerLayout();
    }
}

// What the template wants is the limit, not the present size: a box that had to shrink grows again when the phone is
// turned back.
void Alert::UpdateInnerLayout() {
    SetAlertBoxSizes(initialBoxDesignSize_, boxOuterBorders);
    // UpdateLayout returns before it shows the size if there is no alertText, so this call serves
    // such boxes.
    ShowBoxSize();
    FitLoneButton();
}

void Alert::SetAlertBoxSizes(Vector2 most, Vector2 borders) {
    // The borders count on both sides: 320 by 480 with borders of 20 leaves 280 by 440, so a
    // template of 300 by 200 becomes 280 by 200.
    const Vector2 room = Size(true) - borders * 2.0f;
    boxSize_ = {std::min(most.x, room.x), std::min(most.y, room.y)};
    // Kept apart, because UpdateLayout goes on to lower boxSize_.y to what the text needs.
    mostHeight_ = boxSize_.y;
    UpdateLayout();
}

}  // namespace Tovu::Interface::Alerts
