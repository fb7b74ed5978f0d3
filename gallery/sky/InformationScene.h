#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// A field guide to the sky: all that is said about one object of each kind, at the current place and moment.
void BuildInformationScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
