#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// A field guide to the sky: all that is said about one object of each kind, at the current place and moment. The log
// has it too, word for word, and is kept in a file (FileLogger).
void BuildInformationScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
