#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Interface {

// The search screen with a piece of sky, all places, and two servers that take their time.
void BuildSearchViewScene(Engine::SceneObject& root);

}  // namespace Tovu::Interface
