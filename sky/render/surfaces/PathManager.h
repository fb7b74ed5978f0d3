#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "sky/Sky.h"

namespace Tovu::Sky {

// In which folders surfaces find their models and maps: Global<PathManager>(). The host of the 3D sky sets what it
// wants before the first body.
struct PathManager {
    using Prefix = std::function<std::string()>;
    using PrefixFor = std::function<std::string(const SolarObject&)>;

    Prefix SmallSurfacePathPrefix = Nowhere;  // asteroids, dwarf planets, moons of other planets
    Prefix CometSurfacePathPrefix = Nowhere;
    Prefix InteriorSurfacePathPrefix = Nowhere;
    Prefix SatelliteModelPathPrefix = Nowhere;
    Prefix DSOPathPrefix = Nowhere;
    Prefix UFOSurfacePathPrefix = Nowhere;
    PrefixFor FakelandSurfacePathPrefix = [](const SolarObject&) { return std::string(); };
    PrefixFor MissionSurfacePathPrefix = [](const SolarObject&) { return std::string(); };
    // Whether archives ship with the application, or lie in its data folder.
    std::function<bool()> UseStreamingAssets = [] { return true; };

    // An empty part leaves the other one as it is.
    static std::string Join(std::string_view folder, std::string_view name) {
        const bool isWhole = !folder.empty() && !name.empty();
        return std::string(folder) + (isWhole ? "/" : "") + std::string(name);
    }

private:
    static std::string Nowhere() { return {}; }
};

}  // namespace Tovu::Sky
