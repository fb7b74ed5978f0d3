#pragma once

#include "engine/math/Vector.h"

namespace Tovu::Interface::Alerts {

// How an alert appears and vanishes: a component beside it.
class IPanelAnimation {
public:
    // Whenever the box has got another size, in design points.
    virtual void Init(Engine::Vector2 alertBoxSize) = 0;
    // From 0, closed, to 1, open.
    virtual void UpdateAnimationState(float newState) = 0;
    virtual bool IsInitComplete() const = 0;

protected:
    ~IPanelAnimation() = default;
};

}  // namespace Tovu::Interface::Alerts
