/*
 * Keeps a line across a text by turning and stretching it to the diagonal of the text's box
 * whenever the words or the letter size change. OnLayout passes the control's color and tag on to
 * both parts.
 */
#include "common/interface/display/CrossedText.h"

#include <cmath>

#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/display/UIUtils.h"

namespace Tovu::Interface {
namespace {

constexpr float kDegrees = 57.29578f;
// The line is the diagonal of a box that is higher than the letters by this.
constexpr float kBoxHeight = 1.2f;

}  // namespace

void CrossedText::OnCreate() {
    Colored::OnCreate();
    FindParts();
}

void CrossedText::FindParts() {
    // SetText comes here too, so that a text can be set before OnCreate; the search is done once.
    if (text_) return;
    text_ = GetChild<SpriteText>(*this, "Text");
    line_ = GetChild<SpriteBase>(*this, "Line");
}

const std::string& CrossedText::Text() const {
    return text_->Text();
}

void CrossedText::SetText(const std::string& value) {
    FindParts();
    const float width = text_->GetTextWidthForCharacterSize(value, text_->BaseCharacterSize());
    const float angle = std::atan2(kBoxHeight * text_->BaseCharacterSize(), width);
    designSize.x = width;
    line_->Object().SetLocalRotation(Engine::Quaternion::AngleAxis(angle * kDegrees, {0, 0, 1}));
    // The diagonal by way of the cosine: letters of 20 make a box 24 high, and with a width of 32
    // the line is 40 long.
    line_->designSize.x = width / std::cos(angle);
    text_->SetText(value);
}

void CrossedText::SetCharacterSize(float size) {
    text_->SetBaseCharacterSize(size);
    // Measures again with the new size. The copy keeps SetText from reading the very string that
    // it replaces.
    SetText(std::string(Text()));
}

void CrossedText::OnLayout() {
    for (Colored* part : {static_cast<Colored*>(text_.Get()), static_cast<Colored*>(line_.Get())}) {
        if (part->color == color && part->colorTag == colorTag) continue;
        part->color = color;
        part->colorTag = colorTag;
        UIUtils::ChangeStyleRecursively(part->Object());
        // Takes back the color that the part has after styling, so that the next layout finds no
        // difference and the line gets the same color as the text.
        color = part->color;
    }
}

}  // namespace Tovu::Interface
