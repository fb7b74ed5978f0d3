#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <vector>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/host/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextMesh.h"

namespace Engine {
namespace {

// 5,000 sprites, each with a mesh and a material of its own, as an interface has them, and texts that are others in
// each frame. All lie outside a screen of 16 x 16 pixels, so that the work of a software rasteriser hardly counts.
void DrawSpritesAndChangingTexts(benchmark::State& state) {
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
        sprite.GetMesh().SetRectangle({8, 8});
        sprite.GetMesh().SetColor({1, 1, 1, 0.5f});
        sprite.SetMaterial(std::make_shared<Material>("Sprite"));
        sprite.SharedMaterial()->SetMainTexture(texture);
    }
    std::vector<TextMesh*> texts;
    for (int i = 0; i < state.range(0); ++i) {
        SceneObject& object = scene.Root().AddChild("text");
        object.SetLocalPosition({200, static_cast<float>(100 + i * 10)});
        texts.push_back(&object.Add<TextMesh>());
        texts.back()->SetStyle({.font = &Global<Fonts>().Default(), .pixelSize = 32});
    }
    int second = 0;
    for (auto _ : state) {
        for (TextMesh* text : texts) {
            ++second;
            text->SetText(fmt::format("{:02}:{:02}:{:02}", second / 3600 % 24, second / 60 % 60, second % 60));
        }
        Global<Graphics>().DrawFrame();
    }
    ResetGlobals();
}
BENCHMARK(DrawSpritesAndChangingTexts)->Arg(0)->Arg(200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Engine
