#include <benchmark/benchmark.h>

#include <array>

#include "engine/base/Global.h"
#include "engine/device/Screen.h"
#include "engine/host/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

// 5,000 sprites, each with a mesh and a material of its own, as an interface has them. They lie outside a screen of 16
// x 16 pixels, so that the work of a software rasteriser hardly counts.
void DrawSprites(benchmark::State& state) {
    ResetGlobals();
    static Window window({"benchmark", 16, 16, true});
    Global<Screen>().Set(16, 16, 160, {});
    Scene& scene = Global<Scene>();
    Camera& camera = scene.Add("camera").Add<Camera>();
    camera.SetOrthographic(8);
    camera.SetRange(-10000, 10000);
    const auto texture = std::make_shared<Texture>(64, 64);
    for (int i = 0; i < 5000; ++i) {
        SceneObject& object = scene.Root().AddChild("sprite");
        object.SetLocalPosition({static_cast<float>(100 + i % 100 * 10), static_cast<float>(100 + i / 100 * 10)});
        auto& sprite = object.Add<MeshRenderer>();
        sprite.GetMesh().SetPositions(std::array<Vector3, 4>{{{-4, -4}, {-4, 4}, {4, -4}, {4, 4}}});
        sprite.GetMesh().SetUv(std::array<Vector2, 4>{{{0, 0}, {0, 1}, {1, 0}, {1, 1}}});
        sprite.GetMesh().SetTriangles(std::array<std::uint32_t, 6>{0, 1, 2, 2, 1, 3});
        sprite.GetMesh().SetColor({1, 1, 1, 0.5f});
        sprite.SetMaterial(std::make_shared<Material>("Sprite"));
        sprite.SharedMaterial()->SetMainTexture(texture);
    }
    for (auto _ : state) Global<Graphics>().DrawFrame();
    ResetGlobals();
}
BENCHMARK(DrawSprites)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Engine
