#pragma once

#include <memory>
#include <string>

#include "engine/Engine.h"
#include "engine/files/ResourceArchive.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

// An asset of an archive, by its name there, on any thread; null when it is missing or of another kind.
template <class T>
std::shared_ptr<T> Unpack(const Engine::ResourceArchive& archive, const std::string& name);

template <>
std::shared_ptr<Engine::Mesh> Unpack(const Engine::ResourceArchive& archive, const std::string& name);
// Maps go round a globe: they repeat across.
template <>
std::shared_ptr<Engine::Texture> Unpack(const Engine::ResourceArchive& archive, const std::string& name);
// See ArchivedParts.
template <>
std::shared_ptr<Engine::Template> Unpack(const Engine::ResourceArchive& archive, const std::string& name);

}  // namespace Tovu::Sky
