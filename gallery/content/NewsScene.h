#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// The news of a server: a list, and articles with all kinds of blocks. Start gallery/stand_in_server first; without a
// server the last ones show.
void BuildNewsScene(Engine::SceneObject& root);

// How pictures fit into their frames, and how they come.
void BuildPicturesScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
