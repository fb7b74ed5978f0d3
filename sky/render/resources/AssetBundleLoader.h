#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeinfo>

#include "sky/render/resources/SharedLoads.h"
#include "sky/render/resources/Unpack.h"

namespace Tovu::Sky {

// Takes meshes, textures and object templates out of packaged archives: Global<AssetBundleLoader>(). Each archive and
// each asset is read once however many ask for it; an archive goes with the last asset that came from it.
class AssetBundleLoader {
public:
    // Completes in a later frame, with null for an asset that is not there. Whoever gets one gives it back.
    template <class T>
    void LoadAsset(const std::string& path, const std::string& name, std::function<void(std::shared_ptr<T>)> complete) {
        const auto unpack = [name](const Engine::ResourceArchive& archive) -> std::shared_ptr<void> {
            return Unpack<T>(archive, name);
        };
        Load(path, name, typeid(T).name(), unpack,
             [complete = std::move(complete)](const std::shared_ptr<void>& asset) {
                 if (complete) complete(std::static_pointer_cast<T>(asset));
             });
    }
    void UnloadAsset(const std::shared_ptr<void>& asset);

    bool HasBundle(const std::string& path) const { return bundles_.Find(path) != nullptr; }

    // Whether errors stand in the log, or in a file of their own beside the data folder: "AssetBundleLoader.log".
    std::atomic<bool> sceneLog = true;
    void LogError(const std::string& message) const;

private:
    using Unpacker = std::function<std::shared_ptr<void>(const Engine::ResourceArchive&)>;

    void Load(const std::string& path, const std::string& name, const char* kind, const Unpacker& unpack,
              SharedLoads::Complete complete);
    static void LoadBundle(const std::string& path, const SharedLoads::Complete& complete);

    SharedLoads assets_{"AssetBundleLoader.LoadAssetRoutine"};
    SharedLoads bundles_{"BundleLoader.LoadBundleRoutine"};
    std::map<std::shared_ptr<void>, std::shared_ptr<void>> assetToBundle_;
};

// Opens an archive for somebody who keeps it: null when there is none. The path may be a file's address. Any thread may
// ask; the answer comes on the main thread in a later frame.
namespace LoadManager {
void LoadAsset(const std::string& path, std::function<void(std::shared_ptr<const Engine::ResourceArchive>)> complete);
}

}  // namespace Tovu::Sky
