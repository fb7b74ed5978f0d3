/*
 * Draws with the engine's shaders and compares single pixels with places worked out by hand. One
 * test goes through the whole shader folder and expects an empty log, another asks materials for
 * properties without drawing at all. The others put one sprite or mesh before the fixture's
 * camera, set properties on its material and draw again after each change. Pixels are read from
 * the last drawn picture, so each change needs a new Draw before it can be seen.
 */
#include "engine/render/Shader.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

using ShaderTest = RenderTest;

TEST_F(ShaderTest, AllThatShipCompileInEachPass) {
    // The listener captures nothing, so the text it adds to must be static. It outlives the test
    // and is therefore emptied first.
    static std::string errors;
    errors.clear();
    const int listener = Log::AddListener([](const Log::Line& line) { errors += line.message; });
    const std::string folder = Files::Join(Global<Folders>().BuiltInResources(), "shaders/");
    int count = 0;
    for (const std::string& file : Files::List(folder, "*.glsl", Files::Depth::AllFolders)) {
        // Cuts off the folder and the five characters of ".glsl"; a subfolder stays part of the
        // name.
        const std::string name = file.substr(folder.size(), file.size() - folder.size() - 5);
        const Material material(name);
        if (material.GetShader()->Source().find("Result = ") == std::string::npos) continue;  // a part of others
        // Mistakes in a shader show in the log once it is drawn with, so each of Blur's six passes
        // gets a quad of its own.
        for (int pass = 0; pass < (name == "Blur" ? 6 : 1); ++pass) Global<Graphics>().DrawQuad({}, material, pass);
        ++count;
    }
    Log::RemoveListener(listener);
    EXPECT_EQ(errors, "");
    // Guards against a wrong or empty folder, with which the loop would find no errors because it
    // looked at nothing.
    EXPECT_GE(count, 14);
}

TEST_F(ShaderTest, KnowsItsPropertiesWithoutDrawing) {
    const Material text("TextAlpha");
    EXPECT_TRUE(text.HasProperty("_Alpha"));
    EXPECT_TRUE(text.HasProperty("_MainTex"));
    EXPECT_EQ(text.GetFloat("_Alpha"), 1);
    EXPECT_FALSE(Material("Text").HasProperty("_Alpha"));
    EXPECT_FALSE(Material("Sprite").HasProperty("_MaskTex"));
    Material set("Sprite");
    // A property the shader does not know exists once it is set, and an integer can be read back
    // as a float.
    set.SetInt("_MaskTex", 3);
    EXPECT_TRUE(set.HasProperty("_MaskTex"));
    EXPECT_EQ(set.GetFloat("_MaskTex"), 3);
}

TEST_F(ShaderTest, TheMoonIsLitFromWhereTheLightComes) {
    const auto moon = std::make_shared<Material>("MoonDisc");
    AddSprite(Root(), {0, 0}, {60, 60}, kWhite, moon);
    const auto brightness = [&](int x) { return picture.At(50 + x, 40)[0]; };
    struct Case {
        float phase;  // degrees
        bool left;
        bool middle;
        bool right;
    };
    for (const Case& c : {Case{0, true, true, true},
                          {45, false, true, true},
                          {135, false, false, true},
                          {180, false, false, false},
                          {-90, true, true, false}}) {
        const float angle = c.phase * 3.14159265f / 180;
        // At 0 degrees the light comes from the viewer's side, at 90 from the right, at 180 from
        // behind. At 45 the left rim is already turned away: with x at -0.9 and z at 0.44 the sum
        // of products is below zero.
        moon->SetVector("_Light", {std::sin(angle), 0, std::cos(angle), 0});
        Draw();
        EXPECT_EQ(brightness(-27) > 128, c.left) << c.phase;
        // At -90 the border of the shadow runs through the middle itself, so a point a little to
        // its left is read instead.
        EXPECT_EQ(brightness(c.phase == -90 ? -8 : 0) > 128, c.middle) << c.phase;
        EXPECT_EQ(brightness(27) > 128, c.right) << c.phase;
    }
    // Inside the square of 60, but about 40 from the middle, while the disc has a radius of 30.
    EXPECT_EQ(At(28, 28), "000000");  // outside the disc
}

TEST_F(ShaderTest, ScrollingTextMovesAndFadesAtItsBorders) {
    const auto material = std::make_shared<Material>("ScrollingText");
    MeshRenderer& text = AddSprite(Root(), {-40, 0}, {60, 10}, kWhite, material);
    // Starts the quad at the object's place instead of centring it there, so it spans -40 to 20.
    text.GetMesh().SetPositions(std::array<Vector3, 4>{{{0, -5}, {0, 5}, {60, -5}, {60, 5}}});
    Draw();
    EXPECT_EQ(At(-40, 0) + At(19, 0) + At(20, 0), "ffffffffffff000000");
    material->SetFloat("_NeedFade", 1);
    material->SetFloat("_LeftFadeBorder", 10);
    material->SetFloat("_RightFadeBorder", 10);
    material->SetFloat("_Width", 20);
    Draw();  // behind the left border, cut at 40 pixels
    EXPECT_EQ(At(-32, 0) + At(-30, 0) + At(-11, 0) + At(0, 0), "000000ffffffffffff000000");
    // The middle of this pixel is 5.5 before the cut at 0, in a right border of 10.
    EXPECT_NEAR(picture.At(50 - 6, 40)[0], 255 * 5.5 / 10, 3);
    // The text started at -30, after the left border, and now runs from -75 to -15. It therefore
    // ends between the points -16 and -14.
    material->SetFloat("_Shift", 45);
    Draw();
    EXPECT_EQ(At(-30, 0) + At(-16, 0) + At(-14, 0), "ffffffffffff000000");
    // The text now reaches into the left border too, and this pixel's middle is 3.5 from the edge
    // at -40.
    EXPECT_NEAR(picture.At(50 - 37, 40)[0], 255 * 3.5 / 10, 3);
}

TEST_F(ShaderTest, ASoftMaskShowsTheWeighedChannelOfItsPart) {
    const auto material = std::make_shared<Material>("SoftMask");
    AddSprite(Root(), {0, 0}, {80, 80}, kWhite, material);
    const auto mask = std::make_shared<Texture>(Image{2, 1, 4, {255, 0, 0, 255, 0, 255, 0, 255}});
    mask->SetFilter(TextureFilter::Point);
    material->SetTexture("_TovuMask", mask);
    material->SetVector("_TovuMask_Rect", {10, -10, 30, 10});
    material->SetMatrix("_TovuMask_WorldToMask", Matrix4x4::TRS({-20, 0, 0}, {}, {1, 1, 1}));
    Draw();  // alpha counts
    // Both texels have full alpha, so the whole part shows, from 10 to 30 across and up to 10.
    EXPECT_EQ(At(9, 0) + At(10, 0) + At(29, 9) + At(29, 10), "000000ffffffffffff000000");
    material->SetColor("_TovuMask_ChannelWeights", {1, 0, 0, 0});
    Draw();
    // Now red counts. The texels meet at 20, and only the left one has red.
    EXPECT_EQ(At(19, 0) + At(20, 0), "ffffff000000");
}

TEST_F(ShaderTest, LinesKeepTheirWidthAndEndAtThePresentPlace) {
    // Five samples, 10 units apart, the way a curve is told to the shader.
    const auto material = std::make_shared<Material>("Line");
    MeshRenderer& line = AddSprite(Root(), {-20, 0}, {}, kWhite, material);
    std::vector<Vector3> places;
    std::vector<Vector3> before;
    std::vector<Vector4> after;
    std::vector<Vector2> corners;
    std::vector<std::uint32_t> triangles;
    for (int i = 0; i < 5; ++i) {
        const auto x = static_cast<float>(10 * i);
        for (const Vector2 corner : {Vector2{-1, -1}, {-1, 1}, {1, -1}, {1, 1}}) {
            places.emplace_back(x, 0.0f);
            // The four corners of a sample share one place and carry the places before and after
            // it, so the shader can find the line's direction. The end samples get made-up
            // neighbours at -10 and 50.
            before.emplace_back(x - 10, 0.0f);
            // The last component numbers the sample, 100 to 104, and the visible range and the
            // present sample below are given in these numbers.
            after.push_back({x + 10, 0, 0, static_cast<float>(100 + i)});
            corners.push_back(corner);
        }
        for (const std::uint32_t corner : {0u, 1u, 2u, 2u, 1u, 3u}) {
            // Four corners to a sample: the second one uses 4, 5, 6 and 6, 5, 7.
            triangles.push_back(static_cast<std::uint32_t>(4 * i) + corner);
        }
    }
    line.GetMesh().SetPositions(places);
    line.GetMesh().SetNormals(before);
    line.GetMesh().SetTangents(after);
    line.GetMesh().SetUv(corners);
    line.GetMesh().SetTriangles(triangles);
    material->SetFloat("_LineWidth", 6);
    material->SetFloat("_DotWidth", 4);
    material->SetColor("_LineColor", {1, 0, 0, 1});
    material->SetColor("_DotColor", {0, 1, 0, 1});
    material->SetInt("_FirstVisible", 101);
    material->SetInt("_LastVisible", 104);
    material->SetInt("_From", 102);
    // In the mesh's own units: with the object at -20 this is 3 on the screen, between samples 102
    // and 103.
    material->SetVector("_FromPoint", {23, 0, 0, 0});
    Draw();
    EXPECT_EQ(At(-12, 0) + At(-9, 0), "000000ff0000");  // begins with the first visible sample
    EXPECT_EQ(At(2, 0) + At(4, 0), "ff0000000000");     // ends 3 units after the sample at 0
    // A width of 6 is 3 to each side, so rows -3 to 2 are red.
    EXPECT_EQ(At(-5, 2) + At(-5, 3) + At(-5, -3) + At(-5, -4), "ff0000000000ff0000000000");
    // Past the present place only dots remain, 4 wide at the samples at 10 and 20, with nothing
    // between them.
    EXPECT_EQ(At(10, 0) + At(10, 3) + At(15, 0) + At(20, 0), "00ff0000000000000000ff00");
}

}  // namespace
}  // namespace Engine
