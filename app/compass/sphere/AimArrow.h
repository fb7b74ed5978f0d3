#pragma once

#include "app/core/calculators/PositionDataCalculator.h"
#include "engine/base/Ref.h"
#include "engine/render/Camera.h"

namespace Tovu::Quenvar {

// Shows from the middle of the screen towards an object that is out of sight.
class AimArrow : public Engine::Component {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;

    const BasicPositionDataCalculator* calculator = nullptr;
    Engine::Ref<Engine::Camera> mainCamera;

    void SetAlpha(float value);

    void OnUpdate() override;

private:
    void UpdateAlpha();

    float userAlpha_ = 1;
    float hideAlpha_ = 1;  // fades when the object comes into sight
};

}  // namespace Tovu::Quenvar
