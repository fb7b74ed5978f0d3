#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "sky/render/resources/BaseResourceLoaderObject.h"
#include "sky/render/resources/LodResourceLoader.h"

namespace Tovu::Sky {

// Shows a mesh with a material on its object. What is there stays until something at least as good has come.
class LodResourceLoaderObject : public BaseResourceLoaderObject {
public:
    using TextureParams = std::map<std::string, LodMaterialTextureLoadParams>;

    std::vector<std::string> shaders;  // by level; an empty one is that of the level below
    std::string meshPath;
    ResourceSourceType meshType = ResourceSourceType::StreamingAssetsAssetBundle;
    std::string texturesPath;
    ResourceSourceType texturesType = ResourceSourceType::StreamingAssetsAssetBundle;
    bool meshAndMaterialAreNotSynced = false;  // each is shown as soon as it comes

    std::function<void(int)> MeshLoaded;
    std::function<void(int)> MaterialLoaded;
    // What a level asks of each slot of its material.
    std::function<TextureParams(int)> materialTextureNameParams;

    void UnloadResources() override;
    bool IsReady() const override { return lodMesh_ && lodMaterial_; }

    const LodPtr<Engine::Mesh>& LodMesh() const { return lodMesh_; }
    const LodPtr<Engine::Material>& LodMaterial() const { return lodMaterial_; }

    ~LodResourceLoaderObject() override { CancelLoads(); }

protected:
    void LoadTargetLOD() override;
    void ClearLodCache() override;

private:
    void LoadApart();
    void LoadTogether();
    bool LoadMeshCompletion(const LodPtr<Engine::Mesh>& mesh);
    bool LoadMaterialCompletion(const LodPtr<Engine::Material>& material);
    void Show();
    void CancelLoads();
    LodMaterialLoadParams MaterialParams() const;
    std::string ShaderByLOD(int lod) const;

    LodPtr<Engine::Mesh> lodMesh_;
    LodPtr<Engine::Material> lodMaterial_;
    std::map<int, LodPtr<Engine::Mesh>> meshLodCache_;
    std::map<int, LodPtr<Engine::Material>> materialLodCache_;
    std::vector<std::shared_ptr<ICancelable>> loadWorks_;
};

}  // namespace Tovu::Sky
