/*
 * Switches a renderer between materials shared with others and copies of its own: the setters
 * clear ownsMaterials_, and the next OwnMaterials copies the whole list once.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/scene/SceneObject.h"

namespace Engine {

void MeshRenderer::SetMaterial(std::shared_ptr<Material> material) {
    materials_.clear();
    if (material) materials_.push_back(std::move(material));
    ownsMaterials_ = false;
}

void MeshRenderer::SetMaterials(std::vector<std::shared_ptr<Material>> materials) {
    // OwnMaterials copies each entry without a look for null, so none may stay: {a, null, b}
    // becomes {a, b}.
    std::erase(materials, nullptr);
    materials_ = std::move(materials);
    ownsMaterials_ = false;
}

const std::vector<std::shared_ptr<Material>>& MeshRenderer::OwnMaterials() {
    if (!ownsMaterials_) {
        for (auto& material : materials_) material = std::make_shared<Material>(*material);
    }
    ownsMaterials_ = !materials_.empty();
    return materials_;
}

std::shared_ptr<Material> MeshRenderer::OwnMaterial() {
    OwnMaterials();
    return SharedMaterial();
}

Bounds MeshRenderer::WorldBounds() const {
    return mesh_->GetBounds().Transformed(Object().LocalToWorld());
}

}  // namespace Engine
