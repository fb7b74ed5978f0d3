// A frame in which nothing changed is not drawn.

#include <functional>

#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

const Color kRed{1, 0, 0, 1};
const Color kBlue{0, 0, 1, 1};

using FrameTest = RenderTest;

TEST_F(FrameTest, IsDrawnAfterEveryKindOfChange) {
    Graphics& graphics = Global<Graphics>();
    MeshRenderer& small = AddSprite(Root(), {0, 0}, {20, 20}, kRed);
    MeshRenderer& alone = AddSprite(Root(), {30, 0}, {20, 20}, kRed, std::make_shared<Material>("Unlit"));
    std::vector<Vector3> places = alone.GetMesh().Positions();
    places.resize(5000);  // too many to be drawn together with others
    alone.GetMesh().SetPositions(places);
    const auto picture = std::make_shared<Texture>(2, 2);
    const auto drawn = std::make_shared<RenderTexture>(2, 2);
    small.SharedMaterial()->SetMainTexture(picture);
    alone.SharedMaterial()->SetMainTexture(drawn);
    Camera& hidden = Root().AddChild("hidden").Add<Camera>();
    hidden.SetOrthographic(1);
    hidden.SetTarget(std::make_shared<RenderTexture>(2, 2));

    const std::pair<const char*, std::function<void()>> changes[] = {
        {"place",
         [&] {
             small.Object().SetLocalPosition({1, 0});
         }},
        {"colour", [&] { small.GetMesh().SetColor(kBlue); }},
        {"large mesh", [&] { alone.GetMesh().SetColor(kBlue); }},
        {"pixels",
         [&] {
             picture->SetPixels(1, 1, 1, 1, std::vector<std::uint8_t>{1, 2, 3, 4});
         }},
        {"sampling", [&] { picture->SetFilter(TextureFilter::Point); }},
        {"value for all materials", [&] { Global<GlobalProperties>().SetColor("_Color", kBlue); }},
        {"material", [&] { alone.SharedMaterial()->SetColor("_Color", kRed); }},
        {"keyword", [&] { small.SharedMaterial()->EnableKeyword("OTHER"); }},
        {"background", [&] { camera->SetBackground(kBlue); }},
        {"order",
         [&] {
             small.Object().SetLocalPosition({1, 0, 1});
         }},
        {"another texture's camera", [&] { hidden.SetBackground(kBlue); }},
        {"drawing by hand to a texture", [&] { graphics.Blit(picture, drawn); }},
        {"drawing by hand to the screen", [&] { graphics.Clear(kRed); }},
        {"object", [&] { small.Object().Destroy(); }},
        {"exposure", [&] { graphics.ForgetFrame(); }},
    };
    for (const auto& [name, change] : changes) {
        graphics.DrawFrame();
        EXPECT_FALSE(graphics.DrawFrame()) << "before " << name;
        change();
        if (std::string_view(name) == "object") Global<Scene>().EndFrame();
        EXPECT_TRUE(graphics.DrawFrame()) << name;
    }
}

TEST_F(FrameTest, IsDrawnWhileACallbackDrawsByHand) {
    Graphics& graphics = Global<Graphics>();
    camera->AfterRender.Add([&](Camera&) {
        graphics.DrawQuad({.place = {0, 0, 10, 10}, .color = kRed}, Material("Sprite"));
    });
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(graphics.DrawFrame());
    picture = graphics.ReadPixels();
    EXPECT_EQ(At(-45, -35) + At(0, 0), "ff0000000000");
}

TEST_F(FrameTest, CanBeReadAlsoWhenItWasNotDrawn) {
    AddSprite(Root(), {0, 0}, {20, 20}, kRed);
    Draw();
    TestWindow().Present();
    ASSERT_FALSE(Global<Graphics>().DrawFrame());
    picture = Global<Graphics>().ReadPixels();
    EXPECT_EQ(At(0, 0), "ff0000");
}

}  // namespace
}  // namespace Engine
