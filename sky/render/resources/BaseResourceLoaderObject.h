#pragma once

#include <functional>
#include <optional>

#include "engine/scene/Component.h"

namespace Tovu::Sky {

// Loads something for its object at the level of detail that its owner needs, and again when that changes.
class BaseResourceLoaderObject : public Engine::Component {
public:
    bool isAutoLoad = false;  // looks at the wanted level in each frame by itself

    // The owner's wanted level.
    std::function<int()> NeededLOD;
    // They get the wanted level, which may be higher than the one that came.
    std::function<void(int)> LoadingComplete;
    std::function<void(int)> LoadingFailed;

    // To be called whenever the wanted level may have changed.
    void LoadResources();
    virtual void UnloadResources() { targetLOD_ = kNone; }
    virtual bool IsReady() const { return true; }
    bool IsLoading() const { return isLoading_; }

    // Whether what was there once comes back without loading.
    bool CacheZeroLodIsEnabled() const { return cachesZeroLod_; }
    void SetCacheZeroLodIsEnabled(bool on);

    void OnUpdate() override;

protected:
    static constexpr int kNone = -1;

    virtual void LoadTargetLOD() = 0;
    virtual void ClearLodCache() = 0;

    int TargetLOD() const { return targetLOD_; }
    // Nothing for an owner that wants no level.
    std::optional<int> Lod() const { return NeededLOD ? std::optional(targetLOD_) : std::nullopt; }
    void FinishLoad(bool isComplete);

private:
    int targetLOD_ = kNone;
    bool isLoading_ = false;
    bool cachesZeroLod_ = false;
};

}  // namespace Tovu::Sky
