/*
 * Shows the control that belongs to the chosen type, hides the others and takes on its size, or
 * none if that type has no control.
 */
#include "common/interface/lists/ListItemDetails.h"

#include <utility>

namespace Tovu::Interface {

void ListItemDetails::SetCurrentType(ItemDetailsType type) {
    currentType_ = type;
    const Control* current = Current();
    for (const auto& control : detailsControls) {
        if (control) control->SetActive(control == current);
    }
    designSize = current ? current->designSize : Vector2{};
    SetActive(type != ItemDetailsType::None);
}

// Reaches only the button of the present type, so SetCurrentType has to come first.
void ListItemDetails::SetOnDetailClick(std::function<void(Button&)> handler) {
    const Control* current = Current();
    if (auto* button = current ? current->Object().Get<Button>() : nullptr) {
        button->OnButtonClick.Assign(std::move(handler));
    }
}

}  // namespace Tovu::Interface
