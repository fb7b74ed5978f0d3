#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar::UI {

// Makes the time machine: as wide as its parent, at its foot. It reaches below a safe area that it stands in.
//
//   auto& machine = *safeArea.Instantiate(BuildTimeMachine, "TimeMachine").Get<TimeMachine>();
void BuildTimeMachine(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI
