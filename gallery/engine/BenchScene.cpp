/*
 * Builds a test scene that puts text, drawing, touch and the device camera on one screen. Its
 * camera is orthographic and set so that one unit is one pixel, and the parts are placed by pixel
 * distances from the middle. Small components keep it current in each frame: one follows the
 * screen's height, one moves marks to the fingers and one turns the camera picture.
 */
#include "gallery/engine/BenchScene.h"

#include <array>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/device/CameraPicture.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "gallery/engine/RenderBench.h"
#include "gallery/engine/TextBench.h"

namespace Engine {
namespace {

// Lies within the camera's range of -10000 to 10000, so the marks are not cut off.
constexpr float kNearest = -5000;

// One unit is one pixel, with the origin in the middle of the screen.
struct InterfaceCamera : Component {
    void OnUpdate() override {
        // The camera takes half the height: 1170 for a screen of 2340. It is set in each frame
        // because the screen can change its size.
        Object().Get<Camera>()->SetOrthographic(static_cast<float>(Global<Screen>().Height()) / 2);
    }
};

// A mark under each finger.
struct TouchMarks : Component {
    static constexpr std::size_t kMarks = 5;
    static constexpr float kSize = 56;
    std::array<SceneObject*, kMarks> marks{};

    void OnCreate() override {
        // The marks are made once and then only shown or hidden, so a touch creates no objects.
        // Turned by 45 degrees, the squares stand on a corner.
        for (SceneObject*& mark : marks) {
            mark = &Object().AddChild("Touch");
            mark->SetActive(false);
            mark->SetLocalRotation(Quaternion::AngleAxis(45, {0, 0, 1}));
            auto& renderer = mark->Add<MeshRenderer>();
            renderer.GetMesh().SetRectangle({kSize, kSize});
            renderer.GetMesh().SetColor({1, 0.75f, 0.3f, 0.6f});
            renderer.SetMaterial(std::make_shared<Material>("Sprite"));
        }
    }

    void OnUpdate() override {
        // Touches are counted from a corner of the screen, the scene from its middle, hence the
        // subtraction. On 1080 x 2340 a touch at 540, 1170 lands at 0, 0.
        const Vector2 middle = Global<Screen>().Size() / 2;
        const std::vector<Touch>& touches = Global<Input>().Touches();
        // Runs over the marks, not the touches, so that marks of lifted fingers are hidden. With
        // two touches, marks 0 and 1 show and the other three do not; touches beyond the fifth get
        // none.
        for (std::size_t i = 0; i < kMarks; ++i) {
            marks[i]->SetActive(i < touches.size());
            if (i < touches.size()) marks[i]->SetLocalPosition(Vector3{touches[i].position - middle, kNearest});
        }
    }
};

// What the rear camera sees, upright.
struct CameraView : Component {
    static constexpr int kWidth = 320;
    static constexpr int kHeight = 180;
    CameraPicture picture{{"Rear camera", false, 66}, kWidth, kHeight};

    void OnCreate() override {
        auto& renderer = Object().Add<MeshRenderer>();
        renderer.GetMesh().SetRectangle({kWidth, kHeight});
        renderer.SetMaterial(std::make_shared<Material>("Sprite"));
        renderer.OwnMaterial()->SetMainTexture(picture.GetTexture());
    }
    void OnUpdate() override {
        // Turns against the rotation that the picture reports: 90 degrees are answered with -90.
        // It is read in each frame, as it may change while the scene runs.
        Object().SetLocalRotation(Quaternion::AngleAxis(static_cast<float>(-picture.Rotation()), {0, 0, 1}));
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
    SceneObject& view = root.AddChild("Camera view");
    // The view is 320 wide around its centre, so on a screen 1080 wide its left side touches the
    // edge at -540.
    view.SetLocalPosition({-380, 930});
    view.Add<CameraView>();
    SceneObject& texts = root.AddChild("Texts");
    texts.SetLocalPosition({0, 1100});
    BuildTextBench(texts);
    SceneObject& drawing = root.AddChild("Drawing");
    drawing.SetLocalPosition({0, -700});
    BuildRenderBench(drawing);
}

}  // namespace Engine
