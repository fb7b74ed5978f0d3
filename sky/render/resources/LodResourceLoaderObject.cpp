/*
 * Loads the mesh and material for an object's target level and puts them on its renderer.
 * LoadTargetLOD cancels older requests, then loads the two apart or as a pair. Both ways end in
 * the same completions, which choose whether a result replaces what is shown, and then in
 * FinishLoad. The caches by level can answer in place of the loader, and loadWorks_ holds the
 * requests under way.
 */
#include "sky/render/resources/LodResourceLoaderObject.h"

#include <algorithm>
#include <utility>

#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

using Engine::Material;
using Engine::Mesh;
using Engine::MeshRenderer;

namespace {

// A lower level that came in place of the wanted one.
template <class T>
bool IsWorse(const LodPtr<T>& loaded, const LodPtr<T>& shown, int wanted) {
    // With 4 wanted and 3 shown, an arriving 2 is worse and 3 stays. An arriving 4 is never worse,
    // even if 5 is shown. If either has no level, the new one wins. loaded must not be null.
    return loaded->Lod() && loaded->Lod() < wanted && shown && shown->Lod() && shown->Lod() > loaded->Lod();
}

// Null if the level is absent; operator[] would add an empty entry.
template <class T>
LodPtr<T> Find(const std::map<int, LodPtr<T>>& cache, int lod) {
    const auto found = cache.find(lod);
    return found == cache.end() ? nullptr : found->second;
}

}  // namespace

std::string LodResourceLoaderObject::ShaderByLOD(int lod) const {
    // Without this, clamp would get an upper bound of -1, below its lower one, which is undefined.
    if (shaders.empty()) return {};
    // Levels beyond the list take the last shader, and an empty entry takes the nearest one below.
    // With {"A", "", "C"}, level 1 gives "A" and level 5 gives "C".
    auto index = static_cast<std::size_t>(std::clamp(lod, 0, static_cast<int>(shaders.size()) - 1));
    while (index > 0 && shaders[index].empty()) --index;
    return shaders[index];
}

LodMaterialLoadParams LodResourceLoaderObject::MaterialParams() const {
    LodMaterialLoadParams params;
    if (materialTextureNameParams) params.materialTextureNameToParams = materialTextureNameParams(TargetLOD());
    return params;
}

void LodResourceLoaderObject::CancelLoads() {
    // The list is emptied before the first Cancel, so a change to loadWorks_ during the loop does
    // not disturb the iteration.
    for (const auto& work : std::exchange(loadWorks_, {})) work->Cancel();
}

void LodResourceLoaderObject::LoadTargetLOD() {
    CancelLoads();
    if (meshAndMaterialAreNotSynced) {
        LoadApart();
    } else {
        LoadTogether();
    }
}

void LodResourceLoaderObject::LoadApart() {
    const int lod = TargetLOD();
    // While no material is shown, the kept one of level 0 fills in, so that a mesh need not wait
    // for the queue.
    if (const auto kept = Find(materialLodCache_, 0); kept && !lodMaterial_) {
        lodMaterial_ = kept;
        Show();
        if (MaterialLoaded) MaterialLoaded(0);
    }
    struct Outcomes {
        std::optional<bool> mesh;
        std::optional<bool> material;
    };
    // Shared by both callbacks, which outlive this call and may come in either order. An unset
    // value means still under way, false means failed.
    const auto outcomes = std::make_shared<Outcomes>();
    const auto finish = [this, outcomes] {
        if (!outcomes->mesh || !outcomes->material) return;
        loadWorks_.clear();  // they hold what they brought
        FinishLoad(*outcomes->mesh && *outcomes->material);
    };
    const auto takeMesh = [this, outcomes, finish](const LodPtr<Mesh>& mesh) {
        outcomes->mesh = LoadMeshCompletion(mesh);
        finish();
    };
    const auto takeMaterial = [this, outcomes, finish](const LodPtr<Material>& material) {
        outcomes->material = LoadMaterialCompletion(material);
        finish();
    };

    auto& loader = LodResourceLoader::MainLoader();
    // A kept mesh completes at once, before the material is requested; finish then returns early
    // because the material's outcome is unset.
    if (const auto kept = Find(meshLodCache_, lod)) {
        takeMesh(kept);
    } else {
        const auto work = loader.LoadMeshAsync(meshPath, Lod(), {}, meshType);
        // Stored before Then: if that calls back at once, finish can clear the list, and a later
        // push_back would put a completed work into it.
        loadWorks_.push_back(work);
        work->Then(takeMesh);
    }
    const auto work =
        loader.EnqueueLoadMaterialAsync(ShaderByLOD(lod), texturesPath, Lod(), {}, texturesType, MaterialParams());
    loadWorks_.push_back(work);
    work->Then(takeMaterial);
}

void LodResourceLoaderObject::LoadTogether() {
    const auto complete = [this](const LodPtr<Mesh>& mesh, const LodPtr<Material>& material) {
        loadWorks_.clear();  // they hold what they brought
        const bool hasMaterial = LoadMaterialCompletion(material);
        // Both completions run before their results are combined, so a missing material does not
        // keep the mesh from being taken.
        const bool hasMesh = LoadMeshCompletion(mesh);
        FinishLoad(hasMaterial && hasMesh);
    };
    const int lod = TargetLOD();
    const auto mesh = Find(meshLodCache_, lod);
    const auto material = Find(materialLodCache_, lod);
    // Both must be kept for this very level, otherwise the pair is requested. This file stores
    // materials under level 0 alone.
    if (mesh && material) return complete(mesh, material);
    const auto work = LodResourceLoader::MainLoader().EnqueueLoadMeshAndMaterialAsync(
        ShaderByLOD(lod), texturesPath, meshPath, Lod(), {}, meshType, texturesType, {}, MaterialParams());
    loadWorks_.push_back(work);
    work->Then([complete](const std::shared_ptr<LodMeshAndMaterial>& pair) {
        // A failed pair becomes two nulls, so both completions return false and FinishLoad gets
        // false.
        complete(pair ? pair->lodMesh : nullptr, pair ? pair->lodMaterial : nullptr);
    });
}

bool LodResourceLoaderObject::LoadMeshCompletion(const LodPtr<Mesh>& mesh) {
    if (!mesh) return false;
    // Still a success: the better mesh stays, and neither the cache nor MeshLoaded hears of this
    // one.
    if (IsWorse(mesh, lodMesh_, TargetLOD())) return true;
    lodMesh_ = mesh;
    // The key is the level that came, not the wanted one: if 5 was wanted and 3 came, it is kept
    // under 3, and a later request for 5 goes to the loader again.
    if (CacheZeroLodIsEnabled() && mesh->Lod()) meshLodCache_[*mesh->Lod()] = mesh;
    Show();
    if (MeshLoaded) MeshLoaded(TargetLOD());
    return true;
}

bool LodResourceLoaderObject::LoadMaterialCompletion(const LodPtr<Material>& material) {
    if (!material) return false;
    // Comes before the checks below, so a material of level 0 is kept even when it is not shown.
    if (CacheZeroLodIsEnabled() && material->Lod() == 0) materialLodCache_[0] = material;
    // With a negative target the material counts as loaded but is not shown.
    if (TargetLOD() < 0 || IsWorse(material, lodMaterial_, TargetLOD())) return true;
    lodMaterial_ = material;
    Show();
    if (MaterialLoaded) MaterialLoaded(TargetLOD());
    return true;
}

// A mesh without a material waits for it.
void LodResourceLoaderObject::Show() {
    // The renderer is added even if there is no material yet.
    auto& renderer = Object().GetOrAdd<MeshRenderer>();
    if (!lodMaterial_) return;
    if (renderer.SharedMaterial() != lodMaterial_->Asset()) renderer.SetMaterial(lodMaterial_->Asset());
    if (lodMesh_) renderer.SetMesh(lodMesh_->Asset());
}

void LodResourceLoaderObject::UnloadResources() {
    auto& renderer = Object().GetOrAdd<MeshRenderer>();
    // The renderer lets go before the references are dropped. The caches by level are not touched
    // here; ClearLodCache empties them.
    renderer.SetMaterials({});
    renderer.SetMesh(nullptr);
    lodMaterial_.reset();
    lodMesh_.reset();
    BaseResourceLoaderObject::UnloadResources();
}

// What is shown stays, as lodMesh_ and lodMaterial_ hold it themselves.
void LodResourceLoaderObject::ClearLodCache() {
    meshLodCache_.clear();
    materialLodCache_.clear();
}

}  // namespace Tovu::Sky
