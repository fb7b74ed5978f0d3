// A frame in which nothing changed is not drawn.

#include <array>
#include <functional>
#include <tuple>

#include "engine/math/Random.h"
#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

using FrameTest = RenderTest;

// 0, 0.5 or 1.
float Half(Random& random) {
    return static_cast<float>(random.Next(3)) / 2;
}

// Each change runs on what the earlier ones left behind. The one that destroys the object of
// `small` has to come after all that use `small`.
TEST_F(FrameTest, IsDrawnAfterEveryKindOfChange) {
    Graphics& graphics = Global<Graphics>();
    MeshRenderer& small = AddSprite(Root(), {0, 0}, {20, 20}, kRed);
    MeshRenderer& alone = AddSprite(Root(), {30, 0}, {20, 20}, kRed, std::make_shared<Material>("Unlit"));
    // The added places are all zero and belong to no triangle, so the sprite looks the same.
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
             // One pixel of four channels needs exactly four bytes; with another count SetPixels
             // would ignore the call and nothing would have changed.
             picture->SetPixels(1, 1, 1, 1, std::vector<std::uint8_t>{1, 2, 3, 4});
         }},
        {"sampling", [&] { picture->SetFilter(TextureFilter::Point); }},
        {"value for all materials", [&] { Global<GlobalProperties>().SetColor("_Color", kBlue); }},
        {"material", [&] { alone.SharedMaterial()->SetColor("_Color", kRed); }},
        {"keyword", [&] { small.SharedMaterial()->EnableKeyword("OTHER"); }},
        {"background", [&] { camera->SetBackground(kBlue); }},
        {"order",
         [&] {
             // Only z differs from the place set by the first change, so the sprite stays where it
             // is on the screen and the frame must be drawn for its depth alone.
             small.Object().SetLocalPosition({1, 0, 1});
         }},
        {"another texture's camera", [&] { hidden.SetBackground(kBlue); }},
        {"drawing by hand to a texture", [&] { graphics.Blit(picture, drawn); }},
        {"drawing by hand to the screen", [&] { graphics.Clear(kRed); }},
        {"object", [&] { small.Object().Destroy(); }},
        {"exposure", [&] { graphics.ForgetFrame(); }},
    };
    for (const auto& [name, change] : changes) {
        // The first drawing takes up whatever is still pending. Only then does a false from the
        // second one show that the frame had settled, and a true after the change that the change
        // was the cause.
        graphics.DrawFrame();
        EXPECT_FALSE(graphics.DrawFrame()) << "before " << name;
        change();
        // EndFrame completes the destruction before the drawing that has to notice it.
        if (std::string_view(name) == "object") Global<Scene>().EndFrame();
        EXPECT_TRUE(graphics.DrawFrame()) << name;
    }
}

// Neighbours that differ in a few numbers, and a mesh whose lists come and go.
TEST_F(FrameTest, ShowsEachThingAsItIsNow) {
    // Without batches each sprite is drawn by itself, and as both materials share this shader,
    // only their numbers and meshes tell the two apart.
    const auto alone =
        std::make_shared<const Shader>("Alone", "#pragma batches off\n" + Shader::Find("Unlit")->Source());
    MeshRenderer& left = AddSprite(Root(), {-20, 0}, {20, 20}, kRed, std::make_shared<Material>(alone));
    MeshRenderer& right = AddSprite(Root(), {20, 0}, {20, 20}, kWhite, std::make_shared<Material>(alone));
    Mesh& mesh = left.GetMesh();
    // The steps build on each other, and each result is the left colour followed by the right one.
    // With six places but colours for only four, the mesh counts as one without colours and shows
    // white. In the last step red places times a blue material give black.
    const std::tuple<const char*, std::function<void()>, const char*> changes[] = {
        {"at first", [] {}, "ff0000ffffff"},
        {"another number", [&] { right.SharedMaterial()->SetColor("_Color", kBlue); }, "ff00000000ff"},
        {"without colours", [&] { mesh.SetColors({}); }, "ffffff0000ff"},
        {"with them again", [&] { mesh.SetColor(kGreen); }, "00ff000000ff"},
        {"more places",
         [&] {
             std::vector<Vector3> places = mesh.Positions();
             places.resize(6);
             mesh.SetPositions(places);
         },
         "ffffff0000ff"},
        {"a colour for each", [&] { mesh.SetColor(kRed); }, "ff00000000ff"},
        {"the number of the neighbour", [&] { left.SharedMaterial()->SetColor("_Color", kBlue); }, "0000000000ff"},
    };
    for (const auto& [name, change, expected] : changes) {
        change();
        Draw();
        EXPECT_EQ(At(-20, 0) + At(20, 0), expected) << name;
    }
}

TEST_F(FrameTest, HoldsWhatACallbackDrawsByHand) {
    Graphics& graphics = Global<Graphics>();
    Color color = kBlue;
    // Only the callback knows of the new colour, so it has to run for every frame, also for one
    // that is then found to be unchanged.
    camera->AfterRender.Add([&](Camera&) {
        graphics.DrawQuad({.place = {0, 0, 10, 10}, .color = color}, Material("Sprite"));
    });
    graphics.DrawFrame();
    EXPECT_FALSE(graphics.DrawFrame());
    color = kRed;
    EXPECT_TRUE(graphics.DrawFrame());
    picture = graphics.ReadPixels();
    // The quad covers the pixels 0 to 10 from the lower left corner; its middle at 5, 5 is -45,
    // -35 from the middle of the screen.
    EXPECT_EQ(At(-45, -35) + At(0, 0), "ff0000000000");
}

TEST_F(FrameTest, CanBeReadAlsoWhenItWasNotDrawn) {
    AddSprite(Root(), {0, 0}, {20, 20}, kRed);
    Draw();
    // The picture has been handed to the window and the next frame is not drawn, so the reading
    // must find it without a new drawing.
    TestWindow().Present();
    ASSERT_FALSE(Global<Graphics>().DrawFrame());
    picture = Global<Graphics>().ReadPixels();
    EXPECT_EQ(At(0, 0), "ff0000");
}

// What is covered is left out. Random rectangles must look as if each was painted over those before.
TEST_F(FrameTest, LeavesOutNothingThatCanBeSeen) {
    // A fixed seed gives the same scenes in each run, so a failure can be repeated.
    Random random(7);
    for (int scene = 0; scene < 30; ++scene) {
        SceneObject& sheet = Root().AddChild("sheet");
        std::vector<std::array<float, 3>> expected(kWidth * kHeight);
        for (int i = 0; i < 20; ++i) {
            // Starting up to a quarter of the screen outside lets rectangles hang over the edges.
            const int left = random.Next(kWidth) - kWidth / 4;
            const int bottom = random.Next(kHeight) - kHeight / 4;
            const int width = 1 + random.Next(kWidth);
            const int height = 1 + random.Next(kHeight);
            const std::array<float, 3> color{Half(random), Half(random), Half(random)};
            // With 1 a rectangle hides what is below, with 0.5 it must not, and with 0 it leaves
            // no trace.
            const float alpha = Half(random);
            // The edges fall between pixels: left = 10 and width = 5 give a middle of -37.5 and
            // edges at -40 and -35. No pixel is partly covered, and the plain loops below can say
            // what is expected.
            const Vector3 middle{static_cast<float>(left - kWidth / 2) + static_cast<float>(width) / 2,
                                 static_cast<float>(bottom - kHeight / 2) + static_cast<float>(height) / 2};
            AddSprite(sheet, middle, {static_cast<float>(width), static_cast<float>(height)},
                      {color[0], color[1], color[2], alpha});
            for (int y = std::max(bottom, 0); y < std::min(bottom + height, kHeight); ++y) {
                for (int x = std::max(left, 0); x < std::min(left + width, kWidth); ++x) {
                    auto& pixel = expected[static_cast<std::size_t>(y * kWidth + x)];
                    // Each layer moves the colour towards its own by alpha: white at 0.5 over
                    // black gives 0.5, and once more 0.75.
                    for (std::size_t c = 0; c < 3; ++c) pixel[c] += (color[c] - pixel[c]) * alpha;
                }
            }
        }
        Draw();
        for (int i = 0; i < kWidth * kHeight; ++i) {
            const auto& pixel = expected[static_cast<std::size_t>(i)];
            for (int c = 0; c < 3; ++c) {
                // The screen rounds to whole steps after each layer while the expected values do
                // not, hence the tolerance of 3.
                ASSERT_NEAR(picture.At(i % kWidth, i / kWidth)[c], pixel[static_cast<std::size_t>(c)] * 255, 3)
                    << "scene " << scene << " at " << i % kWidth << ", " << i / kWidth;
            }
        }
        // The sheet takes its 20 sprites along, so that the next scene starts on black as its
        // expected values do.
        sheet.Destroy();
        Global<Scene>().EndFrame();
    }
}

TEST_F(FrameTest, SolidsHaveSmoothEdgesOnTheScreen) {
    camera->SetPerspective(90);
    camera->SetRange(0.1f, 10);
    MeshRenderer& solid = AddSprite(Root(), {0, 0, 1}, {1, 1}, kRed, std::make_shared<Material>("Unlit"));
    // The square is 40 pixels wide, and the turn makes its edges cut through pixels. Without
    // smoothing each pixel would be fully red or black, and `between` would stay 0.
    solid.Object().SetLocalRotation(Quaternion::Euler(0, 0, 10));
    Draw();
    int between = 0;
    for (int i = 0; i < kWidth * kHeight; ++i) {
        const int red = picture.At(i % kWidth, i / kWidth)[0];
        between += red > 20 && red < 235;
    }
    EXPECT_GT(between, 50);
    EXPECT_EQ(At(0, 0), "ff0000");
}

}  // namespace
}  // namespace Engine
