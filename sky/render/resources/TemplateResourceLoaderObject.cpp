/*
 * Keeps one instance of a template below its object and swaps it when another level has come.
 * LoadTargetLOD takes the level from the cache or starts a load; both end in LoadCompletion, which
 * replaces the old instance and reports to the base class.
 */
#include "sky/render/resources/TemplateResourceLoaderObject.h"

#include <utility>

#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

void TemplateResourceLoaderObject::CancelLoad() {
    if (const auto work = std::exchange(loadWork_, nullptr)) work->Cancel();
}

void TemplateResourceLoaderObject::LoadTargetLOD() {
    CancelLoad();
    refusesLoad_ = false;
    if (const auto kept = lodCache_.find(TargetLOD()); kept != lodCache_.end()) {
        return LoadCompletion(LodPtr<Engine::Template>(kept->second));
    }
    const auto work = LodResourceLoader::MainLoader().EnqueueLoadSceneObjectAsync(sourcePath, Lod(), {}, sourceType);
    // Stored before Then, which may call back at once: LoadCompletion clears the field, and a
    // later assignment would bring the finished work back.
    loadWork_ = work;
    work->Then([this](const LodPtr<Engine::Template>& loaded) { LoadCompletion(loaded); });
}

void TemplateResourceLoaderObject::LoadCompletion(const LodPtr<Engine::Template>& loaded) {
    loadWork_.reset();  // it holds what it brought
    const bool isTaken = loaded && !std::exchange(refusesLoad_, false);
    if (isTaken) {
        // The old instance goes only now that its successor is at hand.
        DestroyObject();
        lodObject_ = loaded;
        lodSceneObject_ = &Object().Instantiate(*loaded->Asset(), LodResourceLoaderHelper::LastItem(loaded->Name()));
        if (CacheZeroLodIsEnabled() && loaded->Lod() == 0) lodCache_[0] = loaded;
    }
    FinishLoad(isTaken);
    // The next question loads again.
    if (!isTaken) BaseResourceLoaderObject::UnloadResources();
}

void TemplateResourceLoaderObject::UnloadResources() {
    if (IsLoading()) {
        // The load runs on, and LoadCompletion drops what it brings.
        refusesLoad_ = true;
    } else {
        DestroyObject();
        lodObject_.reset();
    }
    BaseResourceLoaderObject::UnloadResources();
}

void TemplateResourceLoaderObject::DestroyObject() {
    if (lodSceneObject_) lodSceneObject_->Destroy();
    lodSceneObject_ = nullptr;
}

}  // namespace Tovu::Sky
