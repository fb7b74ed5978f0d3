#pragma once

#include "common/interface/display/SpriteBase.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// The Moon as it is lit. Its sprite's material has the input "_Light", the direction to the Sun.
class MoonPhaseControl : public Control {
public:
    Engine::Ref<SpriteBase> sprite;

    // Both in radians: how far the light comes from behind the viewer, and how far the disc is turned.
    void UpdateState(float phaseAngle, float moonAngle);
};

}  // namespace Tovu::Interface
