/*
 * Checks how sprites choose a texture, cut a part from it and build their mesh. The tests ship
 * white pictures with the scale after an @ in the name, make sprites, run a frame for the layout
 * and read vertices, texture coordinates and materials back. Sizes are given in points, but the
 * mesh is in pixels around the centre. Vertices run column by column, each column from bottom to
 * top, and the index numbers in the tests rest on that order.
 */
#include "common/interface/display/CroppedSprite.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/test/SpriteFixture.h"
#include "engine/assets/Assets.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::Texture;
using Engine::Vector3;

const Engine::Mesh& MeshOf(const SpriteBase& sprite) {
    return sprite.Object().Get<Engine::MeshRenderer>()->GetMesh();
}

// The places of a grid's lines: x of each column, y of each row.
std::vector<float> Columns(const SpriteBase& sprite, std::size_t rows) {
    // A column takes as many vertices as there are rows, so a step of that size leads to the next
    // column. With rows at 0 the loop would never end.
    std::vector<float> result;
    const auto& positions = MeshOf(sprite).Positions();
    for (std::size_t i = 0; i < positions.size(); i += rows) result.push_back(positions[i].x);
    return result;
}
std::vector<float> Rows(const SpriteBase& sprite, std::size_t rows) {
    std::vector<float> result;
    // The first column alone gives the height of each row.
    for (std::size_t i = 0; i < rows; ++i) result.push_back(MeshOf(sprite).Positions()[i].y);
    return result;
}

using SpriteTest = SpriteFixture;

TEST_F(SpriteTest, TakesTheVariantForTheScale) {
    Ship("one@1", 2, 2);
    Ship("two@1", 2, 2);
    Ship("two@2", 4, 4);
    Ship("large@2", 4, 4);
    Ship("large@3", 6, 6);
    Ship("odd@1.5", 3, 3);
    Ship("odd@2.625", 5, 5);
    struct Case {
        const char* name;
        float scale;
        const char* expected;
    };
    // The smallest variant that is not below the scale wins: @2 for 1.6, although there is @3. If
    // all are below it, the largest has to do, as two@2 at 3. At 0.5 and 0.75 nothing is found,
    // even though larger variants exist.
    const Case cases[] = {
        {"two", 2, "two@2"},          {"two", 3, "two@2"},   {"two", 1.5f, "two@2"},
        {"two", 1, "two@1"},          {"one", 4, "one@1"},   {"one", 0.5f, ""},
        {"odd", 2.625f, "odd@2.625"}, {"odd", 1, "odd@1.5"}, {"large", 1.6f, "large@2"},
        {"odd", 0.75f, ""},           {"none", 2, ""},
    };
    for (const Case& c : cases) {
        const auto found = AppropriateTexture(c.name, kInterfaceTextures, c.scale);
        EXPECT_EQ(found ? found->Name() : "", c.expected) << c.name << " at " << c.scale;
    }
}

TEST_F(SpriteTest, ShowsTheSamePartOfEveryVariant) {
    Ship("atlas@1", 64, 32);
    Ship("atlas@2", 128, 64);
    const auto make = [&](float scale) -> Sprite& {
        auto& sprite = Make<Sprite>(*root, "sprite", {16, 8});
        sprite.forcedScale = scale;
        sprite.textureName = "atlas";
        sprite.uv_left = 16;
        sprite.uv_width = 32;
        sprite.uv_height = 8;
        return sprite;
    };
    Sprite& small = make(1);
    Sprite& large = make(3);
    Frame();
    EXPECT_EQ(small.RealTex()->Name(), "atlas@1");
    EXPECT_EQ(large.RealTex()->Name(), "atlas@2");
    // The window is in texels of the @1 picture: 16 to 48 of 64 is 0.25 to 0.75, and the top 8 of
    // 32 rows are 0.75 to 1. In the @2 picture the same numbers have to cover the same fractions,
    // not the same texels.
    const std::vector<Vector2> expected{{0.25f, 0.75f}, {0.25f, 1}, {0.75f, 0.75f}, {0.75f, 1}};
    EXPECT_EQ(MeshOf(small).Uv(), expected);
    EXPECT_EQ(MeshOf(large).Uv(), expected);
    // At scale 3, 16 x 8 points are 48 x 24 pixels, half of them on each side of the centre.
    EXPECT_EQ(MeshOf(large).Positions().back(), Vector3(24, 12, 0));

    large.forcedScale = 1;
    Frame();
    EXPECT_EQ(large.ActualMaterial()->MainTexture()->Name(), "atlas@1");

    auto& copy = Make<Sprite>(*root, "copy", {16, 8});
    copy.CopyUV(small);
    Frame();
    EXPECT_EQ(MeshOf(copy).Uv(), expected);
}

TEST_F(SpriteTest, ColoursChangeWithoutANewMesh) {
    Ship("dot@1", 2, 2);
    auto& sprite = Make<Sprite>(*root, "sprite", {10, 10});
    sprite.textureName = "dot";
    Frame();
    Engine::Mesh& mesh = sprite.Object().Get<Engine::MeshRenderer>()->GetMesh();
    const std::vector<Vector3> mark(4, Vector3{7, 7, 7});
    // No layout would give these positions, so they tell whether the mesh was built anew.
    mesh.SetPositions(mark);
    sprite.color = {1, 0, 0, 0.8f};
    root->alpha = 0.5f;
    Frame();
    EXPECT_EQ(mesh.Positions(), mark);
    // The parent's alpha multiplies the sprite's own: 0.5 times 0.8 is 0.4.
    EXPECT_EQ(mesh.Colors(), std::vector(4, Engine::Color32(Engine::Color{1, 0, 0, 0.4f})));
    sprite.designSize = {20, 10};
    Frame();
    EXPECT_EQ(mesh.Positions().back(), Vector3(10, 5, 0));
}

TEST_F(SpriteTest, ATextureStaysWithItsSprite) {
    Ship("dot@1", 2, 2);
    const auto shared = std::make_shared<Engine::Material>("Sprite");
    auto& plain = Make<Sprite>(*root, "plain", {10, 10});
    auto& textured = Make<Sprite>(*root, "textured", {10, 10});
    plain.SetMaterial(shared);
    textured.SetMaterial(shared);
    EXPECT_FALSE(textured.SetTexture(kInterfaceTextures, "dot"));  // shows with the next layout
    Frame();
    EXPECT_EQ(plain.ActualMaterial(), shared);
    // The textured sprite has to draw with a material of its own, for a texture set on the shared
    // one would show on the plain sprite too.
    EXPECT_EQ(shared->MainTexture(), nullptr);
    EXPECT_EQ(textured.ActualMaterial()->MainTexture()->Name(), "dot@1");

    // Another material at once keeps the picture.
    EXPECT_TRUE(textured.SetMaterial(std::make_shared<Engine::Material>("Tint"), true));
    EXPECT_EQ(textured.ActualMaterial()->MainTexture()->Name(), "dot@1");
    // False stands for a missing picture as well as for one that shows later, so the result alone
    // does not tell them apart.
    EXPECT_FALSE(textured.SetTexture(kInterfaceTextures, "missing"));
}

TEST_F(SpriteTest, NineSlicesKeepTheirBorders) {
    Ship("box@2", 36, 36);
    auto& box = Make<Sprite9>(*root, "box", {50, 20});
    box.forcedScale = 2;
    box.textureName = "box";
    box.SetBorders(8);
    // SetBorders sets all four sides, so the two that differ have to come after it.
    box.borderRight = 6;
    box.borderTop = 4;
    Frame();
    // Borders grow with the scale. On 100 x 40 pixels, 8 points at the left put a line at -50 + 16
    // = -34, and 6 at the right put one at 50 - 12 = 38.
    EXPECT_EQ(Columns(box, 4), (std::vector<float>{-50, -34, 38, 50}));
    EXPECT_EQ(Rows(box, 4), (std::vector<float>{-20, -4, 12, 20}));
    EXPECT_EQ(MeshOf(box).Triangles().size(), 54u);
    // Index 5 is column 1, row 1 and index 10 is column 2, row 2: two opposite corners of the
    // middle field.
    EXPECT_FLOAT_EQ(MeshOf(box).Uv()[5].x, 16 / 36.0f);
    EXPECT_FLOAT_EQ(MeshOf(box).Uv()[5].y, 16 / 36.0f);
    EXPECT_FLOAT_EQ(MeshOf(box).Uv()[10].x, 24 / 36.0f);
    EXPECT_FLOAT_EQ(MeshOf(box).Uv()[10].y, 28 / 36.0f);

    box.designSize = {50, 10};  // lower than both borders: the lines cross
    Frame();
    // The box is now 20 pixels high, so the lower line is at -10 + 16 = 6 and the upper one at 10
    // - 8 = 2.
    EXPECT_EQ(Rows(box, 4), (std::vector<float>{-10, 6, 2, 10}));
}

TEST_F(SpriteTest, MasksKeepTheirOwnBorders) {
    Ship("picture@1", 20, 20);
    Ship("mask@1", 40, 40);
    auto& masked = Make<MaskedSprite>(*root, "masked", {100, 100});
    masked.textureName = "picture";
    masked.material = std::make_shared<Engine::Material>("MaskedSprite");
    masked.material->SetTexture("_MaskTex", Global<Engine::Assets>().FindTexture("Textures/Interface/mask@1"));
    masked.SetBorders(5);
    masked.SetMaskBorders(10);
    Frame();
    // Both pairs of borders cut the grid, the picture's 5 points from the edge and the mask's 10,
    // which makes six lines each way.
    EXPECT_EQ(Columns(masked, 6), (std::vector<float>{-50, -45, -40, 40, 45, 50}));
    // The picture's middle stretches 10 texels over 90 points, so the mask's border falls 5/9 texel behind its own.
    const auto& mesh = MeshOf(masked);
    EXPECT_FLOAT_EQ(mesh.Uv()[12].x, (5 + 5 / 9.0f) / 20);
    EXPECT_FLOAT_EQ(mesh.Uv()[18].x, 1 - (5 + 5 / 9.0f) / 20);
    EXPECT_FLOAT_EQ(mesh.Uv()[2].y, (5 + 5 / 9.0f) / 20);
    // Inside its own border the mask is not stretched.
    EXPECT_FLOAT_EQ(mesh.Uv2()[6].x, 5 / 40.0f);
    EXPECT_FLOAT_EQ(mesh.Uv2()[12].x, 10 / 40.0f);
    EXPECT_FLOAT_EQ(mesh.Uv2()[35].y, 1);

    masked.SetMaterial(std::make_shared<Engine::Material>("Sprite"));
    Frame();
    // Without the mask the grid falls back to the picture's own four lines each way, 4 x 4
    // vertices.
    EXPECT_EQ(mesh.VertexCount(), 16);
}

TEST_F(SpriteTest, PicturesAreCropped) {
    struct Case {
        CropMode mode;
        Vector2 texture;
        Vector2 control;
        Vector2 size;
        Engine::Rect part;  // in texels
        float aspect = 1;
    };
    // At scale 2 the control has 200 x 200 pixels, and CropAll takes as many texels from the
    // middle of the first picture, leaving 100 on each side. The second is just 100 wide, so a
    // square of its full width is enlarged instead.
    const Case cases[] = {
        {CropMode::CropAll, {400, 400}, {100, 100}, {100, 100}, {100, 100, 200, 200}},
        {CropMode::CropAll, {100, 300}, {100, 100}, {100, 100}, {0, 100, 100, 100}},
        {CropMode::HorizontalBanner, {200, 100}, {100, 100}, {100, 100}, {50, 0, 100, 100}},
        {CropMode::CropX, {100, 100}, {300, 100}, {100, 100}, {0, 0, 100, 100}},
        {CropMode::CropX, {200, 100}, {300, 100}, {100, 100}, {0, 0, 200, 100}, 2},  // stored twice as wide
        {CropMode::CropY, {100, 200}, {100, 100}, {100, 100}, {0, 50, 100, 100}},
        {CropMode::StoreBanner, {100, 100}, {100, 100}, {0, 0}, {50, 50, 0, 0}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(static_cast<int>(c.mode));
        CroppedSprite* cropped = nullptr;
        Sprite* child = nullptr;
        root->Object().Instantiate(
            [&](Engine::SceneObject& object) {
                cropped = &object.Add<CroppedSprite>();
                cropped->designSize = c.control;
                cropped->cropMode = c.mode;
                child = &object.AddChild("Sprite").Add<Sprite>();
                cropped->forcedScale = child->forcedScale = 2;
            },
            "cropped");
        Frame();
        EXPECT_EQ(cropped->ImageSize(), Vector2(0, 0)) << "waits for its picture";
        cropped->SetTextureAspect(c.aspect);
        cropped->SetTexture(std::make_shared<Texture>(static_cast<int>(c.texture.x), static_cast<int>(c.texture.y)));
        Frame();
        EXPECT_EQ(cropped->ImageSize(), c.size);
        // Here the child's window holds fractions of the texture, not texels as in the other
        // tests.
        EXPECT_FLOAT_EQ(child->uv_left * c.texture.x, c.part.x);
        EXPECT_FLOAT_EQ(child->uv_top * c.texture.y, c.part.y);
        EXPECT_FLOAT_EQ(child->uv_width * c.texture.x, c.part.width);
        EXPECT_FLOAT_EQ(child->uv_height * c.texture.y, c.part.height);
        cropped->cropMode = CropMode::StoreBanner;
        Frame();
        EXPECT_EQ(cropped->ImageSize(), Vector2(0, 0));
    }
}

}  // namespace
}  // namespace Tovu::Interface
