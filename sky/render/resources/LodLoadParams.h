#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/Vector.h"
#include "engine/render/Material.h"

namespace Tovu::Sky {

// Where a resource comes from. Raw files are textures only.
enum class ResourceSourceType {
    SceneResource,               // ships with the application, by its path
    StreamingAssetsFile,         // a raw texture beside it
    StreamingAssetsAssetBundle,  // an archive beside it
    DownloadableFile,            // from the maker's server, into the data folder
    DownloadableAssetBundle,
    LocalFile,  // in the data folder already
    LocalAssetBundle,
};

// What to load. A level is a number from 0, and a higher one has more detail; without one, the name stands as it is.
// Without a source, all that serve the kind are tried. What is set here wins over what a call names beside it.
struct LodResourceLoadParams {
    std::string name;
    std::optional<int> lod;
    std::optional<ResourceSourceType> sourceType;
};

struct LodSimpleResourceLoadParams : LodResourceLoadParams {
    std::string customFullName;  // a whole path or address in place of the one made from the name
};

struct LodMeshLoadParams : LodSimpleResourceLoadParams {};
struct LodSceneObjectLoadParams : LodSimpleResourceLoadParams {};

struct LodTextureLoadParams : LodSimpleResourceLoadParams {
    std::optional<std::string> textureFormat;  // extension of a raw file
};

struct LodMaterialTextureLoadParams : LodTextureLoadParams {
    std::optional<Engine::Vector2> textureOffset;
    std::optional<Engine::Vector2> textureScale;
};

struct LodMaterialLoadParams : LodResourceLoadParams {
    std::string shaderName;
    std::shared_ptr<Engine::Material> materialToFill;  // in place of a new one
    // By the kind of slot: "Main", "Night".
    std::map<std::string, LodMaterialTextureLoadParams> materialTextureNameToParams;
    std::optional<std::vector<std::string>> materialTextureNames;
};

}  // namespace Tovu::Sky
