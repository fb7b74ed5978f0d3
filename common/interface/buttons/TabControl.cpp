/*
 * Keeps a list of named tabs and turns on the one whose name is in Selected. Tabs come from the
 * child objects or through AddElement, and Adopt points their touch events here. The name is the
 * only record of the selection, so GetSelected gives null while no tab bears it.
 */
#include "common/interface/buttons/TabControl.h"

#include <algorithm>

namespace Tovu::Interface {

void TabControl::OnCreate() {
    for (int i = 0; i < Object().ChildCount(); ++i) {
        if (auto* box = Object().Child(i)->Get<CheckBox>()) Adopt(*box);
    }
}

void TabControl::OnStart() {
    if (!Selected.empty()) SelectElement(std::string(Selected), true);
}

void TabControl::Adopt(CheckBox& element) {
    // A tab may live elsewhere and outlast this control.
    const Engine::Ref<TabControl> self = this;
    element.OnButtonDown.Assign([self, box = &element](Button&) {
        if (self) self->OnButtonDown(*box);
    });
    element.OnButtonClick.Assign([self, box = &element](Button&) {
        if (self) self->OnButtonClick(*box);
    });
    // A tab with a known name takes the place of the earlier one and its position in the order, so
    // names stay unique in the list.
    const auto known = std::ranges::find(elements_, element.Name(), [](const auto& entry) { return entry.first; });
    if (known != elements_.end()) {
        known->second = &element;
    } else {
        elements_.emplace_back(element.Name(), &element);
    }
}

void TabControl::AddElement(CheckBox* element, bool addToHierarchy) {
    if (!element) return;
    if (addToHierarchy) {
        element->Object().SetParent(Object());
        element->Object().SetLayerOfSubtree(Object().Layer());
    }
    Adopt(*element);
    // This also applies when Selected holds a name that no tab has; the new tab's name then
    // replaces it.
    if (!GetSelected()) SelectElement(element, true);
}

CheckBox* TabControl::Find(std::string_view name) const {
    for (const auto& [key, element] : elements_) {
        if (key == name) return element.Get();
    }
    return nullptr;
}

void TabControl::ShowSelected(const CheckBox* element) {
    for (const auto& [name, other] : elements_) {
        if (other) other->SetOn(other == element);
    }
}

void TabControl::SelectElement(CheckBox* element, bool) {
    if (!element) return;
    Selected = element->Name();
    // If another tab is listed under this name, the check boxes stay as they are.
    if (Find(Selected) == element) ShowSelected(element);
}

void TabControl::SelectElement(const std::string& elementName, bool) {
    Selected = elementName;
    if (const CheckBox* element = Find(elementName)) ShowSelected(element);
}

void TabControl::OnButtonDown(CheckBox& sender) {
    OnElementDown(*this, sender);
}

void TabControl::OnButtonClick(CheckBox& sender) {
    // Selects before the event, so that a listener already finds the new tab in GetSelected.
    SelectElement(&sender, true);
    OnElementSelected(*this, sender);
}

}  // namespace Tovu::Interface
