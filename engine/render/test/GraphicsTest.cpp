// Drawing to textures and by hand.

#include "engine/render/Graphics.h"

#include "engine/render/test/RenderFixture.h"
#include "engine/scene/test/Frames.h"

namespace Engine {
namespace {

// Adds to the shared fixture a reader that also shows coverage, and that works on whichever target
// is set rather than on the last drawn picture.
class GraphicsTest : public RenderTest {
protected:
    // Reads back the whole target that is set now, so a test must call SetTarget first. Rows count
    // from the bottom. The text takes eight digits and a closing zero, nine bytes of the ten.
    std::string Pixel(int x, int y) {
        const Image image = Global<Graphics>().ReadPixels(4);
        const std::uint8_t* p = image.At(x, y);
        char text[10];
        std::snprintf(text, sizeof text, "%02x%02x%02x%02x", p[0], p[1], p[2], p[3]);
        return text;
    }
};

TEST_F(GraphicsTest, ACameraDrawsToATextureThatOthersShow) {
    const auto target = std::make_shared<RenderTexture>(10, 8, RenderTexture::DepthBuffer::Bits24);
    const int layer = LayerByName("Hidden");
    // Without this the main camera would draw the red sprite itself, and the texture would not be
    // what is tested.
    camera->SetLayers(~LayerMask(layer));
    Camera& hidden = Root().AddChild("hidden").Add<Camera>();
    // Half the height is 4, so the view is 10 by 8 units and each unit fills one pixel of the
    // texture.
    hidden.SetOrthographic(4);
    hidden.SetRange(-10, 10);
    hidden.SetLayers(LayerMask(layer));
    hidden.SetTarget(target);
    hidden.SetDepth(-1);
    hidden.SetBackground({0, 0, 1, 1});
    AddSprite(Root(), {-2.5f, 2}, {5, 4}, kRed).Object().SetLayer(layer);  // upper left quarter
    const auto shown = std::make_shared<Material>("Sprite");
    shown->SetMainTexture(target);
    AddSprite(Root(), {0, 0}, {20, 16}, kWhite, shown);
    Draw();
    // The texture is shown at twice its size: (-7, 5) is its point (-3.5, 2.5), in the red
    // quarter. The other two points fall on the blue background.
    EXPECT_EQ(At(-7, 5) + At(7, 5) + At(-7, -5), "ff00000000ff0000ff");
    EXPECT_EQ(At(-20, 0), "000000");
}

// At distance 10 a view of 90 degrees is 20 units high, so a unit takes 2 of the 40 pixels and the
// red square covers pixels 10 to 29. The blue one at distance 20 fills the picture. With depth
// written, red hides the later blue; without it, blue paints over red. The third round makes sure
// that depth comes back after a frame that wrote none.
TEST_F(GraphicsTest, DepthIsThereInFramesThatNeedIt) {
    const auto target = std::make_shared<RenderTexture>(40, 40, RenderTexture::DepthBuffer::WhenNeeded);
    camera->SetTarget(target);
    camera->SetPerspective(90);
    camera->SetRange(1, 100);
    const auto solid = [](const char* writes) {
        return std::make_shared<Material>(
            std::make_shared<const Shader>(writes, std::string("#pragma blend premultiplied\n#pragma depth_write ") +
                                                       writes + "\n" + Shader::Find("Unlit")->Source()));
    };
    // The one that is drawn first stands in front.
    for (const auto& [writes, expected] : {std::pair("on", "ff0000ff"), {"off", "0000ffff"}, {"on", "ff0000ff"}}) {
        SceneObject& group = Root().AddChild("group");
        AddSprite(group, {0, 0, 10}, {10, 10}, kRed, solid(writes)).SharedMaterial()->SetQueue(1);
        AddSprite(group, {0, 0, 20}, {40, 40}, {0, 0, 1, 1}, solid(writes));
        Global<Graphics>().DrawFrame();
        // Pixel reads from the target that is set, so the camera's target has to be set by hand
        // once the frame is over.
        Global<Graphics>().SetTarget(target);
        EXPECT_EQ(Pixel(20, 20), expected) << writes;
        EXPECT_EQ(Pixel(32, 20), "0000ffff") << writes;
        Global<Graphics>().SetTarget(nullptr);
        // The group must be gone before the next round, or its squares would be drawn among the
        // new ones.
        group.Destroy();
        Global<Scene>().Update();
    }
}

// The red square fills the whole view: 20 units at distance 10. What a callback draws after the
// scene must go on top of that picture without clearing it, so the right half stays red.
TEST_F(GraphicsTest, WhatIsAddedToAPictureLeavesItsSolids) {
    const auto target = std::make_shared<RenderTexture>(40, 40, RenderTexture::DepthBuffer::WhenNeeded);
    camera->SetTarget(target);
    camera->SetPerspective(90);
    camera->SetRange(1, 100);
    AddSprite(Root(), {0, 0, 10}, {20, 20}, kRed, std::make_shared<Material>("Unlit"));
    camera->AfterScene.Add([](Camera&) {
        // Measured in pixels of the target: the left half of 40 by 40.
        Global<Graphics>().DrawQuad({.place = {0, 0, 20, 40}, .color = kGreen}, Material("Sprite"));
    });
    Global<Graphics>().DrawFrame();
    Global<Graphics>().SetTarget(target);
    EXPECT_EQ(Pixel(10, 20) + Pixel(30, 20), "00ff00ffff0000ff");
    Global<Graphics>().SetTarget(nullptr);
}

// Two parts take the first two materials, and the third, green, shows nowhere. When the same
// triangles form one part, the last material is the one seen on both sides of the diagonal.
TEST_F(GraphicsTest, EachPartOfAMeshHasAMaterial) {
    const auto withColor = [](std::shared_ptr<const Shader> shader, std::vector<std::uint8_t> pixel) {
        auto material = std::make_shared<Material>(std::move(shader));
        material->SetMainTexture(std::make_shared<Texture>(Image{1, 1, 4, std::move(pixel)}));
        return material;
    };
    // Drawn together with others, and alone.
    const auto together = Shader::Find("Sprite");
    const auto alone = std::make_shared<const Shader>("Alone", "#pragma batches off\n" + together->Source());
    for (const auto& shader : {together, alone}) {
        MeshRenderer& renderer = AddSprite(Root(), {0, 0}, {40, 40}, kWhite);
        const std::vector<std::vector<std::uint32_t>> parts = {{0, 1, 2}, {2, 1, 3}};
        renderer.GetMesh().SetParts(parts);
        renderer.SetMaterials({withColor(shader, {255, 0, 0, 255}), withColor(shader, {0, 0, 255, 255}),
                               withColor(shader, {0, 255, 0, 255})});
        Draw();
        EXPECT_EQ(At(-10, -10) + At(10, 10), "ff00000000ff") << shader->Name();
        renderer.GetMesh().SetTriangles(std::vector<std::uint32_t>{0, 1, 2, 2, 1, 3});
        Draw();
        EXPECT_EQ(At(-10, -10) + At(10, 10), "00ff0000ff00") << shader->Name();
        renderer.Object().Destroy();
        Global<Scene>().Update();
    }
}

// With y counted downward the quad covers rows 1 and 2 from the top, which are rows 8 and 7 for
// Pixel. The first pair of points are opposite corners inside it, the second pair lie one pixel
// beyond its right and lower edges.
TEST_F(GraphicsTest, QuadsLandWhereThePixelMatrixSays) {
    Graphics& graphics = Global<Graphics>();
    const auto target = RenderTexture::Temporary(20, 10);
    graphics.SetTarget(target);
    graphics.Clear({0, 0, 0, 0});
    graphics.SetPixelMatrix(0, 20, 10, 0);  // y downward
    graphics.DrawQuad({.place = {2, 1, 3, 2}, .color = kRed}, Material("Sprite"));
    EXPECT_EQ(Pixel(2, 8) + Pixel(4, 7), "ff0000ffff0000ff");
    EXPECT_EQ(Pixel(5, 8) + Pixel(2, 6), "0000000000000000");
    graphics.SetTarget(nullptr);
    EXPECT_EQ(graphics.Target(), nullptr);
}

TEST_F(GraphicsTest, BlitDrawsWithAMaterialAndItsPass) {
    Graphics& graphics = Global<Graphics>();
    const auto source = std::make_shared<Texture>(Image{3, 1, 4, {0, 0, 0, 255, 255, 255, 255, 255, 0, 0, 0, 255}});
    // Samples take one texel unmixed, so the expected shares of white come from the shader's
    // weights alone: 255 * 6 / 16 rounds to 96, or 60 in hex, and 255 * 4 / 16 to 64, or 40.
    source->SetFilter(TextureFilter::Point);
    const auto target = RenderTexture::Temporary(3, 1);
    struct Case {
        int pass;
        std::string middle;
        std::string side;
    };
    const Case cases[] = {
        {0, "ffffffff", "000000ff"},
        {3, "ffffffff", "000000ff"},  // vertical: one row stays as it is
        {4, "606060ff", "404040ff"},  // 6/16 and 4/16 of white
    };
    for (const Case& c : cases) {
        graphics.Blit(source, target, Material("Blur"), c.pass);
        graphics.SetTarget(target);
        EXPECT_EQ(Pixel(1, 0), c.middle) << c.pass;
        EXPECT_EQ(Pixel(0, 0), c.side) << c.pass;
        graphics.SetTarget(nullptr);
    }
}

TEST_F(GraphicsTest, TemporaryTexturesAreUsedAgain) {
    // Kept for comparing addresses only; it is not followed after its owner has gone.
    const RenderTexture* first = nullptr;
    {
        const auto one = RenderTexture::Temporary(8, 8);
        first = one.get();
        // The first texture is still held here, so an equal request must get another one. Once the
        // block ends it is free to be handed out again.
        EXPECT_NE(RenderTexture::Temporary(8, 8).get(), first);
        EXPECT_NE(RenderTexture::Temporary(8, 4).get(), first);
    }
    EXPECT_EQ(RenderTexture::Temporary(8, 8).get(), first);
}

TEST_F(GraphicsTest, IdleTemporaryTexturesGiveBackTheirMemory) {
    // The returned pointer ends with this statement and a weak one keeps nothing alive, so from
    // here on the texture lives only as long as the engine itself holds it.
    const std::weak_ptr<RenderTexture> shared = RenderTexture::Temporary(8, 8);
    const auto drawFrames = [](int count) {
        for (int i = 0; i < count; ++i) {
            Global<Clock>().NextFrame();
            Global<Graphics>().ForgetFrame();
            Global<Graphics>().DrawFrame();
        }
    };
    // Ten idle frames must not be enough to drop it, while forty in all must be.
    drawFrames(10);
    EXPECT_FALSE(shared.expired()) << "somebody may ask for it again soon";
    drawFrames(30);
    EXPECT_TRUE(shared.expired());
}

TEST_F(GraphicsTest, APictureComesBackBesideTheFrames) {
    Graphics& graphics = Global<Graphics>();
    const auto smooth = std::make_shared<RenderTexture>(30, 20, RenderTexture::DepthBuffer::Bits24);
    for (const auto& target : {std::shared_ptr<RenderTexture>(), smooth}) {
        graphics.SetTarget(target);
        graphics.Clear({1, 0, 0, 1});
        graphics.DrawQuad({.place = {5, 5, 10, 10}, .color = kGreen}, Material("Sprite"));
        const Image before = graphics.ReadPixels(4);
        PixelCopy copy = graphics.CopyPixels();
        // Overwrites the target while the copy may still be under way. The copy must hold what was
        // there when it was asked for, not this blue.
        graphics.Clear({0, 0, 1, 1});
        WaitFor([&] { return copy.IsDone(); });
        const std::optional<Image> image = copy.Take();
        ASSERT_TRUE(image);
        EXPECT_EQ(image->width, before.width);
        EXPECT_EQ(image->pixels, before.pixels);
    }
    PixelCopy copy = graphics.CopyPixels();
    EXPECT_FALSE(copy.IsLost());
    // A copy that was waiting counts as done as well as lost, so a loop that waits for IsDone
    // comes to an end, and Take then gives nothing.
    graphics.ForgetAll();
    EXPECT_TRUE(copy.IsLost());
    EXPECT_TRUE(copy.IsDone());
    EXPECT_FALSE(copy.Take());
}

TEST_F(GraphicsTest, AFormatThatIsSupportedReadsBack) {
    Graphics& graphics = Global<Graphics>();
    EXPECT_TRUE(graphics.Supports(TargetFormat::Rgba8));
    for (const TargetFormat format : {TargetFormat::R8, TargetFormat::Rgba8, TargetFormat::R16F, TargetFormat::Rgba16F,
                                      TargetFormat::R32F, TargetFormat::Rgba32F}) {
        if (!graphics.Supports(format)) continue;
        graphics.SetTarget(RenderTexture::Temporary(2, 2, RenderTexture::DepthBuffer::None, format));
        // Only red and full coverage are used, so formats with one channel can give the same
        // answer: 0.2 * 255 is 51, or 33 in hex, and the channels they lack read as 0, 0 and 1.
        graphics.Clear({0.2f, 0, 0, 1});
        EXPECT_EQ(Pixel(1, 1), "330000ff") << static_cast<int>(format);
        graphics.SetTarget(nullptr);
    }
}

}  // namespace
}  // namespace Engine
