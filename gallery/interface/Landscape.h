#pragma once

#include <memory>

#include "engine/Engine.h"

namespace Tovu::Interface {

// A photograph for pages that need one: the last light behind two ranges of hills, with the Moon.
std::shared_ptr<Engine::Texture> MakeLandscape(int width, int height);

}  // namespace Tovu::Interface
