#pragma once

#include <array>

#include "app/compass/sphere/Caption.h"

namespace Tovu::Quenvar {

// A sight in the middle of the screen, with the azimuth and the altitude that the camera looks at.
class AimSight : public Engine::Component {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;

    Engine::Ref<Engine::Camera> mainCamera;
    std::array<Caption*, 2> labels{};         // azimuth, altitude
    std::array<Engine::Vector2, 2> labelPos;  // pixels from the middle

    void SetAlpha(float value);

    void OnStart() override;
    void OnUpdate() override;
};

}  // namespace Tovu::Quenvar
