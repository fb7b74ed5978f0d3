#pragma once

#include <string>

#include "engine/Engine.h"
#include "engine/math/Rect.h"

namespace Tovu::Interface {

// What an object covers of a camera's picture, in screen pixels: grown by a border and cut to the picture. Without
// width for one that is outside, behind the camera or draws nothing.
Engine::Rect GetObjectScreenRect(const Engine::SceneObject& object, const Engine::Camera& camera, float border = 0);

// The names from the outermost object down to this one, "Screen/Panel/Title".
std::string FullName(const Engine::SceneObject& object);

}  // namespace Tovu::Interface
