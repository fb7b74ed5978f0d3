/*
 * Ties values of the controller to rows. Init builds the control and hooks a handler that writes
 * the person's change under the row's name, and Update reads the value back and shows it, so a
 * change from elsewhere appears at the next Update. Init must run first, since it sets the
 * controller and the controls that Update and Space use. The list of texts reports its choice
 * through a callback and rebuilds its rows when the choice changes.
 */
#include "common/screens/menus/ValueRows.h"

#include "common/interface/display/UIUtils.h"
#include "common/screens/menus/MenuDescription.h"

namespace Tovu::Interface::Menu {

// An Init() that uses this calls it first, because the handlers and Space() need controller_.
void ValueMenuItem::Build(IMenuController& controller, Control& list, const std::string& path) {
    controller_ = &controller;
    control_ = &MenuBuilder::Create(path, list);
    control_->Object().SetActive(false);
}

// --- On and off

ListItem& SwitcherMenuItem::Create(Control& list, bool isEnabled) const {
    // Both looks are made here, so apart from their templates they get the same texts and the same
    // handler.
    const std::string suffix = isEnabled ? "" : "Disabled";
    auto& row = MenuBuilder::Create<ListItem>("ListItem" + suffix, list, isEnabled);
    row.SetText(MenuUtils::Localize(text_));
    if (!comment_.empty()) row.SetComment(MenuUtils::Localize(comment_));
    if (description_) row.SetDescription(MenuUtils::Localize(*description_));
    auto& switcher = MenuBuilder::Create<Switcher>("Switcher" + suffix, row, isEnabled);
    // The value goes in before the handler is added, so filling the switch cannot play a click or
    // write the value back.
    switcher.SetOn(controller_->GetValue<bool>(name_), false);
    // Keeps copies of the name and the pointer instead of the row, so the controller must outlive
    // the switch.
    switcher.OnStateChanged.Add([name = name_, controller = controller_](Switcher&, bool on) {
        controller->PlayClick();
        controller->SetValue(name, on);
    });
    row.SetRight(&switcher);
    row.SetMouseControl(false);  // only the switch takes touches
    row.Object().SetActive(false);
    return row;
}

void SwitcherMenuItem::Init(IMenuController& controller, Control& list) {
    controller_ = &controller;
    enabledItem_ = &Create(list, true);
}

ListItem* SwitcherMenuItem::CurrentItem() const {
    if (isEnabled_) return enabledItem_.Get();
    // The disabled look is made on first use, under the parent of the enabled one, so Init() must
    // have run. Space() and GetControl() come through here too and may be what creates it.
    if (!disabledItem_) disabledItem_ = &Create(*enabledItem_->Parent(), false);
    return disabledItem_.Get();
}

void SwitcherMenuItem::Update(Control&) {
    ListItem* const shown = CurrentItem();
    ListItem* const other = isEnabled_ ? disabledItem_.Get() : enabledItem_.Get();
    // Swaps only if the other look is on show; a row that is hidden altogether stays hidden.
    if (other && other->Object().IsActive()) {
        other->Object().SetActive(false);
        shown->Object().SetActive(true);
    }
    auto* switcher = dynamic_cast<Switcher*>(shown->Right());
    const bool on = controller_->GetValue<bool>(name_);
    // Set only on a difference, so an unchanged value leaves the switch alone.
    if (switcher && switcher->GetOn() != on) switcher->SetOn(on, switcher->Object().IsActiveInHierarchy());
}

float SwitcherMenuItem::Space() const {
    return isVisible_ ? CurrentItem()->GetHeightWithDescription(controller_->DefaultItemHeight()) : 0;
}

// --- Sliders

void SliderMenuItem::Init(IMenuController& controller, Control& list) {
    // A row named "Volume" takes the template "Settings/VolumeItem".
    Build(controller, list, "Settings/" + name_ + "Item");
    slider_ = control_->Object().GetBelow<Slider>();
    // A template without a slider still gives a row, but one that shows no value.
    if (!slider_) return;
    slider_->OnChanged.Assign([this](Slider&, double progress, bool isMoving) {
        controller_->SetValue(name_, static_cast<float>(progress));
        // The value is stored first, so the action finds the final one.
        if (!isMoving) controller_->PerformAction("SliderStopped", name_);
    });
    slider_->OnSlideEnd.Assign([this](Slider&) { controller_->PerformAction("SliderEnded", name_); });
}

void SliderMenuItem::Update(Control&) {
    if (slider_) slider_->Progress = controller_->GetValue<float>(name_);
}

void RangeSliderMenuItem::Init(IMenuController& controller, Control& list) {
    Build(controller, list, "Settings/" + name_ + "Item");
    height_ = control_->designSize.y;
    slider_ = control_->Object().GetBelow<RangeSlider>();
    if (!slider_) return;
    slider_->OnChanged.Add([this](RangeSlider&, const FloatRange& progress, bool isMoving) {
        controller_->SetValue(name_, progress);
        if (!isMoving) controller_->PerformAction("RangeSliderStopped", name_);
    });
    slider_->OnSlideEnd.Assign([this](RangeSlider&) { controller_->PerformAction("RangeSliderEnded", name_); });
}

void RangeSliderMenuItem::Update(Control&) {
    if (slider_) slider_->Progress = controller_->GetValue<FloatRange>(name_);
}

float RangeSliderMenuItem::Space() const {
    return isVisible_ && usePrefabHeight_ ? height_ : ValueMenuItem::Space();
}

// --- Tabs

void TabControlMenuItem::Init(IMenuController& controller, Control& list) {
    // No "Item" at the end, unlike the sliders' templates.
    Build(controller, list, "Settings/" + name_);
    tabs_ = control_->Object().GetBelow<TabControl>();
    if (!tabs_) return;
    tabs_->OnElementSelected.Add([this](TabControl&, CheckBox& tab) {
        controller_->PlayClick();
        controller_->SetValue(name_, tab.Name());
    });
}

void TabControlMenuItem::Update(Control&) {
    if (!tabs_) return;
    const auto selected = controller_->GetValue<std::string>(name_);
    // A value that names no tab leaves the selection as it is.
    if (selected != tabs_->Selected && tabs_->IsElementExists(selected)) tabs_->SelectElement(selected, true);
}

// --- Nested lists

void NestedList::Init(std::vector<std::string> texts, const IMenuController& controller) {
    texts_ = std::move(texts);
    controller_ = &controller;
}

void NestedList::SetVariant(int variant) {
    // Each Update() of the row calls this; without the check each would rebuild the list.
    if (variant == variant_) return;
    variant_ = variant;
    ResetContent();
}

Control* NestedList::CreateItem(int, int index) {
    auto& row = MenuBuilder::Create<ListItem>("ListItem", *this);
    row.SetMouseControl(false);  // the list takes the taps
    row.SetText(MenuUtils::Localize(texts_[static_cast<std::size_t>(index)]));
    // A variant outside the list, such as -1, marks no row.
    const bool isChosen = index == variant_;
    auto& mark = MenuBuilder::Create("Menu/Icons/CheckMark", row);
    row.SetRight(&mark);
    mark.Object().SetActive(isChosen);
    const SeparatorArgs args{.index = index, .sectionLength = ItemCount(0)};
    row.SetTopSeparatorState(controller_->ItemSeparatorState(SeparatorPosition::Top, args));
    row.SetBottomSeparatorState(controller_->ItemSeparatorState(SeparatorPosition::Bottom, args));
    return &row;
}

void NestedList::OnItemClick(int, int index) {
    // Stored before the callback, so a SetVariant() with the same index, from there or from the
    // next Update(), returns at once.
    variant_ = index;
    if (nestedListItemSelected) nestedListItemSelected(index);
    ResetContent();
}

void NestedListMenuItem::Init(IMenuController& controller, Control& list) {
    Build(controller, list, "NestedListCell");
    list_ = GetChildRecursively<NestedList>(*control_, "List");
    // Update() uses the list unchecked, so a template without one is refused here.
    if (!list_) throw MenuError("\"NestedListCell\" has no list");
    list_->Init(items_, controller);
    list_->nestedListItemSelected = [this](int index) { controller_->SetValue(name_, index); };
    auto* cell = dynamic_cast<ListItem*>(control_.Get());
    if (cell && description_) cell->SetDescription(MenuUtils::Localize(*description_));
}

void NestedListMenuItem::Update(Control&) {
    list_->SetVariant(controller_->GetValue<int>(name_));
}

float NestedListMenuItem::Space() const {
    if (!isVisible_) return 0;
    // Three texts at a default height of 50 need 150; a ListItem then works out the height with
    // its description from that.
    const float height = controller_->DefaultItemHeight() * static_cast<float>(items_.size());
    auto* cell = dynamic_cast<ListItem*>(control_.Get());
    return cell ? cell->GetHeightWithDescription(height) : height;
}

}  // namespace Tovu::Interface::Menu
