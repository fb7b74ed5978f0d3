/*
 * Turns and stretches a line along the ground to follow a sky object. Init keeps only the
 * calculator's address and must come before SetParams, so the calculator has to outlive the line.
 */
#include "app/compass/sphere/DynamicLine.h"

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

void DynamicLine::Init(const BasicPositionDataCalculator& calculator, bool isShadow, const SkyParams& skyParams) {
    calculator_ = &calculator;
    isShadow_ = isShadow;
    SetParams(skyParams);
}

void DynamicLine::SetParams(const SkyParams& skyParams) {
    const Sky::PositionData place = calculator_->PositionData(skyParams);
    auto azimuth = static_cast<float>(place.Azimuth);
    float length = 1;
    if (isShadow_) {
        azimuth += 180;
        // A shadow at altitude 30 gets length 2/3, and none at or below the horizon.
        length = place.Altitude > 0 ? static_cast<float>(1 - place.Altitude / 90) : 0;
    }
    Object().SetLocalRotation(Engine::Quaternion::AngleAxis(azimuth, {0, 1, 0}));
    Object().SetLocalScale({length, length, length});
}

}  // namespace Tovu::Quenvar
