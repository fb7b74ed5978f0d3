#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/host/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"

namespace Engine {

inline constexpr Color kRed{1, 0, 0, 1};
inline constexpr Color kGreen{0, 1, 0, 1};
inline constexpr Color kBlue{0, 0, 1, 1};
inline constexpr Color kWhite{1, 1, 1, 1};

// A screen of 100 x 80 pixels and an interface camera on it, drawn without a display.
class RenderTest : public testing::Test {
public:
    static constexpr int kWidth = 100;
    static constexpr int kHeight = 80;

    // Never closed: an unloaded driver would leave its own leaks without a name.
    static Window& TestWindow() {
        static Window& window = *new Window({"test", kWidth, kHeight, true});
        return window;
    }

protected:
    void SetUp() override {
        ResetGlobals();
        ASSERT_EQ(TestWindow().Width(), kWidth);
        Global<Screen>().Set(kWidth, kHeight, 160, {});
        camera = &Global<Scene>().Add("camera").Add<Camera>();
        camera->SetOrthographic(kHeight / 2.0f);
        camera->SetRange(-10000, 10000);
    }
    void TearDown() override { ResetGlobals(); }

    static SceneObject& Root() { return Global<Scene>().Root(); }

    // A rectangle about its object's place, in one colour.
    static MeshRenderer& AddSprite(SceneObject& parent, Vector3 place, Vector2 size, const Color& color,
                                   std::shared_ptr<Material> material = std::make_shared<Material>("Sprite")) {
        SceneObject& object = parent.AddChild("sprite");
        object.SetLocalPosition(place);
        auto& renderer = object.Add<MeshRenderer>();
        renderer.GetMesh().SetRectangle(size);
        renderer.GetMesh().SetColor(color);
        renderer.SetMaterial(std::move(material));
        return renderer;
    }

    const Image& Draw() {
        Global<Graphics>().DrawFrame();
        picture = Global<Graphics>().ReadPixels();
        return picture;
    }
    // "ff8000" at a point of the interface, which counts from the middle of the screen.
    std::string At(float x, float y) const {
        const auto* p = picture.At(static_cast<int>(x + kWidth / 2.0f), static_cast<int>(y + kHeight / 2.0f));
        char text[8];
        std::snprintf(text, sizeof text, "%02x%02x%02x", p[0], p[1], p[2]);
        return text;
    }

    Camera* camera = nullptr;
    Image picture;
};

}  // namespace Engine
