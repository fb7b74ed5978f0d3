#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// The page of reminders, open over buttons for everything else that asks for one or for a moment.
void BuildRemindersScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
