/*
 * Reads archives on the thread pool and unpacks single assets from them, sharing both through two
 * SharedLoads. Load asks assets_ first, whose loading step asks bundles_ for the archive; the
 * unpacked asset then holds that archive through assetToBundle_ until UnloadAsset. LoadManager
 * opens an archive without sharing it.
 */
#include "sky/render/resources/AssetBundleLoader.h"

#include <filesystem>
#include <fstream>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::ResourceArchive;

namespace {

// Reads it on another thread and goes on there; at once for one that is missing.
void Open(const std::string& path, std::function<void(std::shared_ptr<const ResourceArchive>)> opened) {
    // A plain path without a file ends here with null and no log entry, on the caller's thread. A
    // "file:" address skips this check, so a missing one is logged below as "cannot be read".
    if (!path.starts_with("file:") && !Engine::Files::Exists(path)) return opened(nullptr);
    Global<Engine::ThreadPool>().Run([path, opened = std::move(opened)] {
        constexpr std::string_view kScheme = "file://";
        const auto content = Engine::Files::Read(path.starts_with(kScheme) ? path.substr(kScheme.size()) : path);
        auto archive = content ? ResourceArchive::Open(*content) : nullptr;
        if (!archive) {
            const char* error = content ? "no whole archive" : "cannot be read";
            Global<AssetBundleLoader>().LogError("BundleLoader.LoadBundleRoutine: " + path + " ERROR: " + error);
        }
        opened(std::move(archive));
    });
}

}  // namespace

void AssetBundleLoader::Load(const std::string& path, const std::string& name, const char* kind, const Unpacker& unpack,
                             SharedLoads::Complete complete) {
    // This lambda refers to locals of Load, so Get has to call it before it returns; what the
    // later callbacks need is copied into them.
    const auto load = [&](const SharedLoads::Complete& loaded) {
        const auto loadBundle = [&](const SharedLoads::Complete& opened) { LoadBundle(path, opened); };
        bundles_.Get(path, loadBundle, [this, unpack, loaded](const std::shared_ptr<void>& bundle) {
            if (!bundle) return loaded(nullptr);
            Global<Engine::ThreadPool>().Run([this, unpack, loaded, bundle] {
                std::shared_ptr<void> asset;
                Engine::Log::Guard("AssetBundleLoader.LoadAssetRoutine",
                                   [&] { asset = unpack(*std::static_pointer_cast<ResourceArchive>(bundle)); });
                // assetToBundle_ has no lock, so the pool thread leaves the entry to the main
                // thread.
                Dispatcher::Add([this, loaded, bundle, asset = std::move(asset)] {
                    if (asset) {
                        assetToBundle_[asset] = bundle;
                    } else {
                        // Without an asset nobody would give this archive back later, so the hold
                        // that came with Get ends now.
                        bundles_.Release(bundle);
                    }
                    loaded(asset);
                });
            });
        });
    };
    // The kind is part of the key, so a mesh and a texture of the same name stay two assets.
    assets_.Get(path + ":" + name + ":" + kind, load, std::move(complete));
}

void AssetBundleLoader::LoadBundle(const std::string& path, const SharedLoads::Complete& complete) {
    Open(path, [complete](std::shared_ptr<const ResourceArchive> archive) {
        complete(std::const_pointer_cast<ResourceArchive>(std::move(archive)));
    });
}

void AssetBundleLoader::LogError(const std::string& message) const {
    if (sceneLog) return Engine::Log::Error(message);
    const std::filesystem::path data = Global<Engine::Folders>().Persistent();
    std::ofstream(data.parent_path() / "AssetBundleLoader.log", std::ios::app) << message + "\n";
}

void AssetBundleLoader::UnloadAsset(const std::shared_ptr<void>& asset) {
    // While others still hold the asset, its archive stays held too.
    if (!assets_.Release(asset)) return;
    const auto bundle = assetToBundle_.extract(asset);
    if (bundle) bundles_.Release(bundle.mapped());
}

void LoadManager::LoadAsset(const std::string& path,
                            std::function<void(std::shared_ptr<const ResourceArchive>)> complete) {
    Open(path, [complete = std::move(complete)](std::shared_ptr<const ResourceArchive> archive) {
        // Open may answer at once or from a pool thread; the dispatcher makes both a later call on
        // the main thread.
        Dispatcher::Add([complete, archive = std::move(archive)] { complete(archive); });
    });
}

}  // namespace Tovu::Sky
