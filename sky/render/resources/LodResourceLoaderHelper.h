#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vector.h"
#include "sky/render/resources/LodLoadParams.h"

namespace Tovu::Sky {

enum class ResourceKind { None, Mesh, Texture, Material, SceneObject };

// How a loader finds resources: its defaults, and what a name is called in each place. A host may change all of it at
// any time.
//
//   The mesh Planets/Earth at level 3    Planets/Mesh/Earth03.pack
//   its texture of the slot "Night"      Planets/Night/Earth03.pack, or Planets/Night/Earth.pvr for all levels
class LodResourceLoaderHelper {
public:
    // Packaged archives, and the folder of all that ships.
    static constexpr std::string_view kArchiveExtension = ".pack";
    static constexpr std::string_view kShippedFolder = "Levels";

    LodResourceLoaderHelper();

    std::vector<ResourceSourceType> meshSourceTypePriorityList = {ResourceSourceType::SceneResource,
                                                                  ResourceSourceType::StreamingAssetsAssetBundle,
                                                                  ResourceSourceType::LocalAssetBundle};
    std::vector<ResourceSourceType> textureSourceTypePriorityList = {
        ResourceSourceType::SceneResource, ResourceSourceType::StreamingAssetsAssetBundle,
        ResourceSourceType::StreamingAssetsFile, ResourceSourceType::LocalAssetBundle, ResourceSourceType::LocalFile};
    std::optional<ResourceSourceType> defaultMeshSourceType;
    std::optional<ResourceSourceType> defaultTextureSourceType;
    std::string defaultServerPrefix;
    std::string defaultTextureFileFormat = "pvr";
    // Whether a missing level gives a lower one, and which there are.
    bool resourceLODLookupEnabled = true;
    std::vector<int> resourceLookupSortedLODList = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16};
    std::vector<std::string> materialTextureNames = {
        "Main",    "Night",  "Clouds", "Bump",     "CloudsGlossLight", "Detail", "DetailL",
        "DetailR", "Shadow", "Flow",   "Activity", "FlowActivity",     "Light"};
    std::optional<Engine::Vector2> defaultMaterialTextureOffset;
    std::optional<Engine::Vector2> defaultMaterialTextureScale;

    static std::string CombineNameWithLOD(const std::string& name, std::optional<int> lod);
    // a/b.x with "c": a/c/b
    static std::string InsertItemBeforeLast(std::string_view path, std::string_view item);
    static std::string InsertResourceTypeBeforeLastIfNeeded(const std::string& path, ResourceKind kind);
    static std::string CombineMaterialTextureName(const std::string& name, const std::string& slot) {
        return InsertItemBeforeLast(name, slot);
    }
    static std::string GetShaderTextureName(const std::string& slot) { return "_" + slot + "Tex"; }
    // In pixels.
    static int LODToDesiredSize(int lod) { return static_cast<int>(1u << (static_cast<unsigned>(lod + 7) % 32)); }
    // The last item of a path without its extension.
    static std::string LastItem(std::string_view path);

    static std::string GetAssetBundleStreamingAssetsPath(const std::string& name, ResourceKind kind);
    static std::string GetAssetBundleInPersistentDataPath(const std::string& name, ResourceKind kind);
    std::string GetAssetBundleServerUri(const std::string& name, ResourceKind kind) const;

    // Textures; without a format, they take the usual one.
    using Format = std::optional<std::string>;
    std::string GetFileStreamingAssetsPath(const std::string& name, const Format& format) const;
    std::string GetFileInPersistentDataPath(const std::string& name, const Format& format) const;
    std::string GetFileServerUri(const std::string& name, const Format& format) const;

    // Puts links to shipped archives where local ones are looked for: "PlanetMoons". Copies of them stay.
    static void InstallArchives(const std::string& folder);

    // The levels to try for this one, the best first, and the name without a level last.
    std::vector<std::optional<int>> EnumerateLodsToLookup(int lod) const;
};

}  // namespace Tovu::Sky
