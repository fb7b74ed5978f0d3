#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Interface {

// Turns its object a little with every frame.
class EternalRotation : public Engine::Component {
public:
    float speed = 1;  // degrees a frame

    void OnUpdate() override { Object().Rotate(speed, {0, 0, 1}); }
};

}  // namespace Tovu::Interface
