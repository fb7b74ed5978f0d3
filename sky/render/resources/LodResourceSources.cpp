/*
 * Turns a request for one level of a mesh, texture or template into a work object and starts
 * loading from the single place that the request names. LoadFromSource makes the work, picks the
 * loader for the source and returns the work, which may be complete by then. What a loader finds
 * ends as a handle with a closure that gives the asset back to its manager; a failure ends as
 * null. Downloads become a local file first and then go on like local ones.
 */
#include "sky/render/resources/LodResourceSources.h"

#include <filesystem>

#include "common/foundation/startup/Dispatcher.h"
#include "common/services/server/DownloadFile.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Scene.h"
#include "sky/render/resources/AssetBundleLoader.h"
#include "sky/render/resources/BuiltInResourcesLoader.h"
#include "sky/render/textures/TextureManager.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Mesh;
using Engine::Template;
using Engine::Texture;
namespace Files = Engine::Files;
using Helper = LodResourceLoaderHelper;
using Network::DownloadFile::DownloadStatus;

namespace {

template <class T>
using Work = LodWork<LodResource<T>>;

// Some names come from a server. None may lead out of its folder.
bool LeadsAway(const std::string& name) {
    // The added slashes let one search find the step up at the start, in the middle and at the
    // end: ".." becomes "/../" and "a/.." becomes "/a/../", while "a..b" has no match and passes.
    return ("/" + name + "/").find("/../") != std::string::npos;
}

// --- Built-in resources

template <class T>
bool IsBuiltIn(const std::string& path) {
    if constexpr (std::is_same_v<T, Template>) return Global<Engine::Templates>().Find(path) != nullptr;
    return Global<Engine::Resources>().Find(path, std::is_same_v<T, Mesh> ? "mesh" : "png jpg jpeg") != nullptr;
}

template <class T>
void LoadBuiltIn(const LodSimpleResourceLoadParams& params, const Work<T>& work) {
    const std::string& custom = params.customFullName;
    // A custom name is taken as it stands. Only a plain name is combined with the level, so a
    // custom one must already name the right level.
    const std::string path = custom.empty() ? Helper::CombineNameWithLOD(params.name, params.lod) : custom;
    if (!IsBuiltIn<T>(path)) return work->Complete(nullptr);
    Global<BuiltInResourcesLoader>().LoadAsync<T>(path, [work, name = params.name, lod = params.lod](auto asset) {
        if (!asset) return work->Complete(nullptr);
        work->Complete(std::make_shared<LodResource<T>>(asset, name, lod,
                                                        [asset] { Global<BuiltInResourcesLoader>().Unload(asset); }));
    });
}

// --- Archives

template <class T>
void LoadFromArchive(const std::string& path, const LodSimpleResourceLoadParams& params, const Work<T>& work) {
    if (!Files::Exists(path)) return work->Complete(nullptr);
    const auto complete = [work, name = params.name, lod = params.lod](std::shared_ptr<T> asset) {
        if (!asset) return work->Complete(nullptr);
        work->Complete(std::make_shared<LodResource<T>>(asset, name, lod,
                                                        [asset] { Global<AssetBundleLoader>().UnloadAsset(asset); }));
    };
    Global<AssetBundleLoader>().LoadAsset<T>(path, Helper::LastItem(path), complete);
}

std::string LocalArchive(const LodSimpleResourceLoadParams& params, ResourceKind kind) {
    if (params.customFullName.empty()) {
        return Helper::GetAssetBundleInPersistentDataPath(Helper::CombineNameWithLOD(params.name, params.lod), kind);
    }
    // The extension goes first, so that the level is combined with the bare name, and the archive
    // extension is added last. A dot in the last part counts as an extension: "maps/mars.v2" goes
    // on as "maps/mars".
    const std::string whole = std::filesystem::path(params.customFullName).replace_extension();
    return Helper::CombineNameWithLOD(whole, params.lod) + std::string(Helper::kArchiveExtension);
}

// Neither a damaged file stays nor the page of a network that wants a login first: the next request or the next start
// brings it anew.
template <class T>
void DeleteUnlessLoaded(const std::string& path, const Work<T>& work) {
    work->Then([path](const auto& loaded) {
        if (!loaded) Files::Delete(path);
    });
}

// Goes on with the file, when it is there or can be fetched.
template <class T>
void Fetch(const std::string& address, const std::string& path, const Work<T>& work, std::function<void()> load) {
    // Set up before anything can load, because load() may complete the work at once. It covers a
    // failed download too, whose remains at the path are deleted likewise.
    DeleteUnlessLoaded(path, work);
    if (Files::Exists(path)) return load();
    const auto complete = [work, load = std::move(load)](DownloadStatus status) {
        if (work->IsCanceled()) return;
        if (status == DownloadStatus::Complete || status == DownloadStatus::NotModified) return load();
        work->Complete(nullptr);
    };
    work->AddDependency(Network::DownloadFile::EnqueueLoad(address, path, {.existCheck = true}, complete));
}

// --- Raw files

void LoadRawTexture(const std::string& path, const LodTextureLoadParams& params, const Work<Texture>& work) {
    if (!Global<TextureManager>().FileExists(path)) return work->Complete(nullptr);
    // The path without its extension and the size together name the texture, so the same pair has
    // to go to GetTexture, AddRef and RemoveRef.
    const std::string file = std::filesystem::path(path).replace_extension();
    const int size = Helper::LODToDesiredSize(*params.lod);
    const auto complete = [work, file, size, name = params.name, lod = params.lod](const auto& texture) {
        LodPtr<Texture> handle;
        if (texture) {
            // Counted here and not in the completion that is put off, so that the texture has a
            // holder in the time between.
            Global<TextureManager>().AddRef(file, size, texture);
            handle = std::make_shared<LodResource<Texture>>(
                texture, name, lod, [file, size, texture] { Global<TextureManager>().RemoveRef(file, size); });
        }
        Dispatcher::Add([work, handle] { work->Complete(handle); });
    };
    Global<TextureManager>().GetTexture(file, size, complete);
}

void LoadRawTexture(const Helper& helper, const LodTextureLoadParams& params, const Work<Texture>& work) {
    // One file has all levels, so a request has to say which.
    if (!params.lod) return work->Complete(nullptr);
    // What a custom name means depends on the source: a path below the read-only data folder for
    // shipped files, a whole path for local ones, an address for the rest.
    const std::string& custom = params.customFullName;
    const std::string local = helper.GetFileInPersistentDataPath(params.name, params.textureFormat);
    if (*params.sourceType == ResourceSourceType::StreamingAssetsFile) {
        const std::string shipped = custom.empty()
                                        ? helper.GetFileStreamingAssetsPath(params.name, params.textureFormat)
                                        : Files::Join(Global<Engine::Folders>().ReadOnlyData(), custom);
        LoadRawTexture(shipped, params, work);
    } else if (*params.sourceType == ResourceSourceType::LocalFile) {
        LoadRawTexture(custom.empty() ? local : custom, params, work);
    } else {
        // The download is stored under the name and format even when the address is custom.
        // Requests for different addresses need different names or formats, or the file of the
        // first serves the second.
        const std::string address =
            custom.empty() ? helper.GetFileServerUri(params.name, params.textureFormat) : custom;
        Fetch(address, local, work, [local, params, work] { LoadRawTexture(local, params, work); });
    }
}

}  // namespace

template <class T, class Params>
Work<T> LoadFromSource(const Helper& helper, const Params& params) {
    constexpr ResourceKind kKind = kKindOf<T>;
    const auto work = std::make_shared<LodResourceLoadWork<LodResource<T>>>();
    const std::string name = Helper::CombineNameWithLOD(params.name, params.lod);
    const std::string& custom = params.customFullName;
    if (LeadsAway(params.name)) {
        work->Complete(nullptr);
        return work;
    }
    switch (*params.sourceType) {
        case ResourceSourceType::SceneResource:
            LoadBuiltIn<T>(params, work);
            break;
        case ResourceSourceType::StreamingAssetsAssetBundle:
            LoadFromArchive<T>(custom.empty() ? Helper::GetAssetBundleStreamingAssetsPath(name, kKind) : custom, params,
                               work);
            break;
        case ResourceSourceType::LocalAssetBundle:
            // Only an archive at the path made from the plain name is deleted on failure; one that
            // the caller named stays. This comes before the load, which may complete at once.
            if (custom.empty()) DeleteUnlessLoaded(LocalArchive(params, kKind), work);
            LoadFromArchive<T>(LocalArchive(params, kKind), params, work);
            break;
        case ResourceSourceType::DownloadableAssetBundle: {
            const std::string path = Helper::GetAssetBundleInPersistentDataPath(name, kKind);
            const std::string address = custom.empty() ? helper.GetAssetBundleServerUri(name, kKind) : custom;
            Fetch<T>(address, path, work, [path, params, work] { LoadFromArchive<T>(path, params, work); });
            break;
        }
        default:
            // The remaining sources are raw files, which serve textures alone. Another kind must
            // still complete, or its caller would wait for an answer that never comes.
            if constexpr (std::is_same_v<T, Texture>) {
                LoadRawTexture(helper, params, work);
            } else {
                work->Complete(nullptr);
            }
    }
    return work;
}

// The template is defined in this source file, so other code can link only to the kinds named
// here. A new kind needs its own line.
template Work<Mesh> LoadFromSource<Mesh>(const Helper&, const LodMeshLoadParams&);
template Work<Texture> LoadFromSource<Texture>(const Helper&, const LodTextureLoadParams&);
template Work<Template> LoadFromSource<Template>(const Helper&, const LodSceneObjectLoadParams&);

}  // namespace Tovu::Sky
