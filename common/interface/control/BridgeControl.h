#pragma once

#include "common/interface/control/Control.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// Takes touches in one place and gives them to a control elsewhere in the tree.
class BridgeControl : public Control {
public:
    // May be empty: events are then dropped and the questions get default answers.
    Engine::Ref<Control> destination;

    void OnEnabled() override;
    void OnDisabled() override;

    void OnBegin(Vector2 pos) override;
    void OnEnd() override;
    void OnClick(Vector2 pos) override;
    void OnMove(Vector2 pos, Vector2 deltaPos) override;
    void OnMoveRight(Vector2 pos, Vector2 deltaPos) override;
    void OnMove2(const std::array<Vector2, 2>& pos, const std::array<Vector2, 2>& deltaPos) override;
    void OnSlide(Vector2 pos, Vector2 deltaPos, float deltaTime) override;
    void OnSlide2(const std::array<Vector2, 2>& pos, const std::array<Vector2, 2>& speed) override;
    bool OnWheel(float wheel) override;
    void OnLoseFocus() override;
    bool ScrollMousePriority() const override;
    float ClickLimit() const override;
};

}  // namespace Tovu::Interface
