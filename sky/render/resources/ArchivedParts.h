#pragma once

#include <map>
#include <memory>
#include <string>

#include "common/foundation/basics/Json.h"
#include "engine/Engine.h"
#include "engine/scene/Component.h"

namespace Tovu::Sky {

// What came in an archive to make an object from: plain values, and the meshes and pictures that they name. A builder
// function of the application finds it on its object:
//
//   {"builder": "Probe", "meshes": ["Body"], "textures": ["Foil"], "spin": 3}
//
//   templates.Register("Templates/Archived/Probe", [](SceneObject& object) {
//       const ArchivedParts& parts = *object.Get<ArchivedParts>();
//       ...
//   });
class ArchivedParts : public Engine::Component {
public:
    std::shared_ptr<const Json> values;
    std::map<std::string, std::shared_ptr<Engine::Mesh>> meshes;
    std::map<std::string, std::shared_ptr<Engine::Texture>> textures;
};

// Builders that archives may ask for. "Model" is one: each of its "parts" is an object with the name
// of a mesh, a shader, a picture ("texture"), and where it wants them a "color" and "position" of numbers.
void RegisterArchivedModel();

}  // namespace Tovu::Sky
