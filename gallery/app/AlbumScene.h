#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// What the maker has photographed and filmed: a picture of its media service, the albums of its gallery, and a series
// of films. Start gallery/stand_in_server first; without a server, what has been here before shows.
void BuildAlbumScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
