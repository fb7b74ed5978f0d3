#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// The satellites that a server knows, by category and by name, each with its next pass over the place that is set. The
// scene "gallery/satellites"; it needs a server, such as the program stand_in_server.
void BuildSatellitesScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
