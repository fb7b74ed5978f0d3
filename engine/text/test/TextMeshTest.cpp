/*
 * Renders the word "Moon" at 20 pixels and compares the bytes of the picture, or the bounds and
 * vertex colors of the text, after a change. Every test starts from the scene object and text that
 * the fixture sets up anew, and a picture taken at the start of a test serves as its measure, so
 * no image files are needed.
 */
#include "engine/text/TextMesh.h"

#include <gtest/gtest.h>

#include "engine/render/test/RenderFixture.h"
#include "engine/text/TextLayout.h"

namespace Engine {
namespace {

class TextMeshTest : public RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        object = &Global<Scene>().Add("text");
        text = &object->Add<TextMesh>();
        text->SetStyle({.font = &Global<Fonts>().Default(), .pixelSize = 20});
        text->SetText("Moon");
    }
    std::vector<std::uint8_t> Pixels() { return Draw().pixels; }

    SceneObject* object = nullptr;
    TextMesh* text = nullptr;
};

TEST_F(TextMeshTest, DrawsOnWholePixels) {
    const std::vector<std::uint8_t> picture = Pixels();
    // The comma runs SetText first, so this compares with a drawing of no text. Without it, the
    // equal pictures below could all be blank.
    EXPECT_NE(picture, (text->SetText(""), Pixels()));
    text->SetText("Moon");
    for (const Vector3 place : {Vector3{0.3f, -0.4f}, Vector3{-0.2f, 0.4f}, Vector3{}}) {
        object->SetLocalPosition(place);
        EXPECT_EQ(Pixels(), picture) << place.x;
    }
    // 0.3 and -0.4 round to 0, but 0.7 rounds to 1, a whole pixel to the right.
    object->SetLocalPosition({0.7f, 0});
    EXPECT_NE(Pixels(), picture);
}

TEST_F(TextMeshTest, StandsAtItsAnchor) {
    const float width = TextLayout("Moon", text->Style()).Size().x;
    object->SetLocalPosition({1000, 500});
    const struct {
        TextAlignment anchor;
        // Where the middle of the text lies, seen from its object: a left anchor puts it half a
        // width to the right.
        float center;
    } cases[] = {{TextAlignment::Left, width / 2}, {TextAlignment::Center, 0}, {TextAlignment::Right, -width / 2}};
    for (const auto& c : cases) {
        text->SetAnchor(c.anchor);
        const Bounds bounds = text->WorldBounds();
        EXPECT_NEAR(bounds.center.x, 1000 + c.center, 2);
        EXPECT_NEAR(bounds.center.y, 500, 2);
        EXPECT_NEAR(bounds.extents.x, width / 2, 2);
    }
    text->SetCharacterSize(1);
    // The half width falls from width / 2 to width / 20, a tenth.
    EXPECT_NEAR(text->WorldBounds().extents.x, width / 20, 0.2);
}

TEST_F(TextMeshTest, FadesPartsWithTheirOwnColor) {
    TextStyle style = text->Style();
    style.hasTags = true;
    text->SetStyle(style);
    text->SetText("a<color=#ff0000>b</color>");
    text->WorldBounds();
    text->SetColor({0, 1, 0, 0.2f});
    const std::vector<Color32>& colors = text->Renderer().GetMesh().Colors();
    // Two letters with four vertices each, so index 4 is the first vertex of "b". The tag replaces
    // red, green and blue, but the alpha of the whole text still counts: 0.2 * 255 = 51.
    ASSERT_EQ(colors.size(), 8u);
    EXPECT_EQ(colors[0], Color32(0, 255, 0, 51));
    EXPECT_EQ(colors[4], Color32(255, 0, 0, 51));
}

TEST_F(TextMeshTest, GivesItsGlyphsToAnyMaterial) {
    const std::vector<std::uint8_t> picture = Pixels();
    text->Renderer().SetMaterial(std::make_shared<Material>("Text"));
    EXPECT_EQ(Pixels(), picture);

    const auto shared = std::make_shared<Material>("Text");
    const auto other = std::make_shared<Texture>(1, 1);
    shared->SetMainTexture(other);
    text->Renderer().SetMaterial(shared);
    EXPECT_EQ(Pixels(), picture);
    EXPECT_EQ(shared->MainTexture(), other) << "others may use it";
}

TEST_F(TextMeshTest, IsReadyBeforeItsObjectWasEverActive) {
    SceneObject& hidden = Global<Scene>().Add("hidden");
    hidden.SetActive(false);
    auto& late = hidden.AddChild("text").Add<TextMesh>();
    late.SetText("Moon");
    EXPECT_EQ(late.WorldBounds().extents, Vector3{}) << "it has no font yet";
    late.SetStyle(text->Style());
    EXPECT_GT(late.WorldBounds().extents.x, 10);
    // With the fixture's text gone, only the late text can make the last picture differ.
    object->SetActive(false);
    const std::vector<std::uint8_t> nothing = Pixels();
    hidden.SetActive(true);
    EXPECT_NE(Pixels(), nothing);
}

}  // namespace
}  // namespace Engine
