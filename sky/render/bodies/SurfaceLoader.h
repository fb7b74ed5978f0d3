#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

// The kinds of surfaces that bodies are made of, and which of them belong to a mode: Global<SurfaceLoader>(). The
// template of a kind, "Templates/Solar/Surface/RingSurface" for "Ring", carries one BaseSurface.
class SurfaceLoader {
public:
    // Stands for a body's main surfaces in the list of a mode.
    static constexpr std::string_view kMain = "Main";

    // Null for a kind without a template, which is logged once.
    const Engine::Template* GetSurfaceTemplate(const std::string& kind);
    // Those of "BaseMode" for a mode that nobody knows.
    const std::vector<std::string>& SurfacesOf(const std::string& mode) const;

    std::map<std::string, std::vector<std::string>> surfaceModes = {
        {"BaseMode", {"Main"}},
        {"AtlasMode", {"Main", "Atlas", "HD"}},
        {"InteriorMode", {"Interior"}},
        {"MissionsMode", {"Main", "Missions"}},
    };

private:
    std::set<std::string> missing_;
};

}  // namespace Tovu::Sky
