/*
 * Feeds KineticList with rows and lengths from a provider and hands taps to an optional delegate.
 * With a provider, a layout first takes over how far the content has moved, then lets the base
 * class place the rows.
 */
#include "common/interface/lists/DynamicList.h"

#include "common/interface/control/MouseManager.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {

using Engine::Global;

void DynamicList::SetProvider(IListProvider& provider) {
    provider_ = &provider;
    provider.SetOwner(*this);
}

void DynamicList::OnLayout() {
    if (provider_) {
        const float moved = provider_->GetDisplacement();
        Shift(moved);
        // Waits until the content stands still at a new length: going from 300 to 420, the list
        // only shifts along, then jumps to its resting place without a glide.
        if (moved == 0 && provider_->TotalSpace() != settledSpace_) {
            settledSpace_ = provider_->TotalSpace();
            // Under a finger the content stays.
            if (!Global<MouseManager>().IsHeld(*this)) ScrollToPos(TargetPos(discreteMagnet), false, false);
        }
    }
    KineticList::OnLayout();
}

// Rows may come from a place where they were drawn in another size.
Control* DynamicList::Adopt(Control* row) {
    if (row) row->Object().SetParent(Object(), Engine::Keep::WorldPlacement);
    return row;
}

void DynamicList::OnItemClick(int section, int index) {
    if (delegate_) delegate_->OnItemClick(section, index);
}

void DynamicList::OnHeaderClick(int section) {
    if (delegate_) delegate_->OnHeaderClick(section);
}

void DynamicList::OnBesideClick() {
    if (delegate_) delegate_->OnBesideClick();
}

}  // namespace Tovu::Interface
