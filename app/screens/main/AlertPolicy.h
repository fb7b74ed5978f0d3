#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar::UI {

// Asks whether the terms of use are fine; they open as links.
inline constexpr const char* kAlertPolicyPath = "Templates/Interface/Alert/AlertPolicy";
void BuildAlertPolicy(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI
