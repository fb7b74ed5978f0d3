#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// Lays its children out in the size that it was designed with, and stretches the result to the size that it gets.
class ScalingPanel : public Control {
public:
    // What it covers on the screen.
    Vector2 Size(bool inPoints = false) const override;

    void OnLayout() override;
    bool HitTest(Vector2 pos) const override { return InRect(position_, Size(), ToLayout(pos)); }

protected:
    Vector2 ContentScale() const override { return scale_; }

private:
    Vector2 scale_{1, 1};
};

}  // namespace Tovu::Interface
