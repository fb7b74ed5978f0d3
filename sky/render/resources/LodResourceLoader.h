#pragma once

#include <memory>
#include <optional>
#include <string>

#include "common/foundation/startup/AsyncWorkQueue.h"
#include "sky/render/resources/LodLoadParams.h"
#include "sky/render/resources/LodResource.h"
#include "sky/render/resources/LodResourceLoadWork.h"
#include "sky/render/resources/LodResourceLoaderHelper.h"

namespace Tovu::Sky {

using MeshWork = LodWork<LodResource<Engine::Mesh>>;
using TextureWork = LodWork<LodResource<Engine::Texture>>;
using SceneObjectWork = LodWork<LodResource<Engine::Template>>;
using MaterialWork = LodWork<LodResource<Engine::Material>>;
using MeshAndMaterialWork = LodWork<LodMeshAndMaterial>;

using MeshCallback = MeshWork::element_type::Callback;
using TextureCallback = TextureWork::element_type::Callback;
using SceneObjectCallback = SceneObjectWork::element_type::Callback;
using MaterialCallback = MaterialWork::element_type::Callback;
using MeshAndMaterialCallback = MeshAndMaterialWork::element_type::Callback;

// Meshes, textures, materials and object templates by name and level of detail. What is in memory is shared. A level
// that is missing gives the next lower one, out of the first source that has it.
//
//   auto work = LodResourceLoader::MainLoader().LoadMeshAsync("Planets/Earth", 3, {}, kShipped);
//   work->Then([this](const LodPtr<Mesh>& mesh) { ... });
//
// A request may be complete when the call returns; its callback is then never called. Otherwise that is called once, in
// a later frame. The forms with "Enqueue" load one thing after the other, so that many requests spread over frames.
class LodResourceLoader {
public:
    using Lod = std::optional<int>;
    using Source = std::optional<ResourceSourceType>;

    LodResourceLoader();
    static LodResourceLoader& MainLoader();

    LodResourceLoaderHelper helper;

    MeshWork LoadMeshAsync(const std::string& name, Lod lod, MeshCallback callback = {}, Source source = {},
                           LodMeshLoadParams params = {});
    TextureWork LoadTextureAsync(const std::string& name, Lod lod, TextureCallback callback = {}, Source source = {},
                                 LodTextureLoadParams params = {});
    SceneObjectWork LoadSceneObjectAsync(const std::string& name, Lod lod, SceneObjectCallback callback = {},
                                         Source source = {}, LodSceneObjectLoadParams params = {});
    // A new material of that shader, or one to fill, with a texture in each slot that the shader has. Slots without a
    // texture stay as they are.
    MaterialWork LoadMaterialAsync(const std::string& shaderName, const std::string& name, Lod lod,
                                   MaterialCallback callback = {}, Source source = {},
                                   LodMaterialLoadParams params = {});
    // Both or none. Without a name of its own, the mesh has that of the material.
    MeshAndMaterialWork LoadMeshAndMaterialAsync(const std::string& shaderName, const std::string& name,
                                                 const std::string& optionalMeshName, Lod lod,
                                                 MeshAndMaterialCallback callback = {}, Source meshSource = {},
                                                 Source materialTextureSource = {}, LodMeshLoadParams meshParams = {},
                                                 LodMaterialLoadParams materialParams = {});

    MeshWork EnqueueLoadMeshAsync(const std::string& name, Lod lod, MeshCallback callback = {}, Source source = {},
                                  LodMeshLoadParams params = {});
    TextureWork EnqueueLoadTextureAsync(const std::string& name, Lod lod, TextureCallback callback = {},
                                        Source source = {}, LodTextureLoadParams params = {});
    SceneObjectWork EnqueueLoadSceneObjectAsync(const std::string& name, Lod lod, SceneObjectCallback callback = {},
                                                Source source = {}, LodSceneObjectLoadParams params = {});
    MaterialWork EnqueueLoadMaterialAsync(const std::string& shaderName, const std::string& name, Lod lod,
                                          MaterialCallback callback = {}, Source source = {},
                                          LodMaterialLoadParams params = {});
    MeshAndMaterialWork EnqueueLoadMeshAndMaterialAsync(const std::string& shaderName, const std::string& name,
                                                        const std::string& optionalMeshName, Lod lod,
                                                        MeshAndMaterialCallback callback = {}, Source meshSource = {},
                                                        Source materialTextureSource = {},
                                                        LodMeshLoadParams meshParams = {},
                                                        LodMaterialLoadParams materialParams = {});

    // Drops what waits; its callbacks are never called.
    void ClearLoadQueue() { loadQueue_.Clear(); }
    bool IsProcessingEnqueuedLoads() const { return loadQueue_.IsProcessing(); }

private:
    template <class T, class Params>
    LodWork<LodResource<T>> Load(const Params& params);
    template <class T, class Params>
    LodWork<LodResource<T>> EnqueueLoad(const Params& params);
    template <class T, class Find>
    LodWork<LodResource<T>> LookUpCache(const LodResourceLoadParams& params, Find find);
    template <class T, class Params>
    LodWork<LodResource<T>> LookUpLevels(const Params& params);
    template <class T, class Params>
    LodWork<LodResource<T>> LookUpSources(const Params& params);
    template <class T>
    LodWork<T> Enqueue(std::function<LodWork<T>()> load);

    MaterialWork LoadMaterial(const LodMaterialLoadParams& params);
    MeshAndMaterialWork LoadPair(const LodMeshLoadParams& mesh, const LodMaterialLoadParams& material);
    bool HasAllTextures(const LodMaterialLoadParams& params) const;

    AsyncWorkQueue loadQueue_;
};

}  // namespace Tovu::Sky
