#pragma once

#include <functional>
#include <string>

#include "engine/math/Color.h"

namespace Engine {
class SceneObject;
}

// Gives a subtree its styles after it was made: the tags of its controls become colours and sizes.
namespace Tovu::Interface::UIUtils {

using ColorByKey = std::function<Engine::Color(const std::string& tag)>;

// Inactive objects are included.
void ColorizeRecursively(Engine::SceneObject& root, const ColorByKey& colorByKey);

// With the present colour mode.
void ChangeStyleRecursively(Engine::SceneObject& root);

}  // namespace Tovu::Interface::UIUtils
