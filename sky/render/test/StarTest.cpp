/*
 * Checks the pure calculations behind a star's surface, corona, prominences, glow, glare and
 * flares, by calling their static functions with worked values. Only the glow needs a scene
 * object, and its test resets the globals before and after so that the scene does not reach other
 * tests.
 */
#include <gtest/gtest.h>

#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "sky/render/suns/CoronaSurface.h"
#include "sky/render/suns/EffectSun.h"
#include "sky/render/suns/Flares.h"
#include "sky/render/suns/NewStarSurface.h"
#include "sky/render/suns/ProminencesSurface.h"
#include "sky/render/suns/SunSurface.h"

namespace Tovu::Sky {
namespace {

TEST(Star, ShowsMoreOfWhatSurroundsItTheLargerItIs) {
    EXPECT_EQ(StarLayer::FakeDistance(0.015f), 1);
    EXPECT_FLOAT_EQ(StarLayer::FakeDistance(0.0075f), 2);
    EXPECT_EQ(ProminencesSurface::Visibility(0.1f), 0);
    // Half visibility lies at 0.275, not at 0.3 in the middle between 0.1 and 0.5, so the rise is
    // not one straight line between the outer two values.
    EXPECT_FLOAT_EQ(ProminencesSurface::Visibility(0.275f), 0.5f);
    EXPECT_EQ(ProminencesSurface::Visibility(0.5f), 1);
    EXPECT_EQ(CoronaSurface::StarCoronaResolution(8), 256);
    EXPECT_EQ(CoronaSurface::StarCoronaResolution(9), 1024);
}

TEST(Star, MovesItsSurfaceWithoutAJump) {
    // Two phases, x and y, are blended by the weight z. A phase that starts over may do so only
    // while its weight is 0, or the surface would jump.
    const auto shown = [](double turns) {
        const Engine::Vector4 phase = NewStarSurface::AnimationPhase(turns);
        return phase.x * (1 - phase.z) + phase.y * phase.z;
    };
    for (const double change : {0.5, 1.0, 7.5}) EXPECT_NEAR(shown(change - 1e-6), shown(change), 1e-5);
    // 3.75 lies halfway between two changes, at 3.5 and 4, where both phases count the same.
    EXPECT_NEAR(NewStarSurface::AnimationPhase(3.75).z, 0.5, 1e-6);
}

TEST(Star, HasTheSameCoronaForTheSameSeed) {
    const auto planes = CoronaSurface::MakePlanes(3, 8, 4);
    const auto& places = planes->Positions();
    // Eight planes of four corners, with two triangles each. Corners 0 and 3 are opposite, so
    // their sum is zero when the plane's middle is the origin.
    ASSERT_EQ(places.size(), 32u);
    EXPECT_EQ(planes->TriangleCount(), 16);
    for (std::size_t i = 0; i < places.size(); i += 4) {
        EXPECT_NEAR(Length(places[i] + places[i + 3]), 0, 1e-5) << "its middle is the star's";
        EXPECT_NEAR(Length(places[i] - places[i + 1]), 8, 1e-5);
        EXPECT_NEAR(Dot(places[i], planes->Normals()[i]), 0, 1e-5);
    }
    EXPECT_EQ(places, CoronaSurface::MakePlanes(3, 8, 4)->Positions());
    EXPECT_NE(places, CoronaSurface::MakePlanes(4, 8, 4)->Positions());
}

TEST(Star, CoversItsEdgeWithItsGlow) {
    Engine::ResetGlobals();
    Engine::SceneObject& glow = Engine::Global<Engine::Scene>().Add("glow");
    const Engine::Vector3 center{10, 0, 0};
    SunSurface::PlaceObjectBeforeCamera(glow, 1, 0.4f, {10, 0, -4}, center);
    // From a distance of 4 the visible edge of a sphere of radius 1 is a circle 1 / 4 in front of
    // its middle; the offset of 0.4 makes that 0.65.
    EXPECT_NEAR(glow.Position().z, -0.65, 1e-5) << "nearer than the circle that the camera sees";
    // The tangent of the star's apparent radius is 1 / sqrt(4 * 4 - 1), whatever the distance at
    // which the glow stands.
    EXPECT_NEAR(glow.LocalScale().x / (4 - 0.65), 1 / std::sqrt(15), 1e-5) << "as wide as that";
    EXPECT_NEAR(std::abs((glow.Rotation() * Engine::Vector3{0, 1, 0}).z), 1, 1e-5) << "it lies flat before the eye";
    SunSurface::PlaceObjectBeforeCamera(glow, 1, 0.4f, {10, 0, 0.9f}, center);
    EXPECT_NEAR(glow.Position().z, -0.65, 1e-5) << "a camera inside changes nothing";
    Engine::ResetGlobals();
}

TEST(Star, HasAGlareOfHalfThePixels) {
    using Size = EffectSun::Size;
    // 300 and 260 are width and height, not the far corner, which would give 145 and 125.
    EXPECT_EQ(EffectSun::MaskSize({10, 10, 300, 260}, 2), (Size{150, 130}));
    // Halved, this would be 100 by 50. Since 50 is below 64, both sides become 64.
    EXPECT_EQ(EffectSun::MaskSize({0, 0, 200, 100}, 2), (Size{64, 64})) << "when one side is too small";
}

TEST(Star, FlaresMostWhereTheEarthIs) {
    struct Table : Flares {
        using Flares::VisibilityInfoArray;
    };
    const Table flares;
    const struct {
        float distance, opacity, size;
    } cases[] = {
        {4000, 0, 0.3f}, {7500, 0.08f, 0.3f}, {15500, 0.19f, 0.225f}, {23500, 0.3f, 0.15f}, {2e7f, 0.15f, 0.1f}};
    // Values between two entries are interpolated: 15500 is midway between 7500 and 23500, so
    // opacity is (0.08 + 0.3) / 2 = 0.19 and size (0.3 + 0.15) / 2 = 0.225.
    for (const auto& c : cases) {
        const auto shown = Flares::GetOpacityAndSizeByParam(flares.VisibilityInfoArray(), c.distance);
        EXPECT_NEAR(shown.opacity, c.opacity, 1e-6) << c.distance;
        EXPECT_NEAR(shown.size, c.size, 1e-6) << c.distance;
    }
}

}  // namespace
}  // namespace Tovu::Sky
