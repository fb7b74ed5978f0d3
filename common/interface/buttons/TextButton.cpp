/*
 * Finds the text, border and icon among the children and derives the button's width from them. The
 * setters call FindParts first and so work before OnCreate, while the getters only read what was
 * found and give an empty or zero value until then. A change of text or character size ends in
 * UpdateWidth, which writes designSize for the next layout.
 */
#include "common/interface/buttons/TextButton.h"

#include <algorithm>
#include <cmath>

#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteText.h"
#include "engine/base/Log.h"

namespace Tovu::Interface {
namespace {

constexpr float kBorders = 16;  // around text and icon
constexpr float kWidthStep = 4;

}  // namespace

void TextButton::OnCreate() {
    Button::OnCreate();
    FindParts();
    UpdateWidth();
}

// Also before it is active, so that a template can set its text.
void TextButton::FindParts() {
    // The text marks the search as done. The borders must be read only once, because OnLayout
    // later overwrites the right one.
    if (text_) return;
    text_ = GetChild<SpriteText>(*this, "Text");
    border_ = GetChild<SpriteBase>(*this, "Border");
    icon_ = GetChild<SpriteBase>(*this, "Icon");
    if (text_) {
        borderMin_ = text_->borderMin.x;
        borderMax_ = text_->borderMax.x;
    }
    if (icon_) {
        iconHeight_ = icon_->designSize.y;
        icon_->SetActive(false);
    }
}

const std::string& TextButton::Text() const {
    static const std::string none;
    return text_ ? text_->Text() : none;
}

void TextButton::SetText(const std::string& text) {
    FindParts();
    if (!text_) {
        Engine::Log::Error("Error: _text is null in TextButton");
        return;
    }
    text_->SetText(text);
    UpdateWidth();
}

float TextButton::CharacterSize() const {
    return text_ ? text_->BaseCharacterSize() : 0;
}

void TextButton::SetCharacterSize(float size) {
    FindParts();
    if (text_) text_->SetBaseCharacterSize(size);
    UpdateWidth();
}

bool TextButton::IsIconActive() const {
    return icon_ && icon_->Object().IsActive();
}

void TextButton::SetIconActive(bool active) {
    FindParts();
    if (icon_) icon_->SetActive(active);
}

float TextButton::IconSize() const {
    // With characters of 20 and an icon designed 32 high this gives 20; with characters of 40 it
    // gives 32.
    return icon_ ? std::min(CharacterSize(), iconHeight_) : 0;
}

Engine::Color TextButton::Color() const {
    return text_ ? text_->color : Engine::Color{};
}

void TextButton::SetColor(const Engine::Color& color) {
    FindParts();
    if (text_) text_->color = color;
    if (border_) border_->color = color;
    if (icon_) icon_->color = color;
}

float TextButton::TextAlpha() const {
    return text_ ? text_->alpha : 0;
}

void TextButton::SetTextAlpha(float alpha) {
    FindParts();
    if (text_) text_->alpha = alpha;
    if (icon_) icon_->alpha = alpha;
}

float TextButton::BorderAlpha() const {
    return border_ ? border_->alpha : 0;
}

void TextButton::SetBorderAlpha(float alpha) {
    FindParts();
    if (border_) border_->alpha = alpha;
}

void TextButton::SetWidth(float width) {
    // Rounds down to the step, so 103 becomes 100. The minimum is not rounded: with a minWidth of
    // 102 the result is 102.
    designSize.x = std::max(minWidth, std::floor(width / kWidthStep) * kWidthStep);
}

float TextButton::GetTextWidth(const std::string& text) const {
    return text_ ? EvenSize(text_->GetTextWidth(text)) : 0;
}

float TextButton::GetDesiredWidth(const std::string& text, bool hasIcon) const {
    const float icon = hasIcon ? IconSize() : 0;
    // A text of 60 with borders of 8 and 8 and an icon of 20 needs 60 + 16 + 16 + 20 = 112.
    return std::max(minWidth, GetTextWidth(text) + borderMin_ + borderMax_ + kBorders + icon);
}

void TextButton::UpdateWidth() {
    // Counts an icon that exists even while it is hidden, so showing it does not change the width.
    SetWidth(GetDesiredWidth(Text(), HasIcon()));
}

void TextButton::OnLayout() {
    const float icon = IsIconActive() ? IconSize() : 0;
    // Starts from the designed border each time, otherwise the icon's size would add up from one
    // layout to the next. Layout calls this before it reaches the children, so the new values
    // count in the same pass.
    if (text_) text_->borderMax.x = icon + borderMax_;
    if (icon_) icon_->designSize = {IconSize(), IconSize()};
}

}  // namespace Tovu::Interface
