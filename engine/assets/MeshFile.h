#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/render/Mesh.h"

// Meshes in files, as our tools write them.
namespace Engine {

std::string EncodeMesh(const Mesh& mesh);

// Null for what is no whole mesh, and for one whose triangles point beyond its vertices.
std::shared_ptr<Mesh> DecodeMesh(std::string_view content);

}  // namespace Engine
