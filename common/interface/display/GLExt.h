#pragma once

#include <memory>

#include "engine/Engine.h"
#include "engine/math/Matrix.h"
#include "engine/math/Rect.h"

// Helpers for drawing by hand; see Engine::Graphics::DrawQuad for a quad without a mesh.
namespace Tovu::Interface {

// From an object's own space to the corners -1 and 1 of a camera's picture.
Engine::Matrix4x4 MVP(const Engine::Camera& camera, const Engine::SceneObject& object);

// A rectangle that shows a whole texture, a little in front of the camera of a pixel matrix.
std::shared_ptr<Engine::Mesh> CreateQuadMesh(const Engine::Rect& place = {0, 0, 1, 1});

Engine::Rect RoundToInt(const Engine::Rect& rect);

}  // namespace Tovu::Interface
