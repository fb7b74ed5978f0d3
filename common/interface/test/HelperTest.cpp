/*
 * Checks helpers for materials, subtrees, colors, shearing matrices, the geometry of an atmosphere
 * and temporary resources. The tests that need a scene use the services fixture, the others call
 * the static functions directly with numbers that can be worked out by hand. Functions on a
 * subtree take its top object and must reach inactive objects below it as well.
 */
#include "common/interface/meshes/Helper.h"

#include "common/foundation/test/Fixture.h"
#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"

namespace Tovu {
namespace {

using Engine::Global;
using Engine::Material;

TEST_F(ServicesTest, MaterialsComeOnceAndGoWithEmptyPlaces) {
    auto& renderer = Global<Engine::Scene>().Add("object").Add<Engine::MeshRenderer>();
    const auto sprite = std::make_shared<Material>("Sprite");
    const auto other = std::make_shared<Material>("Sprite");
    const auto copy = std::make_shared<Material>("Copy");
    // The second sprite is the same pointer and isn't added again.
    for (const auto& material : {sprite, copy, sprite}) Helper::AddMaterial(&renderer, material);
    EXPECT_EQ(renderer.SharedMaterials(), (Helper::Materials{sprite, copy}));
    // other has the same name as sprite but is another object. The old one goes, and the new one
    // is put at the end, behind copy.
    Helper::ReplaceMaterial(&renderer, other);
    EXPECT_EQ(renderer.SharedMaterials(), (Helper::Materials{copy, other}));
    Helper::RemoveMaterial(&renderer, copy);
    EXPECT_EQ(renderer.SharedMaterials(), Helper::Materials{other});
    // The empty entry is skipped, and the material behind it is still written.
    Helper::WriteMie(0, 2, {nullptr, other});
    EXPECT_EQ(other->GetVector("_Mie"), (Engine::Vector4{0, 1, 1, 1.5f}));
}

TEST_F(ServicesTest, ASubtreeChangesAsAWhole) {
    auto& top = Global<Engine::Scene>().Add("top");
    auto& below = top.AddChild("a").AddChild("below");
    top.AddChild("below");
    below.SetActive(false);
    // Two objects have this name. The search goes down through a before it looks at top's second
    // child, so it finds the deeper one, inactive as it is.
    EXPECT_EQ(Helper::FindChildRecursively(top, "below"), &below) << "depth first";
    // The search starts with the children, so the top object doesn't find itself.
    EXPECT_EQ(Helper::FindChildRecursively(top, "top"), nullptr);
    EXPECT_TRUE(Helper::GetSceneObjectPath(below).ends_with("/top/a/below"));
    Helper::SetLayerRecursively(&top, 7);
    EXPECT_EQ(below.Layer(), 7);
    // A null object is accepted and nothing happens.
    Helper::SetLayerRecursively(nullptr, 7);

    const auto shared = std::make_shared<Material>("Sprite");
    auto& renderer = below.Add<Engine::MeshRenderer>();
    renderer.SetMaterial(shared);
    const auto write = [](float value) {
        return [value](Material& material) { material.SetFloat("_Rayleigh", value); };
    };
    Helper::UpdateSharedMaterialRecursively(top, write(1));
    // This gives the renderer a material of its own before writing, so the shared one keeps its 1
    // and the renderer now holds a copy with 2.
    Helper::UpdateMaterialRecursively(top, write(2));
    EXPECT_EQ(shared->GetFloat("_Rayleigh"), 1) << "others may draw with it";
    EXPECT_EQ(renderer.SharedMaterial()->GetFloat("_Rayleigh"), 2);
}

TEST(Helper, CalculatesWithColorsAndMatrices) {
    EXPECT_EQ(Helper::Premultiply({0.5f, 1, 0, 0.5f}), (Engine::Color{0.25f, 0.5f, 0, 0.5f}));
    const Engine::Vector3 v{1, 2, 3};
    // The two factors belong to the other two axes in their order: x becomes 1 + 10 * 2 + 100 * 3
    // = 321. For y it is 2 + 10 * 1 + 100 * 3 = 312.
    EXPECT_EQ(Helper::ShearingX({10, 100}).Point(v), (Engine::Vector3{321, 2, 3}));
    EXPECT_EQ(Helper::ShearingY({10, 100}).Point(v), (Engine::Vector3{1, 312, 3}));
    EXPECT_EQ(Helper::ShearingZ({10, 100}).Point(v), (Engine::Vector3{1, 2, 213}));
    EXPECT_EQ(Helper::Reciprocal(-4), -0.25f);
    // Zero gives 0 instead of infinity.
    EXPECT_EQ(Helper::Reciprocal(0), 0);
}

TEST(Helper, TheHorizonIsWhereTheAirIsThickest) {
    // The line of sight touches the sphere at a right angle: sqrt(5 * 5 - 3 * 3) = 4. On the
    // surface itself the distance is 0.
    EXPECT_EQ(Helper::DistanceToHorizon(3, 5), 4);
    EXPECT_EQ(Helper::DistanceToHorizon(3, 3), 0);
    const auto onGround = Helper::CalculateAtmosphereThicknessAtHorizon(3, 5, 3);
    EXPECT_FLOAT_EQ(onGround.ground, 2);
    // From the ground the view crosses half of the chord through the air, 4 long. From outside,
    // below, it crosses the whole chord of 8.
    EXPECT_FLOAT_EQ(onGround.sky, 4);
    const auto above = Helper::CalculateAtmosphereThicknessAtHorizon(3, 5, 50);
    EXPECT_FLOAT_EQ(above.ground, 4);
    EXPECT_FLOAT_EQ(above.sky, 8);
    // The length of 2 doesn't matter; the direction along z falls on the middle of the map.
    const Engine::Vector2 uv = Helper::CartesianToPolarUV({0, 0, 2});
    EXPECT_EQ(uv, (Engine::Vector2{0.5f, 0.5f}));
}

TEST(Helper, MakesWhatTheSkyDrawsWith) {
    LogCapture log;
    EXPECT_TRUE(Helper::CreateTempMaterial("Sprite"));
    EXPECT_EQ(Helper::CreateTempMaterial("Nobody"), nullptr);
    EXPECT_EQ(log.Errors(), std::vector<std::string>{"Failed to find shader: Nobody"});
    const auto texture = Helper::CreateTempTexture2D(8, 4, Engine::PixelFormat::R8, true);
    // 8 x 4, 4 x 2, 2 x 1 and 1 x 1 are four levels.
    EXPECT_EQ(texture->MipLevels(), 4);
    // The result holds two corners, not a size: 2 / 8 and 1 / 4, then (2 + 4) / 8 and (1 + 2) / 4.
    EXPECT_EQ(Helper::CalculateSpriteUV(texture.get(), {2, 1, 4, 2}), (Engine::Vector4{0.25f, 0.25f, 0.75f, 0.75f}));
    EXPECT_EQ(Helper::CalculateSpriteUV(nullptr, {2, 1, 4, 2}), (Engine::Vector4{0, 0, 0, 0}));

    int numbers[2] = {};
    for (int& number : numbers) {
        // The same seed must start the same sequence again, whatever was drawn in between.
        Helper::ExecuteInRandomSeed(7, [&](Engine::Random& random) { number = random.Next(1000000); });
    }
    EXPECT_EQ(numbers[0], numbers[1]);
}

}  // namespace
}  // namespace Tovu
