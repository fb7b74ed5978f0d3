/*
 * Fills a list row, sets the margins of its parts and decides when it looks pressed. The text
 * setters find their child controls before they use them, so they also work before OnCreate has
 * run. The touch handlers note two times, litFrom_ and litUntil_, and OnUpdate compares them with
 * the running time to switch the look. A change of a side control ends in UpdateBorders, which
 * makes room for it beside the texts.
 */
#include "common/interface/lists/ListItem.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {
namespace {

// Both the wait before a resting finger lights the row and the time a tap keeps it lit.
constexpr double kRest = 0.08;  // seconds

double Now() {
    return Engine::Global<Engine::Clock>().RunningTime();
}

bool IsShown(const Engine::Ref<Control>& control) {
    return control && control->Object().IsActive();
}

// Sets richText on each call, so a reused row does not keep the setting of its former text.
void Fill(SpriteText& text, const std::string& value) {
    text.richText = value.find("color") != std::string::npos;
    text.SetText(value);
}

// With offset 16, Bordered keeps 16 from both sides, LeftBorder 16 and 0, and Full 0 and 0.
void SetState(Control* line, float offset, SeparatorState state) {
    if (!line) return;
    line->SetActive(state != SeparatorState::None);
    const auto border = [&](SeparatorState one) {
        return state == one || state == SeparatorState::Bordered ? offset : 0;
    };
    line->borderMin.x = border(SeparatorState::LeftBorder);
    line->borderMax.x = border(SeparatorState::RightBorder);
}

}  // namespace

void ListItem::OnCreate() {
    Button::OnCreate();
    FindParts();
    UpdateBorders();
}

// --- Touch

void ListItem::OnDisabled() {
    // Without this, a time left over would light the row when it is shown again.
    litFrom_ = litUntil_ = 0;
    SetPressed(false);
    // A list that uses it again may have shorter names now.
    for (SpriteText* line : {text.Get(), comment.Get()}) {
        if (line) line->SetRealCharacterSize(line->BaseCharacterSize());
    }
}

void ListItem::OnBegin(Vector2 pos) {
    Button::OnBegin(pos);
    // After the base call, so that the row starts unlit whatever that call did to the look.
    SetPressed(false);
    litFrom_ = Now() + kRest;
    litUntil_ = 0;
}

void ListItem::OnClick(Vector2 pos) {
    // Set before the base call: if the click disables the row, OnDisabled can still clear it.
    litUntil_ = Now() + kRest;
    Button::OnClick(pos);
}

void ListItem::OnEnd() {
    litFrom_ = 0;
    Button::OnEnd();
    // If a click has set litUntil_ by now, the row stays lit until OnUpdate reaches that time;
    // otherwise it goes dark at once.
    SetPressed(litUntil_ != 0);
}

void ListItem::OnUpdate() {
    if (litFrom_ != 0 && Now() >= litFrom_) {
        litFrom_ = 0;
        SetPressed(true);
    }
    if (litUntil_ != 0 && Now() >= litUntil_) {
        litUntil_ = 0;
        SetPressed(false);
    }
}

// --- Content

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
    if (!text) return;
    // The text makes room for it; alone it takes a second line before it shrinks.
    text->borderMin.y = value.empty() ? 0 : comment->BaseCharacterSize() + 2;
    text->multiline = value.empty();
}

// The result lies in the active flags of container and text, which GetHeightWithDescription reads,
// so ask for the height afterwards.
void ListItem::SetDescription(const std::optional<std::string>& value) {
    if (!descriptionContainer || !description) return;
    descriptionContainer->SetActive(value.has_value());
    if (!value) return;
    description->SetActive(!value->empty());
    description->SetText(*value);
}

void ListItem::SetLeft(Control* control) {
    left_ = control;
    PlaceSide(control, "Left", Anchor::MinSide);
}

void ListItem::SetRight(Control* control) {
    right_ = control;
    PlaceSide(control, "Right", Anchor::MaxSide);
}

void ListItem::PlaceSide(Control* control, const char* name, Anchor side) {
    FindParts();
    if (control) {
        if (text) control->Object().SetParent(*text->Object().Parent());
        control->Object().SetName(name);
        control->anchor[0] = side;
    }
    UpdateBorders();
}

// With offset 16 and a right control 24 wide, the texts end 26 + 16 = 42 from the right while it
// is shown, 26 while it is hidden, and 16 without one. On the left it only counts whether there is
// a control.
void ListItem::UpdateBorders() {
    float right = right_ ? std::max(right_->designSize.x + 2, offset) : offset;
    if (IsShown(right_)) {
        right_->borderMax.x = offset;
        right += offset;
    }
    if (IsShown(left_)) left_->borderMin.x = offset;
    for (SpriteText* line : {text.Get(), comment.Get()}) {
        if (!line) continue;
        line->borderMin.x = left_ ? leftBorderFull : leftBorderEmpty;
        line->borderMax.x = right;
    }
    if (description) description->borderMin.x = description->borderMax.x = offset;
}

void ListItem::SetTopSeparatorState(SeparatorState state) {
    SetState(topSeparator.Get(), offset, state);
}

void ListItem::SetBottomSeparatorState(SeparatorState state) {
    FindParts();
    SetState(separator.Get(), offset, state);
    if (Control* pressed = PressedControl()) {
        pressed->borderMin.y = state == SeparatorState::None ? pressedBorderMin : 0;
    }
}

void ListItem::SetNormalColorTag(const std::string& tag) {
    if (auto* look = dynamic_cast<Colored*>(NormalControl())) look->colorTag = tag;
}

// A cell of 56 stays 56 without a description and becomes 56 + 16 = 72 with an empty one, by the
// default height.
float ListItem::GetHeightWithDescription(float cellHeight) {
    if (!descriptionContainer || !description) return cellHeight;
    float height = 0;
    if (descriptionContainer->Object().IsActive()) {
        height = emptyDescriptionContainerHeight;
        descriptionContainer->borderMax.y = cellHeight;
        if (const Control* list = Parent(); list && description->Object().IsActive()) {
            // The width has to be set before designSize.y is read below, since the wrapping
            // decides the height.
            description->SetExpectedWidth(list->Size(true).x - description->borderMin.x - description->borderMax.x);
            height = description->borderMax.y + description->designSize.y + description->borderMin.y;
        }
        descriptionContainer->designSize.y = height;
    }
    // Also runs with height 0, which gives the cell back the room of a description that is now
    // hidden.
    if (cell) cell->borderMin.y = height;
    return cellHeight + height;
}

}  // namespace Tovu::Interface
