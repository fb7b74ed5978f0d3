/*
 * Tests cameras by the numbers they convert and by the pictures they draw on a screen of 100 x 80
 * pixels. Most picture tests add sprites, call Draw and compare colours with At, which counts
 * pixels from the middle of the screen. Callbacks record their calls, so that the order of events
 * is checked along with the colours.
 */
#include "engine/render/Camera.h"

#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

const Color kRed{1, 0, 0, 1};
const Color kGreen{0, 1, 0, 1};
const Color kWhite{1, 1, 1, 1};

using CameraTest = RenderTest;

void ExpectNear(const Vector3& a, const Vector3& b) {
    EXPECT_NEAR(a.x, b.x, 1e-3);
    EXPECT_NEAR(a.y, b.y, 1e-3);
    EXPECT_NEAR(a.z, b.z, 1e-3);
}

TEST_F(CameraTest, ConvertsPointsThereAndBack) {
    struct Case {
        const char* what;
        std::function<void(Camera&)> set;
        Vector3 world;
        Vector3 screen;
    };
    const auto perspective = [](Camera& c) {
        c.SetPerspective(90);
        c.SetRange(1, 100);
    };
    // The first case keeps the defaults, one unit a pixel: 50 + 10 = 60 and 40 - 20 = 20. With 90
    // degrees, half the height at distance 10 is 10 units on 40 pixels, so 5 units make 20 pixels.
    // The third number on the screen is the distance from the camera.
    const Case cases[] = {
        {"the interface's unit is a pixel", [](Camera&) {}, {10, -20, 7}, {60, 20, 7}},
        {"at distance 10 a right angle shows 20 units", perspective, {5, 5, 10}, {50 + 20, 40 + 20, 10}},
        {"turned to +x, +z lies on the left",
         [=](Camera& c) {
             perspective(c);
             c.Object().SetLocalRotation(Quaternion::Euler(0, 90, 0));
         },
         {10, 0, 5},
         {50 - 20, 40, 10}},
        {"in the right half of the screen, from another place",
         [=](Camera& c) {
             // From (1, 2, 3) the point is 10 up and 10 ahead, which is the upper edge at 40 + 40
             // = 80. Across it is in the middle of the right half, at 75.
             perspective(c);
             c.SetViewport({0.5f, 0, 0.5f, 1});
             c.Object().SetPosition({1, 2, 3});
         },
         {1, 12, 13},
         {75, 80, 10}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        SceneObject& object = Root().AddChild("other");
        Camera& other = object.Add<Camera>();
        other.SetOrthographic(kHeight / 2.0f);
        other.SetRange(-10000, 10000);
        c.set(other);
        ExpectNear(other.WorldToScreen(c.world), c.screen);
        ExpectNear(other.ScreenToWorld(c.screen), c.world);
        const Ray ray = other.ScreenRay({c.screen.x, c.screen.y});
        const Vector3 offset = c.world - ray.origin;
        // The point is projected onto the ray, and the ray at that length has to hit the point
        // itself. This needs a direction of length 1.
        ExpectNear(ray.At(Dot(offset, ray.direction)), c.world);
        object.Destroy();
    }
}

TEST_F(CameraTest, ViewportReadsAsWhatIsUsed) {
    // The edges are rounded and cut to the screen: -10.2 + 50 = 39.8 becomes 40, and the top at
    // 210.4 becomes 80, which leaves a height of 70.
    camera->SetPixelViewport({-10.2f, 10.4f, 50, 200});
    EXPECT_EQ(camera->PixelViewport(), (Rect{0, 10, 40, 70}));
    camera->SetViewport({0.25f, 0.5f, 0.5f, 0.5f});
    EXPECT_EQ(camera->PixelViewport(), (Rect{25, 40, 50, 40}));
    camera->SetPixelViewport({200, 0, 10, 10});
    EXPECT_EQ(camera->PixelViewport().width, 0);
    Draw();  // an empty viewport draws nothing, and does not fail
}

TEST_F(CameraTest, PerspectiveHidesWhatIsBehindAndBlendsFromFarToNear) {
    camera->SetPerspective(90);
    camera->SetRange(0.1f, 100);
    const auto solid = std::make_shared<Material>("Unlit");
    const auto glass = std::make_shared<Material>("Tint");
    // Half the width in pixels is 40 * half the size / distance: 8 for this sprite, 5 for the next
    // and 16 for the red one. The points read below at 0, 7, 12 and 25 thus each see a different
    // set of layers.
    AddSprite(Root(), {0, 0, 5}, {2, 2}, {1, 1, 1, 0.6f}, glass);
    AddSprite(Root(), {0, 0, 4}, {1, 1}, {0, 0, 0, 0.4f}, glass);
    AddSprite(Root(), {0, 0, 10}, {8, 8}, kRed, solid);
    AddSprite(Root(), {0, 0, 20}, {30, 30}, kGreen, solid);
    AddSprite(Root(), {0, 0, 15}, {30, 30}, kWhite, glass);  // half hidden by the red one
    Draw();
    EXPECT_EQ(At(0, 0), "995c5c");  // red, 0.6 white, 0.4 black
    EXPECT_EQ(At(7, 0), "ff9999");  // red, 0.6 white
    EXPECT_EQ(At(12, 0), "ff0000");
    EXPECT_EQ(At(25, 0), "ffffff");
}

TEST_F(CameraTest, CamerasDrawByDepthTheirLayersOnly) {
    const int layer = LayerByName("Above");
    Camera& above = Root().AddChild("above").Add<Camera>();
    above.SetOrthographic(kHeight / 2.0f);
    above.SetRange(-10, 10);
    above.SetDepth(5);
    // The picture of the first camera has to stay, since the green and the blue read below come
    // from it.
    above.SetClear(ClearMode::DepthOnly);
    above.SetLayers(LayerMask(layer));
    camera->SetLayers(~LayerMask(layer));
    camera->SetBackground({0, 0, 1, 1});
    AddSprite(Root(), {0, 0}, {20, 20}, kRed).Object().SetLayer(layer);
    AddSprite(Root(), {10, 0, -5}, {20, 20}, kGreen);  // nearer, but of the camera that draws first
    int events = 0;
    // Each call appends a digit, so 12 proves both the order and that neither callback ran twice.
    above.AfterRender.Add([&](Camera&) { events = events * 10 + 2; });
    camera->BeforeRender.Add([&](Camera&) { events = events * 10 + 1; });
    Draw();
    EXPECT_EQ(At(5, 0) + At(15, 0) + At(-30, 0), "ff000000ff000000ff");
    EXPECT_EQ(events, 12);
}

TEST_F(CameraTest, BeforeDrawMayChangeTheMaterial) {
    MeshRenderer& sprite = AddSprite(Root(), {0, 0}, {20, 20}, kWhite, std::make_shared<Material>("Tint"));
    // The change comes in the middle of drawing and must still count in this same frame.
    sprite.BeforeDraw.Add([&](Camera&) { sprite.OwnMaterial()->SetColor("_Color", kGreen); });
    Draw();
    EXPECT_EQ(At(0, 0), "00ff00");
}

TEST_F(CameraTest, AReplacementDrawsItsKindsWithTheValuesOfTheirMaterials) {
    const auto shader = [](const char* settings, const char* color) {
        return std::make_shared<const Shader>("test", std::string(settings) + R"(
uniform vec4 _Color;
#ifdef VERTEX
void main() { gl_Position = ToScreen(Position); }
#else
void main() { Result = )" + color + "; }\n#endif\n");
    };
    const auto add = [&](float x, const char* kind) {
        const auto material = std::make_shared<Material>(shader(kind, "vec4(1.0)"));
        material->SetColor("_Color", kGreen);
        return &AddSprite(Root(), {x, 0}, {20, 20}, kWhite, material);
    };
    add(-30, "#pragma render_type BALL");
    add(0, "#pragma render_type BOX");
    int calls = 0;
    add(30, "")->BeforeDraw.Add([&](Camera&) { ++calls; });
    Draw();
    EXPECT_EQ(At(-30, 0) + At(0, 0) + At(30, 0), "ffffffffffffffffff");
    EXPECT_EQ(calls, 1);

    // Another camera that sees the same, in a picture of its own.
    Camera& copy = Root().AddChild("copy").Add<Camera>();
    // Disabled, it takes no part in ordinary frames and draws only when Render is called.
    copy.SetEnabled(false);
    camera->Object().SetPosition({5, 0, 0});
    copy.CopyFrom(*camera);
    const auto target = std::make_shared<RenderTexture>(kWidth, kHeight);
    copy.SetTarget(target);
    copy.Render(shader("#pragma replaces BALL BOX", R"(
#ifdef BOX
    vec4(1.0, 0.0, 0.0, 1.0)
#else
    _Color
#endif
)"));
    EXPECT_EQ(calls, 1) << "what is not drawn need not get ready";
    Global<Graphics>().SetTarget(target);
    picture = Global<Graphics>().ReadPixels();
    Global<Graphics>().SetTarget(nullptr);
    // The camera moved by 5, so all sprites appear 5 further left. BALL shows the green of its own
    // material, BOX the red that its keyword selects, and the sprite without a kind is left out.
    EXPECT_EQ(At(-35, 0) + At(-5, 0) + At(25, 0), "00ff00ff0000000000");
}

TEST_F(CameraTest, SomebodyMayAddToThePictureBeforeItIsReady) {
    AddSprite(Root(), {0, 0}, {20, 20}, kWhite);
    std::string events;
    camera->AfterRender.Add([&](Camera&) { events += "ready"; });
    camera->AfterScene.Add([&](Camera&) {
        // The quad covers the left half of the screen, in pixels from the lower left corner. It
        // hides the sprite at -5 but not at 5, so it was drawn after the scene.
        Global<Graphics>().DrawQuad({{0, 0, 50, 80}, {}, {}, kRed}, Material("Sprite"));
        events += "drawn ";
    });
    Draw();
    EXPECT_EQ(At(-5, 0) + At(5, 0), "ff0000ffffff");
    EXPECT_EQ(events, "drawn ready");
}

}  // namespace
}  // namespace Engine
