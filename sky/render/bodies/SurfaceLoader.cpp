/*
 * Looks up the template for a kind of surface, by a name built from the kind, and the list of
 * surfaces for a mode.
 */
#include "sky/render/bodies/SurfaceLoader.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace Tovu::Sky {
namespace {

// Kinds whose template has another name than theirs.
const std::map<std::string, std::string, std::less<>> kNames = {{"BumpCloud", "BumpCloudsSurface"},
                                                                {"Sun2", "SunSurface2"}};

}  // namespace

const Engine::Template* SurfaceLoader::GetSurfaceTemplate(const std::string& kind) {
    const auto named = kNames.find(kind);
    const std::string name = named == kNames.end() ? kind + "Surface" : named->second;
    const Engine::Template* found = Engine::Global<Engine::Templates>().Find("Templates/Solar/Surface/" + name);
    // The insertion succeeds once for a kind, so repeated calls log one error; the search itself
    // runs each time and finds a template registered later.
    if (!found && missing_.insert(kind).second) Engine::Log::Error("SurfaceLoader.GetSurfaceTemplate: NULL is " + kind);
    return found;
}

const std::vector<std::string>& SurfaceLoader::SurfacesOf(const std::string& mode) const {
    const auto found = surfaceModes.find(mode);
    // The fallback needs "BaseMode" in the public map: at() throws without it.
    return found == surfaceModes.end() ? surfaceModes.at("BaseMode") : found->second;
}

}  // namespace Tovu::Sky
