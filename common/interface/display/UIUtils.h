#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/Engine.h"
#include "engine/math/Color.h"

// Gives a subtree its styles after it was made: the tags of its controls become colours and sizes.
namespace Tovu::Interface::UIUtils {

using ColorByKey = std::function<Engine::Color(const std::string& tag)>;
using FontSizeByKey = std::function<int(const std::string& tag)>;

// Inactive objects are included.
void ColorizeRecursively(Engine::SceneObject& root, const ColorByKey& colorByKey);

// The base sizes of all texts that have a tag for it.
void ChangeFontRecursively(Engine::SceneObject& root, const FontSizeByKey& fontSizeByKey);

// With the present colour mode.
void ChangeStyleRecursively(Engine::SceneObject& root);

// Colours the links of a text for a control that cannot follow touches on them.
std::string ColorizeHrefs(std::string_view text, const ColorByKey& colorByKey);

}  // namespace Tovu::Interface::UIUtils
