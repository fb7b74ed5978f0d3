// Cuts maps of worlds into tiles for the 3D sky, as fine as each map is.
//
//   pack_tiles <project>             all worlds, into resources/Levels/Storage
//   pack_tiles check <folder>/Moon   tiles that say where they belong, in place of a world's

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <functional>
#include <numbers>
#include <string>
#include <vector>

#include "sky/render/tiles/CubeFace.h"
#include "sky/render/tiles/TilePack.h"
#include "tools/shared/Jpeg.h"
#include "tools/shared/Text.h"
#include "tools/tiles/CheckTile.h"
#include "tools/tiles/GlobeMap.h"

namespace Tiles {
namespace {

using Engine::Image;
using namespace Tovu::Sky::HiRes;

constexpr int kTileSize = 256;  // of a tile in pixels; the outermost lie on its edges
// Of one that is large enough to be seen from afar, where no finer ones are drawn.
constexpr int kLargeSize = 512;
constexpr int kLargeTiles = 2;  // levels

void Write(const std::string& pack, const TilePack::Files& files) {
    Tools::WriteFile(pack + ".data", files.data);
    Tools::WriteFile(pack + ".index", files.index);
    std::printf("%s: %.1f MB\n", pack.c_str(), static_cast<double>(files.data.size()) / 1e6);
}

std::vector<std::string> FaceNames() {
    std::vector<std::string> names;
    for (const CubeFace& face : kCubeFaces) names.emplace_back(face.name);
    return names;
}

void PackCheck(const std::string& pack) {
    Write(pack, TilePack::Make(4, FaceNames(), {"_MainTex", "_BumpTex", "_CloudsTex"}, [](const TilePath& tile) {
              if (tile.type != "_BumpTex") return EncodeJpeg(DrawCheckTile(tile, kTileSize), 75);
              return tile.level > 0 ? "" : EncodeJpeg({8, 8, 3, std::vector<std::uint8_t>(192, 128)});
          }));
}

// --- Pictures

// What a tile shows at a place on the unit ball, 0 to 1.
using Paint = std::function<Vector3(const Vector3& place)>;

Image Draw(const TilePath& tile, int size, const Paint& paint) {
    const auto face = std::ranges::find(kCubeFaces, tile.face, &CubeFace::name);
    const double step = 1.0 / (size - 1);
    const int tiles = 1 << tile.level;
    Image image{size, size, 3, {}};
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const Vector3 value = paint(face->Place((tile.x + x * step) / tiles, (tile.y + y * step) / tiles));
            for (const float channel : {value.x, value.y, value.z}) {
                image.pixels.push_back(static_cast<std::uint8_t>(std::lround(255 * std::clamp(channel, 0.0f, 1.0f))));
            }
        }
    }
    return image;
}

// The map in all sizes, the smallest first.
std::vector<GlobeMap> Sizes(const std::string& file) {
    std::vector<GlobeMap> sizes = {GlobeMap(file)};
    while (sizes.front().Width() > 4 * kTileSize) sizes.insert(sizes.begin(), sizes.front().Halved());
    return sizes;
}

// So many pixels around the world, if there are as many.
const GlobeMap& SizeFor(const std::vector<GlobeMap>& sizes, int width) {
    const auto found = std::ranges::find_if(sizes, [&](const GlobeMap& map) { return map.Width() >= width; });
    return found == sizes.end() ? sizes.back() : *found;
}

// As the shaders read it (Surface/Tile.glsl): flat ground is 128, and gentle slopes have the finer steps.
float Steepness(float slope) {
    const float value = (std::sqrt(0.0225f + 1.8f * std::abs(slope)) - 0.15f) / 0.9f;
    return (128 + 127 * std::copysign(std::min(value, 1.0f), slope)) / 255;
}

// How much the ground rises along each axis of the body. `relief` is the highest value of the map in radii.
Vector3 Rise(const GlobeMap& heights, float relief, const Vector3& place) {
    const Vector3 east =
        Normalized(std::abs(place.y) < 0.9f ? Cross(Vector3{0, -1, 0}, place) : Cross(Vector3{1, 0, 0}, place));
    const Vector3 north = Cross(east, place);
    const float step = 2 * std::numbers::pi_v<float> / static_cast<float>(heights.Width());
    Vector3 rise;
    for (const Vector3& way : {east, north}) {
        const float up = heights.At(Normalized(place + way * step)).x - heights.At(Normalized(place - way * step)).x;
        rise += way * (up * relief / (2 * step));
    }
    return rise;
}

// What no map of heights shows: on dust without air, the rims of craters are brighter than the ground around them.
Vector3 Rims(const GlobeMap& ground, const Vector3& place) {
    const Vector3 rise = Rise(ground, 0.007f, place);
    return rise / (1 + 1.5f * Length(rise));
}

// --- Worlds

struct Layer {
    const char* type;
    const char* map;
    int deepest;
    float relief = 0;            // for a map of heights
    const char* rims = nullptr;  // ... and for one of a ground with craters
};
struct World {
    const char* name;
    std::vector<Layer> layers;
};

const World kWorlds[] = {
    {"Earth",
     {{"_MainTex", "earth.jpg", 3},
      {"_BumpTex", "earth-height.jpg", 2, 0.003f},
      {"_CloudsTex", "earth-clouds.jpg", 2}}},
    {"Moon", {{"_MainTex", "moon.jpg", 3}, {"_BumpTex", "moon-height.jpg", 2, 0.012f, "moon.jpg"}}},
    {"Mars", {{"_MainTex", "mars.jpg", 2}, {"_BumpTex", "mars-height.png", 2, 0.0265f}}},
};

std::function<std::string(const TilePath&)> Painter(const std::string& maps, const Layer& layer) {
    return [layer, sizes = Sizes(maps + "/" + layer.map),
            rims = layer.rims ? Sizes(maps + "/" + layer.rims) : std::vector<GlobeMap>()](const TilePath& tile) {
        if (tile.level > layer.deepest) return std::string();
        const int finest = (rims.empty() ? sizes : rims).back().Width();
        const bool isLarge = tile.level < kLargeTiles && finest > 4 * kTileSize << tile.level;
        const int size = isLarge ? kLargeSize : kTileSize;
        const int width = 4 * size << tile.level;
        const GlobeMap& map = SizeFor(sizes, width);
        if (layer.relief == 0) return EncodeJpeg(Draw(tile, size, [&](const Vector3& at) { return map.At(at); }), 88);
        const auto rise = [&](const Vector3& place) {
            Vector3 sum = Rise(map, layer.relief, place);
            if (layer.rims) sum += Rims(SizeFor(rims, width), place);
            return Vector3{Steepness(sum.x), Steepness(sum.y), Steepness(sum.z)};
        };
        return EncodeJpeg(Draw(tile, size, rise), layer.rims ? 80 : 90, JpegColors::Full);
    };
}

void PackWorld(const World& world, const std::string& maps, const std::string& resources) {
    int deepest = 0;
    std::vector<std::string> types;
    std::vector<std::function<std::string(const TilePath&)>> painters;
    for (const Layer& layer : world.layers) {
        deepest = std::max(deepest, layer.deepest);
        types.emplace_back(layer.type);
        painters.push_back(Painter(maps, layer));
    }
    Write(resources + "/Levels/Storage/" + world.name,
          TilePack::Make(deepest, FaceNames(), types, [&](const TilePath& tile) {
              const auto type = std::ranges::find(types, tile.type) - types.begin();
              return painters[static_cast<std::size_t>(type)](tile);
          }));
}

}  // namespace
}  // namespace Tiles

int main(int count, char** arguments) {
    const bool isCheck = count == 3 && arguments[1] == std::string("check");
    if (count != 2 && !isCheck) {
        std::fputs("usage: pack_tiles <project>\n       pack_tiles check <pack>\n", stderr);
        return 2;
    }
    try {
        if (isCheck) {
            Tiles::PackCheck(arguments[2]);
        } else {
            const std::string project = arguments[1];
            for (const auto& world : Tiles::kWorlds) {
                Tiles::PackWorld(world, project + "/tools/published/maps", project + "/resources");
            }
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
