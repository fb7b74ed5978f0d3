#pragma once

#include <vector>

#include "common/interface/buttons/Button.h"

namespace Tovu::Interface {

// Shows one of several buttons.
class MultistateButton : public Control {
public:
    std::vector<Engine::Ref<Button>> stateButtons;
    int startState = 0;

    // -1 before the first one.
    int CurrentState() const { return currentState_; }
    // A state without a button shows none.
    void ChangeState(int newState);

    void OnCreate() override { ChangeState(startState); }

private:
    int currentState_ = -1;
};

}  // namespace Tovu::Interface
