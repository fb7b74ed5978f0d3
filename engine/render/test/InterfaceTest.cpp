// What an orthographic camera draws: order, colours, materials, clip areas.

#include "engine/render/ClipArea.h"
#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

using InterfaceTest = RenderTest;

// The squares overlap in strips ten units wide, and the points at 5 and 15 lie in those strips. A
// smaller z is nearer to the camera.
TEST_F(InterfaceTest, FartherSpritesComeFirstThenTheOrderOfTheTree) {
    AddSprite(Root(), {0, 0, -5}, {20, 20}, kRed);
    AddSprite(Root(), {10, 0, 0}, {20, 20}, kGreen);
    AddSprite(Root(), {20, 0, 0}, {20, 20}, kBlue);
    Draw();
    EXPECT_EQ(At(-5, 0), "ff0000");
    EXPECT_EQ(At(5, 0), "ff0000");   // nearer, though first in the tree
    EXPECT_EQ(At(15, 0), "0000ff");  // as far, but later in the tree
    EXPECT_EQ(At(0, 15), "000000");
}

TEST_F(InterfaceTest, EdgesLieOnPixels) {
    AddSprite(Root(), {-40, -30}, {20, 20}, kWhite);  // the screen's corner
    Draw();
    // One unit is one pixel, so the square covers exactly 20 by 20 of them. Counting the full
    // bytes in the whole picture also finds an edge that is blended or off by one where no point
    // is probed.
    EXPECT_EQ(std::ranges::count(picture.pixels, 255), 20 * 20 * 3);
    EXPECT_EQ(At(-50, -40), "ffffff");
    EXPECT_EQ(At(-31, -21), "ffffff");
    EXPECT_EQ(At(-30, -21), "000000");
}

TEST_F(InterfaceTest, ColoursBlendByCoverage) {
    const auto half = std::make_shared<Material>("Sprite");
    half->SetMainTexture(std::make_shared<Texture>(Image{1, 1, 4, {255, 255, 255, 128}}));
    const auto glyph = std::make_shared<Material>("Text");
    glyph->SetMainTexture(std::make_shared<Texture>(Image{1, 1, 1, {128}}));
    AddSprite(Root(), {0, 0}, {40, 40}, kRed);
    AddSprite(Root(), {-10, 0}, {20, 20}, kWhite, half);
    AddSprite(Root(), {10, 0}, {20, 20}, kBlue, glyph);
    Draw();
    // White at 128 of 255 lifts green and blue to 128, or 80 in hex, and leaves red full.
    EXPECT_EQ(At(-10, 0), "ff8080");
    // Blue at 128 of 255 leaves 127 of the red, or 7f in hex.
    EXPECT_EQ(At(10, 0), "7f0080");  // one channel is coverage
}

TEST_F(InterfaceTest, OwnMaterialLeavesTheSharedOneAlone) {
    const auto shared = std::make_shared<Material>("Tint");
    MeshRenderer& first = AddSprite(Root(), {-20, 0}, {10, 10}, kWhite, shared);
    MeshRenderer& second = AddSprite(Root(), {0, 0}, {10, 10}, kWhite, shared);
    AddSprite(Root(), {20, 0}, {10, 10}, kWhite, shared);
    // From here on the first sprite has a material to itself, so the green set on the shared one
    // afterwards reaches only the other two. The renderer then reports its own material as the
    // shared one too.
    first.OwnMaterial()->SetColor("_Color", kRed);
    shared->SetColor("_Color", kGreen);
    EXPECT_EQ(first.OwnMaterial(), first.SharedMaterial());
    EXPECT_EQ(second.SharedMaterial(), shared);
    Draw();
    EXPECT_EQ(At(-20, 0) + At(0, 0) + At(20, 0), "ff000000ff0000ff00");
}

// A property that a material has not set itself is looked up in its original, also when the
// original changes after the link was made or after a frame was drawn. A value of its own, like
// the green here, wins over the original.
TEST_F(InterfaceTest, AMaterialFollowsItsOriginal) {
    const auto original = std::make_shared<Material>("Unlit");
    const auto follower = std::make_shared<Material>("Unlit");
    const auto other = std::make_shared<Material>("Unlit");
    follower->SetOriginal(original);
    other->SetOriginal(original);
    other->SetColor("_Color", {0, 1, 0, 1});
    AddSprite(Root(), {-20, 0}, {20, 20}, {1, 1, 1, 1}, follower);
    AddSprite(Root(), {20, 0}, {20, 20}, {1, 1, 1, 1}, other);
    original->SetColor("_Color", {1, 0, 0, 1});
    Draw();
    EXPECT_EQ(At(-20, 0) + At(20, 0), "ff000000ff00");
    original->SetColor("_Color", {0, 0, 1, 1});
    Draw();
    EXPECT_EQ(At(-20, 0) + At(20, 0), "0000ff00ff00");
    EXPECT_EQ(follower->GetColor("_Color"), (Color{0, 0, 1, 1}));
}

TEST_F(InterfaceTest, ChangedMeshesTexturesAndPlacesShowInTheNextFrame) {
    const auto texture = std::make_shared<Texture>(2, 1);
    texture->SetPixels(std::vector<std::uint8_t>{255, 0, 0, 255, 255, 0, 0, 255});
    texture->SetFilter(TextureFilter::Point);
    const auto material = std::make_shared<Material>("Sprite");
    material->SetMainTexture(texture);
    MeshRenderer& sprite = AddSprite(Root(), {0, 0}, {20, 20}, kWhite, material);
    Draw();
    EXPECT_EQ(At(-5, 0) + At(5, 0), "ff0000ff0000");
    // Replaces only the right one of the two texels, so the left half must stay red.
    texture->SetPixels(1, 0, 1, 1, std::vector<std::uint8_t>{0, 255, 0, 255});
    Draw();
    EXPECT_EQ(At(-5, 0) + At(5, 0), "ff000000ff00");
    sprite.GetMesh().SetColor({0.6f, 0.6f, 0.6f});
    sprite.Object().SetLocalPosition({20, 0});
    Draw();
    // The sprite now spans 10 to 30, so its old place is empty, and 25 lies in its green half. The
    // mesh colour multiplies the texel: 0.6 * 255 is 153, or 99 in hex.
    EXPECT_EQ(At(-5, 0) + At(25, 0), "000000009900");
    sprite.Object().SetActive(false);
    Draw();
    EXPECT_EQ(At(25, 0), "000000");
}

// Both ways of drawing must skip a mesh whose triangles name a corner it does not have, and go on
// with the rest. The small green square is still drawn, and at 5, outside it but inside the two
// bad ones, nothing is.
TEST_F(InterfaceTest, UnsoundMeshesAreLeftOut) {
    MeshRenderer& batched = AddSprite(Root(), {0, 0}, {20, 20}, kWhite);
    MeshRenderer& alone = AddSprite(Root(), {0, 0}, {20, 20}, kWhite, std::make_shared<Material>("Lit"));
    for (MeshRenderer* sprite : {&batched, &alone}) {
        sprite->GetMesh().SetTriangles(std::array<std::uint32_t, 3>{0, 1, 4000000000});
    }
    AddSprite(Root(), {0, 0}, {4, 4}, kGreen);
    Draw();
    EXPECT_EQ(At(0, 0) + At(5, 0), "00ff00000000");
}

// --- Clip areas

struct Panel : Component, ClipArea {
    // In pixels of the screen, counted from its lower left corner, unlike the places of sprites,
    // which count from the middle.
    Rect rect;
    int layer = LayerByName("List");
    // A width of zero leaves that edge sharp.
    FadeWidths fade;

    // Null while the panel is disabled switches the area off, so its content falls to the next
    // area above it in the tree.
    const SceneObject* ContentRoot() const override { return IsActiveAndEnabled() ? &Object() : nullptr; }
    // Content on another layer is not cut, even below the panel.
    int ContentLayer() const override { return layer; }
    Rect ScreenRect() const override { return rect; }
    FadeWidths Fade() const override { return fade; }
};

Panel& AddPanel(SceneObject& parent, const Rect& rect) {
    SceneObject& object = parent.AddChild("panel");
    auto& panel = object.Add<Panel>();
    panel.rect = rect;
    // Set before a test adds content, since the sprites put below a panel are cut without being
    // given a layer themselves.
    object.SetLayer(panel.layer);
    return panel;
}

// The outer area spans 10 to 50 across and 10 to 70 upward, the inner one 30 to 90 and 20 to 40.
// Content of the inner one shows only where both agree, 30 to 50 by 20 to 40, so the point (70,
// 30) is dark although the inner area has it. Lower and left edges belong to an area, upper and
// right ones do not.
TEST_F(InterfaceTest, ClipAreasCutDrawingAndTouchesAlike) {
    Panel& outer = AddPanel(Root(), {10, 10, 40, 60});
    Panel& inner = AddPanel(outer.Object(), {30, 20, 60, 20});
    SceneObject& inOuter = AddSprite(outer.Object(), {}, {100, 80}, kRed).Object();
    SceneObject& inInner = AddSprite(inner.Object(), {0, 0, -1}, {100, 80}, kGreen).Object();
    SceneObject& free = AddSprite(inner.Object(), {0, 38, -2}, {100, 4}, kBlue).Object();
    free.SetLayer(0);
    Draw();
    struct Case {
        Vector2 point;  // of the screen
        const char* color;
        bool outerShows;
        bool innerShows;
    };
    const Case cases[] = {
        {{5, 30}, "000000", false, false},  {{10, 10}, "ff0000", true, false},  {{29, 30}, "ff0000", true, false},
        {{30, 20}, "00ff00", true, true},   {{49, 39}, "00ff00", true, true},   {{49, 40}, "ff0000", true, false},
        {{50, 30}, "000000", false, false}, {{70, 30}, "000000", false, false},
    };
    for (const Case& c : cases) {
        // A touch is tested at the middle of the pixel whose colour is read, so drawing and
        // touching are asked about the same spot.
        const Vector2 center = c.point + Vector2{0.5f, 0.5f};
        EXPECT_EQ(At(c.point.x - 50, c.point.y - 40), c.color) << c.point.x << " " << c.point.y;
        EXPECT_EQ(ClipArea::Shows(inOuter, center), c.outerShows) << c.point.x << " " << c.point.y;
        EXPECT_EQ(ClipArea::Shows(inInner, center), c.innerShows) << c.point.x << " " << c.point.y;
        EXPECT_TRUE(ClipArea::Shows(free, center));
    }
    EXPECT_EQ(At(-50, 39), "0000ff");  // another layer is free
    EXPECT_EQ(ClipArea::For(inInner), &inner);

    inner.SetEnabled(false);
    Draw();
    // This is pixel (20, 60), inside the outer area but above and to the left of the inner one.
    EXPECT_EQ(At(-30, 20), "00ff00");  // only the outer one cuts now
    EXPECT_EQ(ClipArea::For(inInner), &outer);
}

TEST_F(InterfaceTest, ClipAreasMayFadeAtTheirEdges) {
    Panel& outer = AddPanel(Root(), {10, 0, 80, 80});
    outer.fade = {20, 0, 0, 0};
    Panel& inner = AddPanel(outer.Object(), {0, 0, 100, 60});
    inner.fade = {0, 0, 0, 10};
    AddSprite(inner.Object(), {}, {100, 80}, kWhite);
    Draw();
    const auto brightness = [&](int x, int y) { return picture.At(x, y)[0]; };
    // The middle of pixel 20 is at 20.5, which is 10.5 into the fade of 20 that starts at the
    // outer area's left edge, 10.
    EXPECT_NEAR(brightness(20, 30), 255 * 10.5 / 20, 3);
    // The middle of row 57 is 2.5 below the inner area's upper edge, 60, in a fade of 10.
    EXPECT_NEAR(brightness(60, 57), 255 * 2.5 / 10, 3);
    // Where the fades of nested areas meet, they multiply.
    EXPECT_NEAR(brightness(20, 57), 255 * 10.5 / 20 * 2.5 / 10, 3);
    EXPECT_EQ(brightness(60, 30), 255);
    EXPECT_EQ(brightness(89, 5), 255);  // a sharp edge
    EXPECT_EQ(brightness(90, 5), 0);
}

}  // namespace
}  // namespace Engine
