#include "common/interface/display/MoonPhaseControl.h"

#include <cmath>

#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/MathEx.h"

namespace Tovu::Interface {

void MoonPhaseControl::UpdateState(float phaseAngle, float moonAngle) {
    if (!sprite) return;
    sprite->Object().SetLocalRotation(
        Engine::Quaternion::AngleAxis(moonAngle * static_cast<float>(MathLib::MathEx::Rad2Deg), {0, 0, 1}));
    // A copy for each icon, so that several phases can show side by side.
    sprite->OwnMaterial().SetVector("_Light", {std::sin(phaseAngle), 0, std::cos(phaseAngle), 0});
}

}  // namespace Tovu::Interface
