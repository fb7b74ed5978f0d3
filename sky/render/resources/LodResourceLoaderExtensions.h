/*
 * Shortcuts over the enqueued requests of a loader, for callers that put all they want into
 * parameter records, and a helper that hands a result to the global cache for keeping. Each
 * shortcut passes on its arguments and returns the loader's work, so cancelling and chaining go
 * through that work.
 */
#pragma once

#include <string>

#include "engine/base/Global.h"
#include "sky/render/resources/LodResourceCache.h"
#include "sky/render/resources/LodResourceLoader.h"

// Requests that are described by their records alone, and results that stay in memory.
namespace Tovu::Sky::LodResourceLoaderExtensions {

inline MeshWork EnqueueLoadMeshAsyncWithParams(LodResourceLoader& loader, ResourceSourceType source,
                                               const LodMeshLoadParams& params, MeshCallback callback = {}) {
    // The name is empty and the level unset, so what to load has to stand in params.
    return loader.EnqueueLoadMeshAsync({}, {}, std::move(callback), source, params);
}

inline TextureWork EnqueueLoadTextureAsyncWithParams(LodResourceLoader& loader, ResourceSourceType source,
                                                     const LodTextureLoadParams& params,
                                                     TextureCallback callback = {}) {
    return loader.EnqueueLoadTextureAsync({}, {}, std::move(callback), source, params);
}

// One source for the mesh and for the textures.
inline MeshAndMaterialWork EnqueueLoadMeshAndMaterialAsyncWithParams(LodResourceLoader& loader,
                                                                     const std::string& shaderName,
                                                                     ResourceSourceType source,
                                                                     const LodMeshLoadParams& meshParams,
                                                                     const LodMaterialLoadParams& materialParams,
                                                                     MeshAndMaterialCallback callback = {}) {
    // The name of the material, that of the mesh and the level are all left empty, in this order;
    // the shader name still comes from the caller.
    return loader.EnqueueLoadMeshAndMaterialAsync(shaderName, {}, {}, {}, std::move(callback), source, source,
                                                  meshParams, materialParams);
}

// Keeps whatever a request of the loader brings until the cache releases such resources:
//
//   LoadAndMakePersistent(loader.LoadMeshAsync("Planets/Default", 0));
template <class T>
LodWork<LodResource<T>> LoadAndMakePersistent(LodWork<LodResource<T>> work) {
    // The cache is looked up when the work completes, not when this is called. The lambda captures
    // nothing, so it depends on no object of the caller.
    work->Then([](const LodPtr<T>& loaded) { Engine::Global<LodResourceCache>().AddPersistentResource(loaded); });
    // The same work comes back, so a caller can add its own Then.
    return work;
}

}  // namespace Tovu::Sky::LodResourceLoaderExtensions
