#include "engine/render/MeshRenderer.h"

#include "engine/scene/SceneObject.h"

namespace Engine {

void MeshRenderer::SetMaterial(std::shared_ptr<Material> material) {
    materials_.clear();
    if (material) materials_.push_back(std::move(material));
    ownsMaterial_ = false;
}

void MeshRenderer::SetMaterials(std::vector<std::shared_ptr<Material>> materials) {
    std::erase(materials, nullptr);
    materials_ = std::move(materials);
    ownsMaterial_ = false;
}

std::shared_ptr<Material> MeshRenderer::OwnMaterial() {
    if (materials_.empty()) return nullptr;
    if (!ownsMaterial_) materials_.front() = std::make_shared<Material>(*materials_.front());
    ownsMaterial_ = true;
    return materials_.front();
}

Bounds MeshRenderer::WorldBounds() const {
    return mesh_->GetBounds().Transformed(Object().LocalToWorld());
}

}  // namespace Engine
