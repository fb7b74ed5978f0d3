#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// A button for each table, in the order of the legend. They open above a time machine.
void BuildTablesScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
