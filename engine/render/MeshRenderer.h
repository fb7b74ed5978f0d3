#pragma once

#include <memory>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace Engine {

// Draws a mesh at its object's place, once with each of its materials. The parts of a mesh have a material each.
//
//   auto& renderer = object.Add<MeshRenderer>();
//   renderer.GetMesh().SetPositions(...);
//   renderer.SetMaterial(sprites);                          // shared with others
//   renderer.OwnMaterial()->SetColor("_Color", {1, 0, 0});  // from now on a copy of its own
class MeshRenderer final : public Component {
public:
    // An empty one of its own until another is set.
    Mesh& GetMesh() const { return *mesh_; }
    const std::shared_ptr<Mesh>& SharedMesh() const { return mesh_; }
    void SetMesh(std::shared_ptr<Mesh> mesh) { mesh_ = mesh ? std::move(mesh) : std::make_shared<Mesh>(); }

    // The first material, or null.
    std::shared_ptr<Material> SharedMaterial() const { return materials_.empty() ? nullptr : materials_.front(); }
    void SetMaterial(std::shared_ptr<Material> material);
    const std::vector<std::shared_ptr<Material>>& SharedMaterials() const { return materials_; }
    void SetMaterials(std::vector<std::shared_ptr<Material>> materials);

    // The same as copies that no other renderer uses; made at the first question after each SetMaterial.
    std::shared_ptr<Material> OwnMaterial();
    const std::vector<std::shared_ptr<Material>>& OwnMaterials();

    Bounds WorldBounds() const;

    // Before each camera that draws this object, also when the object turns out to be outside the picture. The material
    // may differ for each camera of a frame; a mesh or texture looks to all as it does in the end.
    Event<Camera&> BeforeDraw;

private:
    std::shared_ptr<Mesh> mesh_ = std::make_shared<Mesh>();
    std::vector<std::shared_ptr<Material>> materials_;
    bool ownsMaterials_ = false;
};

}  // namespace Engine
