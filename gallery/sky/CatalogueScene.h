#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// The whole catalogue, to browse and to search in the language of the interface: each row tells how bright an object
// is, where it stands now and when it rises on this day. The scene "gallery/catalogue".
void BuildCatalogueScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
