#pragma once

#include <array>

#include "common/interface/buttons/Button.h"

namespace Tovu::Interface {

enum class ItemDetailsType { None, Group, SelectableGroup };

// The mark at the right end of a row that says what a tap leads to.
class ListItemDetails : public Control {
public:
    std::array<Engine::Ref<Control>, 3> detailsControls;  // by type

    ItemDetailsType CurrentType() const { return currentType_; }
    void SetCurrentType(ItemDetailsType type);
    // Replaces what a tap on the present mark does, when that is a button.
    void SetOnDetailClick(std::function<void(Button&)> handler);

private:
    Control* Current() const { return detailsControls[static_cast<std::size_t>(currentType_)].Get(); }

    ItemDetailsType currentType_ = ItemDetailsType::None;
};

}  // namespace Tovu::Interface
