/*
 * Fills a scene from code: a camera, marks for the fingers, and the text and render benches as
 * children of the given root. The camera is set anew in each update so that world units stay
 * screen pixels. The marks and the fixed offsets of the benches count on that scale.
 */
#include "engine/host/BenchScene.h"

#include <array>

#include "engine/base/Global.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RenderBench.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextBench.h"

namespace Engine {
namespace {

// Inside the range of -10000 to 10000 that BuildBenchScene gives the camera, so the marks are not
// clipped.
constexpr float kNearest = -5000;

// One unit is one pixel, with the origin in the middle of the screen.
struct InterfaceCamera : Component {
    void OnUpdate() override {
        Object().Get<Camera>()->SetOrthographic(static_cast<float>(Global<Screen>().Height()) / 2);
    }
};

// A mark under each finger.
struct TouchMarks : Component {
    static constexpr std::size_t kMarks = 5;
    static constexpr float kRadius = 40;
    std::array<SceneObject*, kMarks> marks{};

    void OnCreate() override {
        for (SceneObject*& mark : marks) {
            mark = &Object().AddChild("Touch");
            mark->SetActive(false);
            auto& renderer = mark->Add<MeshRenderer>();
            // A diamond: bottom, left, right, top. Its two triangles share the edge from left to
            // right, corners 1 and 2.
            const std::array<Vector3, 4> corners{Vector3{0, -kRadius}, {-kRadius, 0}, {kRadius, 0}, {0, kRadius}};
            renderer.GetMesh().SetPositions(corners);
            renderer.GetMesh().SetColor({1, 0.75f, 0.3f, 0.6f});
            renderer.GetMesh().SetTriangles(std::array<std::uint32_t, 6>{0, 1, 2, 2, 1, 3});
            renderer.SetMaterial(std::make_shared<Material>("Sprite"));
        }
    }

    void OnUpdate() override {
        const Vector2 middle = Global<Screen>().Size() / 2;
        const std::vector<Touch>& touches = Global<Input>().Touches();
        // Marks go by place in the list, not by finger, and a sixth finger gets none.
        for (std::size_t i = 0; i < kMarks; ++i) {
            marks[i]->SetActive(i < touches.size());
            // On a screen of 1080x2340 a touch at (540, 1170) becomes (0, 0).
            if (i < touches.size()) marks[i]->SetLocalPosition(Vector3{touches[i].position - middle, kNearest});
        }
    }
};

}  // namespace

void BuildBenchScene(SceneObject& root) {
    SceneObject& eye = root.AddChild("Interface camera");
    auto& camera = eye.Add<Camera>();
    camera.SetRange(-10000, 10000);
    camera.SetBackground({0.05f, 0.06f, 0.09f, 1});
    eye.Add<InterfaceCamera>();
    root.AddChild("Touches").Add<TouchMarks>();
    SceneObject& texts = root.AddChild("Texts");
    // With a height of 2340 the upper edge is at 1170, so this begins 70 pixels below it.
    texts.SetLocalPosition({0, 1100});
    BuildTextBench(texts);
    SceneObject& drawing = root.AddChild("Drawing");
    drawing.SetLocalPosition({0, -700});
    BuildRenderBench(drawing);
}

}  // namespace Engine
