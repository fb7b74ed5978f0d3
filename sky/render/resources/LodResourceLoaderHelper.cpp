/*
 * Turns a resource name into the path or address where each source is searched. The name first
 * gets its folder for the kind of resource, then the root of the place, then an extension where
 * the place uses one. Roots come from the global folders and, for servers, from a prefix that the
 * host can change. InstallArchives links or copies shipped files into the persistent folder, and
 * EnumerateLodsToLookup gives the levels to try.
 */
#include "sky/render/resources/LodResourceLoaderHelper.h"

#include <algorithm>
#include <filesystem>

#include "common/foundation/startup/Settings.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Files::ChangeExtension;

namespace {

// An empty part adds nothing.
std::string Join(std::string_view folder, std::string_view path) {
    // With one part empty, the sum is just the other part, without a separator: "" and "Earth"
    // give "Earth".
    return folder.empty() || path.empty() ? std::string(folder) + std::string(path) : Engine::Files::Join(folder, path);
}

// A link takes neither time nor room. Some disks know none.
void Install(const std::string& file, const std::string& target) {
    std::error_code error;
    // The old target has to go first, as create_symlink fails on a path that exists.
    Engine::Files::Delete(target);
    std::filesystem::create_directories(std::filesystem::path(target).parent_path(), error);
    std::filesystem::create_symlink(file, target, error);
    // Here error tells of the link alone, since create_symlink overwrites what create_directories
    // left in it.
    if (error) Engine::Files::Copy(file, target, Engine::Files::Flush::Start);
}

std::string ShippedLevels() {
    return Join(Global<Engine::Folders>().ReadOnlyData(), LodResourceLoaderHelper::kShippedFolder);
}

}  // namespace

// Settings are read once, here; a later change of them does not reach the prefix.
LodResourceLoaderHelper::LodResourceLoaderHelper() : defaultServerPrefix(Global<Settings>().Text("serverUrl")) {}

// Pads to two characters: level 3 makes "Earth" into "Earth03", level 12 into "Earth12". Without a
// level the name stays as it is.
std::string LodResourceLoaderHelper::CombineNameWithLOD(const std::string& name, std::optional<int> lod) {
    if (!lod) return name;
    const std::string number = std::to_string(*lod);
    return name + (number.size() < 2 ? "0" : "") + number;
}

std::string LodResourceLoaderHelper::LastItem(std::string_view path) {
    // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so nothing is removed. Cutting
    // the folder first keeps a dot in a folder name from counting as the extension.
    path.remove_prefix(path.rfind('/') + 1);
    return std::string(path.substr(0, path.rfind('.')));
}

// A path without a folder gets the item as its folder: "Earth" with "Mesh" gives "Mesh/Earth". The
// extension is lost even if the item is empty.
std::string LodResourceLoaderHelper::InsertItemBeforeLast(std::string_view path, std::string_view item) {
    const std::size_t slash = path.rfind('/');
    const std::string_view folder = slash == path.npos ? "" : path.substr(0, slash);
    return Join(Join(folder, item), LastItem(path));
}

// Other kinds keep their path unchanged, extension included.
std::string LodResourceLoaderHelper::InsertResourceTypeBeforeLastIfNeeded(const std::string& path, ResourceKind kind) {
    if (kind == ResourceKind::Mesh) return InsertItemBeforeLast(path, "Mesh");
    if (kind == ResourceKind::SceneObject) return InsertItemBeforeLast(path, "Template");
    return path;
}

// --- Archives

std::string LodResourceLoaderHelper::GetAssetBundleStreamingAssetsPath(const std::string& name, ResourceKind kind) {
    return Join(ShippedLevels(), InsertResourceTypeBeforeLastIfNeeded(name, kind)) + std::string(kArchiveExtension);
}

std::string LodResourceLoaderHelper::GetAssetBundleInPersistentDataPath(const std::string& name, ResourceKind kind) {
    return ChangeExtension(
        Join(Global<Engine::Folders>().Persistent(), InsertResourceTypeBeforeLastIfNeeded(name, kind)),
        kArchiveExtension);
}

// The address has no extension, unlike the paths on disk.
std::string LodResourceLoaderHelper::GetAssetBundleServerUri(const std::string& name, ResourceKind kind) const {
    return Join(Join(defaultServerPrefix, "AssetBundles"), InsertResourceTypeBeforeLastIfNeeded(name, kind));
}

void LodResourceLoaderHelper::InstallArchives(const std::string& folder) {
    const std::string shipped = ShippedLevels();
    for (const std::string& file : Engine::Files::List(Join(shipped, folder), "*", Engine::Files::Depth::AllFolders)) {
        // Only the shipped root is cut off, not the requested folder, so a file keeps its place
        // below the persistent root.
        const std::string target = Join(Global<Engine::Folders>().Persistent(), file.substr(shipped.size()));
        // A copy has the time of its original, so that a newer one is noticed.
        if (Engine::Files::LastWriteTime(target) != Engine::Files::LastWriteTime(file)) Install(file, target);
    }
}

// --- Raw textures

std::string LodResourceLoaderHelper::GetFileStreamingAssetsPath(const std::string& name, const Format& format) const {
    return ChangeExtension(Join(ShippedLevels(), name), format.value_or(defaultTextureFileFormat));
}

std::string LodResourceLoaderHelper::GetFileInPersistentDataPath(const std::string& name, const Format& format) const {
    return ChangeExtension(Join(Global<Engine::Folders>().Persistent(), name),
                           format.value_or(defaultTextureFileFormat));
}

std::string LodResourceLoaderHelper::GetFileServerUri(const std::string& name, const Format& format) const {
    return ChangeExtension(Join(defaultServerPrefix, name), format.value_or(defaultTextureFileFormat));
}

// The list must be sorted upwards, as upper_bound searches it by halves. For level 3 the default
// list gives 3, 2, 1, 0 and then no level; with {0, 2, 4} it would be 2, 0 and no level. A
// negative level leaves just the name without one. With lookup disabled the result is empty and
// lacks even the requested level.
std::vector<std::optional<int>> LodResourceLoaderHelper::EnumerateLodsToLookup(int lod) const {
    std::vector<std::optional<int>> lods;
    if (!resourceLODLookupEnabled) return lods;
    const auto& all = resourceLookupSortedLODList;
    lods.assign(all.begin(), std::ranges::upper_bound(all, lod));
    std::ranges::reverse(lods);
    lods.emplace_back();
    return lods;
}

}  // namespace Tovu::Sky
