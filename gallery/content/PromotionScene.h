#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// Advertisements of a server, in words and with a picture, and the panel before those of a network. Start
// gallery/stand_in_server first. Quenvar itself shows none.
void BuildPromotionScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
