/*
 * Starts a load when the wanted level differs from the last one asked for, and reports its end to
 * the owner.
 */
#include "sky/render/resources/BaseResourceLoaderObject.h"

namespace Tovu::Sky {

void BaseResourceLoaderObject::LoadResources() {
    const int needed = NeededLOD ? NeededLOD() : 0;
    // A failed level is not tried again until the wanted level changes or UnloadResources resets
    // it.
    if (needed == targetLOD_) return;
    targetLOD_ = needed;
    isLoading_ = true;
    LoadTargetLOD();
}

void BaseResourceLoaderObject::SetCacheZeroLodIsEnabled(bool on) {
    cachesZeroLod_ = on;
    if (!on) ClearLodCache();
}

void BaseResourceLoaderObject::OnUpdate() {
    if (isAutoLoad) LoadResources();
}

void BaseResourceLoaderObject::FinishLoad(bool isComplete) {
    isLoading_ = false;
    const auto& callback = isComplete ? LoadingComplete : LoadingFailed;
    if (callback) callback(targetLOD_);
}

}  // namespace Tovu::Sky
