#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// The alert that asks for a moment, at the place and time of the application.
void BuildSetDateTimeScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
