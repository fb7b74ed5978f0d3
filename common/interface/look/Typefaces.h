#pragma once

#include <string>

#include "engine/Engine.h"

namespace Tovu::Interface {

// The font that belongs to a size of the style table. Large figures are drawn lighter, names and heads stronger than
// the text below them; sizes without a font of their own have the application's.
const Engine::Font& FontOfSize(const std::string& sizeTag);

}  // namespace Tovu::Interface
