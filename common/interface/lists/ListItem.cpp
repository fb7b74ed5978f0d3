#include "common/interface/lists/ListItem.h"

#include <algorithm>

namespace Tovu::Interface {
namespace {

bool IsShown(const Engine::Ref<Control>& control) {
    return control && control->Object().IsActive();
}

void Fill(SpriteText& text, const std::string& value) {
    text.richText = value.find("color") != std::string::npos;
    text.SetText(value);
}

void SetState(Control* line, float offset, SeparatorState state) {
    if (!line) return;
    line->SetActive(state != SeparatorState::None);
    const auto border = [&](SeparatorState one) {
        return state == one || state == SeparatorState::Bordered ? offset : 0;
    };
    line->BorderMin.x = border(SeparatorState::LeftBorder);
    line->BorderMax.x = border(SeparatorState::RightBorder);
}

}  // namespace

void ListItem::OnCreate() {
    Button::OnCreate();
    FindParts();
    UpdateBorders();
}

// Also before the row is active, so that a template can fill it.
void ListItem::FindParts() {
    if (!text) text = GetChild<SpriteText>(*this, "Text");
    if (!comment) comment = GetChild<SpriteText>(*this, "Comment");
    if (!separator) separator = GetChild<Control>(*this, "Separator");
}

void ListItem::SetText(const std::string& value) {
    FindParts();
    if (text) Fill(*text, value);
}

void ListItem::SetComment(const std::string& value) {
    FindParts();
    if (!comment) return;
    comment->SetActive(!value.empty());
    Fill(*comment, value);
    // The text makes room for it.
    if (text) text->BorderMin.y = value.empty() ? 0 : comment->BaseCharacterSize() + 2;
}

void ListItem::SetDescription(const std::optional<std::string>& value) {
    if (!descriptionContainer || !description) return;
    descriptionContainer->SetActive(value.has_value());
    if (!value) return;
    description->SetActive(!value->empty());
    description->SetText(*value);
}

void ListItem::SetLeft(Control* control) {
    left_ = control;
    PlaceSide(control, "Left", anchor::MIN_SIDE);
}

void ListItem::SetRight(Control* control) {
    right_ = control;
    PlaceSide(control, "Right", anchor::MAX_SIDE);
}

void ListItem::PlaceSide(Control* control, const char* name, anchor side) {
    FindParts();
    if (control) {
        if (text) control->Object().SetParent(*text->Object().Parent());
        control->Object().SetName(name);
        control->Anchor[0] = side;
    }
    UpdateBorders();
}

void ListItem::UpdateBorders() {
    float right = right_ ? std::max(right_->DesignSize.x + 2, offset) : offset;
    if (IsShown(right_)) {
        right_->BorderMax.x = offset;
        right += offset;
    }
    if (IsShown(left_)) left_->BorderMin.x = offset;
    for (SpriteText* line : {text.Get(), comment.Get()}) {
        if (!line) continue;
        line->BorderMin.x = left_ ? leftBorderFull : leftBorderEmpty;
        line->BorderMax.x = right;
    }
    if (description) description->BorderMin.x = description->BorderMax.x = offset;
}

void ListItem::SetTopSeparatorState(SeparatorState state) {
    SetState(topSeparator.Get(), offset, state);
}

void ListItem::SetBottomSeparatorState(SeparatorState state) {
    FindParts();
    SetState(separator.Get(), offset, state);
    if (Control* pressed = PressedControl()) {
        pressed->BorderMin.y = state == SeparatorState::None ? pressedBorderMin : 0;
    }
}

void ListItem::SetNormalColorTag(const std::string& tag) {
    if (auto* look = dynamic_cast<Colored*>(NormalControl())) look->colorTag = tag;
}

float ListItem::GetHeightWithDescription(float cellHeight) {
    if (!descriptionContainer || !description) return cellHeight;
    float height = 0;
    if (descriptionContainer->Object().IsActive()) {
        height = emptyDescriptionContainerHeight;
        descriptionContainer->BorderMax.y = cellHeight;
        if (const Control* list = parent(); list && description->Object().IsActive()) {
            description->SetExpectedWidth(list->size(true).x - description->BorderMin.x - description->BorderMax.x);
            height = description->BorderMax.y + description->DesignSize.y + description->BorderMin.y;
        }
        descriptionContainer->DesignSize.y = height;
    }
    if (cell) cell->BorderMin.y = height;
    return cellHeight + height;
}

}  // namespace Tovu::Interface
