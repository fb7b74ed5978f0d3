/*
 * Shows one task in two states, open and done, and places its texts. The setters act only on a
 * change, while OnStart shows both states once without comparing. The layout runs from the buttons
 * upwards and records where the title begins, so that a picture can be fitted above.
 */
#include "app/screens/intro/IntroBlock.h"

#include <algorithm>

#include "common/interface/display/ControlExtension.h"

namespace Tovu::Quenvar::UI {

// Needed because a SetDone(false) on a new block equals the stored value and would show nothing.
void IntroBlock::OnStart() {
    ShowDone();
    ShowInteractable();
    UpdateLayout();
}

void IntroBlock::SetDone(bool done) {
    if (isDone_ == done) return;
    isDone_ = done;
    ShowDone();
}

void IntroBlock::ShowDone() {
    blockDescription->SetActive(!isDone_);
    blockButtons->SetActive(!isDone_);
    if (mainPicture) mainPicture->SetActive(!isDone_);
    confirmPicture->SetActive(isDone_);
}

void IntroBlock::SetInteractable(bool interactable) {
    if (isInteractable_ == interactable) return;
    isInteractable_ = interactable;
    ShowInteractable();
}

void IntroBlock::ShowInteractable() {
    if (!buttons.empty()) buttons[0]->SetActive(isInteractable_);
    // Normally just one of the two shows: the first when interactable, the second when not. With
    // noTemplateButtons the second stays in both cases.
    if (buttons.size() > 1) buttons[1]->SetActive(!isInteractable_ || noTemplateButtons);
}

// --- Texts

void IntroBlock::SetBlockTitle(const std::string& text) {
    if (blockTitle->Text() != text) blockTitle->SetText(text);
}

void IntroBlock::SetBlockDescription(const std::string& text) {
    blockDescription->SetText(text);
    UpdateLayout();
}

void IntroBlock::SetButtonCaption(const std::string& caption, std::size_t index) {
    ControlExtension::SetAllCaptions(*buttons[index], caption);
}

// --- Layout

void IntroBlock::UpdateLayout() {
    const Interface::Vector2 size = Size(true);
    Interface::SpriteText& title = *blockTitle;
    Interface::SpriteText& description = *blockDescription;
    const Interface::Control& row = *blockButtons;
    description.SetExpectedWidth(size.x - description.borderMin.x - description.borderMax.x);
    // For a block 506 high, a title of 36, a description of 60 above a margin of 16, and a row of
    // 114 on the lower edge, this gives 316. The middle gives 253 + 36 = 289, which is less and
    // wins; with a title margin of 12, top_ is 241.
    const float aboveButtons =
        size.y - row.borderMin.y - row.designSize.y - description.designSize.y - description.borderMin.y;
    description.borderMax.y = std::min(size.y / 2 + title.designSize.y, aboveButtons);
    top_ = description.borderMax.y - title.designSize.y - title.borderMin.y;
    confirmPicture->borderMax.y = top_;
    // The mark takes the place at top_, so the title moves below it.
    title.borderMax.y = top_ + (isDone_ ? confirmPicture->designSize.y : 0);
}

}  // namespace Tovu::Quenvar::UI
