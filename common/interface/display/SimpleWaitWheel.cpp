/*
 * Derives the rotation in each frame from the clock's running time, so no angle is carried from
 * frame to frame.
 */
#include "common/interface/display/SimpleWaitWheel.h"

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"

namespace Tovu::Interface {

void SimpleWaitWheel::OnUpdate() {
    const double turned = Engine::Global<Engine::Clock>().RunningTime() * static_cast<double>(Speed) * 180;
    // Wrapped as a whole number: 3 seconds at Speed 1 make 540, so 180 degrees.
    const auto degrees = Engine::Truncate<std::int64_t>(turned) % 360;
    Object().SetLocalRotation(Engine::Quaternion::AngleAxis(-static_cast<float>(degrees), {0, 0, 1}));
}

}  // namespace Tovu::Interface
