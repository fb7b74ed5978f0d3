/*
 * Ties a control of the scene to an engine edit field, which exists from OnCreate to OnDestroy.
 * Outside that time a text set is kept in initialText_ and the other calls do nothing. Events of
 * the field are posted through the Dispatcher and handled later, while place, style and colour are
 * handed to it anew in each layout.
 */
#include "common/interface/fields/EditText.h"

#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"
#include "engine/base/Global.h"
#include "engine/device/EditField.h"
#include "engine/math/Rounding.h"

namespace Tovu::Interface {

using Engine::Global;

EditText::EditText() : font(&Global<Engine::Fonts>().Default()) {}

EditText::~EditText() = default;

void EditText::OnCreate() {
    Colored::OnCreate();
    clearButton_ = GetChild<Button>(*this, "ClearButton");
    placeHolder_ = Placeholder();
    if (clearButton_) {
        clearButton_->OnButtonClick.Assign([this](Button&) { SetText(""); });
        // Hidden by its alpha until TextChangedMessage reports a text.
        clearButton_->alpha = 0;
    }
    if (placeHolder_) placeHolder_->SetActive(enablePlaceholderOnStart);

    Dispatcher::Instance();
    field_ = std::make_unique<Engine::EditField>();
    field_->TextChanged.Add(
        [this](const std::string& text) { Post([text](EditText& self) { self.TextChangedMessage(text); }); });
    field_->FocusChanged.Add([this](bool on) { Post([on](EditText& self) { self.OnFocusChanged(self, on, true); }); });
    field_->Returned.Add([this](bool withShift) {
        Post([withShift](EditText& self) {
            // Stored before OnReturn is called, so that the handler can ask HasReturnedWithShift.
            // Without a handler, or if it returns true, the keyboard closes.
            self.hasReturnedWithShift_ = withShift;
            if (!self.OnReturn || self.OnReturn(self)) self.TurnKeyboard(false);
        });
    });
    // Hands over what was set before the field existed, now with the length limit applied.
    if (!initialText_.empty()) SetText(initialText_);
}

void EditText::OnDestroy() {
    field_.reset();
}

template <class Action>
void EditText::Post(Action action) {
    // The control may be gone by the time the action runs, so it is held by a Ref and checked
    // then. The action must carry its data by value for the same reason.
    Dispatcher::Add([self = Engine::Ref<EditText>(this), action] {
        if (self) action(*self);
    });
}

void EditText::TextChangedMessage(const std::string& text) {
    // Button and placeholder are brought up to date before the listeners hear of the text.
    if (clearButton_) clearButton_->alpha = text.empty() ? 0.0f : 1.0f;
    if (placeHolder_) placeHolder_->SetActive(text.empty());
    OnTextChanged(*this, text);
}

SpriteText* EditText::Placeholder() const {
    return GetChild<SpriteText>(*this, "PlaceHolder");
}

std::string EditText::GetText() const {
    return field_ ? field_->Text() : initialText_;
}

void EditText::SetText(const std::string& text) {
    if (!field_) {
        initialText_ = text;
        return;
    }
    // The limit may have changed since the last layout, so it is set before the text.
    field_->SetMaxLength(maxCharacters);
    field_->SetText(text);
}

void EditText::SetVisibility(bool visible) {
    isVisible_ = visible;
    UpdateVisibility();
}

void EditText::UpdateVisibility() {
    // isVisible_ keeps the caller's wish by itself, so being inactive for a while does not lose
    // it.
    if (field_) field_->SetVisible(isVisible_ && Object().IsActiveInHierarchy());
}

// A tap on its box may have called the keyboard when the field was hidden already and the page still going.
void EditText::OnDisabled() {
    UpdateVisibility();
    TurnKeyboard(false);
}

void EditText::TurnKeyboard(bool on) {
    if (field_) field_->SetFocused(on);
}

bool EditText::GetFocus() const {
    return field_ && field_->IsFocused();
}

void EditText::OnLayout() {
    if (!field_) return;  // below something inactive
    const auto& screen = Global<Engine::Screen>();
    const Vector2 whole{static_cast<float>(screen.Width()), static_cast<float>(screen.Height())};
    const auto pixels = [](float length) { return static_cast<float>(Engine::Truncate<int>(length)); };
    // The position is the centre of the box, counted from the middle of the screen with y upwards,
    // while margins count inwards from the edges. On a screen of 1000 by 2000, a box of 400 by 100
    // at (0, 500) gets left 300 and top 450, hence right 300 and bottom 1450.
    const float left = pixels(position_.x - size_.x / 2 + whole.x / 2);
    const float top = pixels(whole.y / 2 - position_.y - size_.y / 2);
    field_->SetMargins({top, whole.x - left - pixels(size_.x), whole.y - top - pixels(size_.y), left});
    field_->SetStyle({.font = font, .pixelSize = Engine::Truncate<int>(textSize * PixelScale()), .bold = bold});
    field_->SetNumeric(numeric);
    field_->SetReturnKey(returnKey);
    field_->SetMaxLength(maxCharacters);
    // The field takes a single colour, so the control's final alpha is multiplied into it.
    finalColor_ = color.WithAlpha(color.a * FinalAlpha());
    field_->SetColor(finalColor_);
}

}  // namespace Tovu::Interface
