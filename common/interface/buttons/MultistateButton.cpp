/*
 * Shows the button whose index equals the state and hides the others; a repeated state returns
 * before any button is touched.
 */
#include "common/interface/buttons/MultistateButton.h"

namespace Tovu::Interface {

void MultistateButton::ChangeState(int newState) {
    if (newState == currentState_) return;
    currentState_ = newState;
    for (int i = 0; i < static_cast<int>(stateButtons.size()); ++i) {
        if (Button* button = stateButtons[static_cast<std::size_t>(i)].Get()) button->SetActive(i == newState);
    }
}

}  // namespace Tovu::Interface
