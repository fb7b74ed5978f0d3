#include "common/interface/buttons/TabsAnimator.h"

namespace Tovu::Interface {
namespace {

// Without a change of its width.
void MoveAside(Control& tab, float x) {
    tab.borderMin.x = x;
    tab.borderMax.x = -x;
}

}  // namespace

void TabsAnimator::Init() {
    tab0->SetActive(true);
    tab1->SetActive(true);
    panelWidth_ = tab0->Size(true).x;
}

void TabsAnimator::UpdateAppearance(float value) {
    MoveAside(*tab0, -panelWidth_ * value);
    MoveAside(*tab1, panelWidth_ * (1 - value));
    // The one that has left must not show in a wider place.
    tab0->SetActive(value < 1);
    tab1->SetActive(value > 0);
}

}  // namespace Tovu::Interface
