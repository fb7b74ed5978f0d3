/*
 * Makes the cards once, lends them to the list and takes them back. Offsets are added up from the
 * current heights at each call, so they stay right while cards grow. For a fixed card,
 * GetDisplacement tells how far the list has to scroll along.
 */
#include "app/legend/LegendProvider.h"

#include <algorithm>
#include <utility>

#include "app/legend/LegendTemplate.h"

namespace Tovu::Quenvar::UI::Legend {

void LegendProvider::Create(Engine::SceneObject& owner) {
    cache_ = &owner.AddChild("LegendItemsCache");
    cache_->SetActive(false);
    for (const TableKind kind : TableKinds) {
        Engine::SceneObject& item = cache_->Instantiate(MakeLegendListItem(kind), std::string(Name(kind)));
        items_.emplace_back(item.Get<LegendListItem>());
    }
}

void LegendProvider::FixItem(int index) {
    fixedItem_ = {index, GetOffset(0, index)};
}

float LegendProvider::GetSpace(int /*section*/, int index) const {
    return index < 0 ? 0 : items_[static_cast<std::size_t>(index)]->designSize.y;
}

float LegendProvider::GetOffset(int section, int index) const {
    float offset = 0;
    for (int i = 0; i < index; ++i) offset += GetSpace(section, i);
    return offset;
}

float LegendProvider::GetDisplacement() {
    if (!fixedItem_) return 0;
    const float offset = GetOffset(0, fixedItem_->index);
    // If the cards above grew from 100 to 130 together, this is 30. The new offset is kept, so the
    // next call counts only what follows.
    const float moved = offset - std::exchange(fixedItem_->offset, offset);
    const float top = offset - static_cast<float>(list_->ScrollPosition()) - moved;
    const float below = top + GetSpace(0, fixedItem_->index) - list_->InsetedSize();
    // What would reach below the view is added, but no more than lies above the card, so its top
    // stays in view.
    return moved + std::clamp(below, 0.0f, std::max(0.0f, top));
}

Interface::Control* LegendProvider::CreateItem(int /*section*/, int index) {
    return items_[static_cast<std::size_t>(index)].Get();
}

bool LegendProvider::WillItemDestroy(Interface::Control& control, int /*section*/, int /*index*/) {
    control.Object().SetParent(*cache_);
    // The card is not given up: items_ hands it out again.
    return false;
}

}  // namespace Tovu::Quenvar::UI::Legend
