/*
 * Keeps one box on by answering the boxes' clicks. A tapped box that reads as off was the chosen
 * one, so it is turned on again and SelectionChanged stays silent.
 */
#include "common/interface/buttons/RadiobuttonGroup.h"

namespace Tovu::Interface {

void RadiobuttonGroup::OnStart() {
    for (const Engine::Ref<CheckBox>& box : checkboxes) {
        if (!box) continue;
        box->OnButtonClick.Assign([self = Engine::Ref<RadiobuttonGroup>(this), box = box.Get()](Button&) {
            if (self) self->Select(*box);
        });
    }
}

void RadiobuttonGroup::Select(CheckBox& tapped) {
    if (!tapped.GetOn()) {
        tapped.SetOn(true);
        return;
    }
    for (const Engine::Ref<CheckBox>& box : checkboxes) {
        if (box && box != &tapped) box->SetOn(false);
    }
    SelectionChanged(tapped);
}

}  // namespace Tovu::Interface
