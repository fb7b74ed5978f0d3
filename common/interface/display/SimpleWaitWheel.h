#pragma once

#include "common/interface/display/SpriteBase.h"

namespace Tovu::Interface {

// A picture that turns for as long as something takes.
class SimpleWaitWheel : public Sprite {
public:
    float Speed = 1;  // half turns a second

    void OnUpdate() override;
};

}  // namespace Tovu::Interface
