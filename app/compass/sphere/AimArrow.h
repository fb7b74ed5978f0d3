#pragma once

#include <optional>

#include "app/core/calculators/PositionDataCalculator.h"
#include "engine/base/Ref.h"
#include "engine/math/Rect.h"
#include "engine/render/Camera.h"

namespace Tovu::Quenvar {

// Shows from the middle of the screen towards an object that is out of sight.
class AimArrow : public Engine::Component {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;

    const BasicPositionDataCalculator* calculator = nullptr;
    Engine::Ref<Engine::Camera> mainCamera;

    void SetAlpha(float value);
    // On the screen, in pixels; nothing while the object is in sight.
    std::optional<Engine::Rect> Box() const;

    void OnUpdate() override;

private:
    void UpdateAlpha();

    Sky::SkyParams shown_;  // to the second, like the sky: else each frame would be another picture
    float userAlpha_ = 1;
    float hideAlpha_ = 1;  // fades when the object comes into sight
};

}  // namespace Tovu::Quenvar
