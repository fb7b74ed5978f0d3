#include <benchmark/benchmark.h>

#include <set>
#include <thread>

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/scene/Scene.h"
#include "sky/render/tiles/TilePack.h"
#include "sky/render/tiles/TiledFace.h"

namespace Tovu::Sky::HiRes {
namespace {

using Engine::Global;
using Seconds = std::chrono::duration<double>;

const std::string kMoon = Engine::Folders::Shipped() + "/Levels/Storage/Moon";

// On another thread than that of the frames.
void ReadTile(benchmark::State& state) {
    const TilePath tile{kMoon, "xp", "_MainTex", 3, 4, 4};
    for (auto _ : state) {
        const auto bytes = TilePack::Read(tile);
        if (!bytes || !Engine::DecodeImage(*bytes)) state.SkipWithError("the tile is missing");
    }
}
BENCHMARK(ReadTile)->Unit(benchmark::kMillisecond);

// A whole face in the finest tiles of the ground and its relief, from the question to the last picture. The counters
// tell what the frames that pass meanwhile cost, the longest one, and how many pictures came in one frame at most.
void FillFace(benchmark::State& state) {
    double longest = 0;
    std::size_t most = 0;
    for (auto _ : state) {
        Engine::ResetGlobals();
        Dispatcher::Instance();
        TileLayer layer{.dirName = kMoon,
                        .shader = Engine::Shader::Find("Surface/PlanetBump"),
                        .texType = {"_MainTex", "_BumpTex"}};
        Engine::SceneObject& object = Global<Engine::Scene>().Add("face");
        TiledFace& face = object.Add<TiledFace>();
        face.Init(layer, kCubeFaces[1], 5, 1);
        for (int i = 0; i < 64; ++i) face.GetTile(i / 8, i % 8, 3);
        face.FixUpdate();
        std::set<const TileTexture*> shown;
        while (!face.FindTile(7, 7, 3)->texList[0] || face.FindTile(7, 7, 3)->texList[0]->level < 3) {
            const auto start = std::chrono::steady_clock::now();
            Global<Engine::Clock>().NextFrame();
            Global<Engine::Scene>().BeginFrame();
            Global<Engine::Scene>().Update();
            longest = std::max(longest, Seconds(std::chrono::steady_clock::now() - start).count());
            const std::size_t before = shown.size();
            for (const auto& tile : face.TileList()) {
                for (const auto& texture : tile->texList) shown.insert(texture.get());
            }
            most = std::max(most, shown.size() - before);
            std::this_thread::sleep_for(std::chrono::microseconds(500));
        }
        object.Destroy();
        Global<Engine::Scene>().Update();
    }
    state.counters["longest_ms"] = longest * 1e3;
    state.counters["pictures_a_frame"] = static_cast<double>(most);
}
BENCHMARK(FillFace)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace Tovu::Sky::HiRes
