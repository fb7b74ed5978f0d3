#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// Opens each kind of alert that the main screen shows.
void BuildAlertsScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
