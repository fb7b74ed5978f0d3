#pragma once

#include "app/compass/orientation/GyroCompassRotation.h"
#include "engine/scene/Component.h"

namespace Tovu {

// Keeps the device's attitude up to date while a scene with the sky is open.
class SceneCore : public Engine::Component {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kTime + 1;  // before all that look at the sky

    // One for the whole process.
    static GyroCompassRotation& GyroCompass();

    void OnStart() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
};

}  // namespace Tovu
