#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// The side menu and the pages that it opens, over the sky. Rows that lead to other screens show their name.
void BuildMenuScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
