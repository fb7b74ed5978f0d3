// How much of a body shows, and what light falls on it.

#include "sky/model/bodies/SolarObjectExtensions.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/render/suns/NewStarSurface.h"
#include "sky/render/surfaces/CloudsSurface.h"
#include "sky/render/test/BodyFixture.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using MathLib::Vector3D;

class BodyLooksTest : public BodyTest {
protected:
    // Stands so many Earth radii away from the body.
    BaseBody& See(const std::shared_ptr<PlanetSolarObject>& object, std::vector<std::string> surfaces,
                  double distance = 10) {
        // Callers may pass a temporary, and AddBody takes a plain reference, so the test keeps the
        // object until its end.
        seen.push_back(object);
        time.SetJdSpeed(0);
        // Set before AddBody, which turns the object's position into a scene position by way of
        // the viewer. The date stands still so that both agree.
        viewer.place = object->GetPosition(time.Jd(), navigator) - Vector3D{0, 0, distance};
        BaseBody& body = AddBody(*object, std::move(surfaces));
        body.SetOpacity(1);
        RunUntil([&] { return body.IsReady(); });
        RunFrames(1);
        return body;
    }

    std::vector<std::shared_ptr<PlanetSolarObject>> seen;
};

TEST_F(BodyLooksTest, BodiesFadeInHalfASecondAndFasterInFlight) {
    BaseBody& body = See(Planet(4, "Mars"), {});
    body.SetOpacity(0);
    // Steps are 0.1 s: after 0.2 s a fade of half a second is partway, and 0.4 s back from there
    // must end at exactly 0.
    body.SetOpacityState(true);
    RunFrames(2);
    EXPECT_GT(body.Opacity(), 0);
    EXPECT_LT(body.Opacity(), 1);
    body.SetOpacityState(false);
    RunFrames(4);
    EXPECT_EQ(body.Opacity(), 0) << "turning back takes no longer than going on";
    RunFrames(1);
    Global<InfoState>().IsAnimating = true;
    body.SetOpacityState(true);
    RunFrames(1);
    EXPECT_EQ(body.Opacity(), 1);
}

TEST_F(BodyLooksTest, ShadowsAreDeeperTheNearerOneIs) {
    const auto mars = Planet(4, "Mars");
    const auto shadow = [&](double distance) {
        BaseBody& body = See(mars, {"Solid"}, distance);
        const Engine::Vector4 strength = MaterialOf(body, "Solid").GetVector("_ShadowIntensity");
        EXPECT_FLOAT_EQ(strength.x + strength.y, 1);
        body.Object().Destroy();
        return strength.x;
    };
    EXPECT_FLOAT_EQ(shadow(100), 0.2f);
    EXPECT_FLOAT_EQ(shadow(0.1), 0.5f);
    // Radius times gap over tan is the framing distance, and a quarter of it makes the globe look
    // four times as large. The 0.35 expected there is the middle of the two limits, (0.2 + 0.5) /
    // 2.
    const float between = shadow(mars->Radius() * InfoState::InfoScreenGap() / viewer.tan / 4);
    EXPECT_NEAR(between, 0.35, 1e-4) << "four times as large as a view that frames it shows it";
}

TEST_F(BodyLooksTest, TheMoonKnowsHowNearOneIsToItsGround) {
    const auto moon = Planet(31, "Moon", 3);
    const BaseBody& body = See(moon, {"Moon"}, 1.5);
    Global<RenderShared>().surfaceFade = 0.25f;
    Draw();
    EXPECT_NEAR(MaterialOf(body, "Moon").GetFloat("_Landing"), 0.5, 1e-4);
    EXPECT_NEAR(MaterialOf(body, "Moon").GetVector("_ShadowIntensity").x, 0.15, 1e-6);
}

TEST_F(BodyLooksTest, ARingThatIsWantedAgainStays) {
    BaseBody& saturn = See(Planet(6, "Saturn"), {"Saturn", "Ring"});
    const Engine::Vector4 light = MaterialOf(saturn, "Ring").GetVector("_LightDir");
    EXPECT_NEAR(light.x, 0, 1e-5) << "its mesh is made for a Sun that stands there";
    EXPECT_LT(light.z, -0.8f);
    saturn.DisableSurface("Ring", true);
    RunFrames(2);
    // Only 0.2 s have passed, so the ring is still fading out when it is wanted again. The 3 s
    // after that give a leftover removal time to strike.
    saturn.EnableSurface("Ring", true);
    RunFrames(30);
    EXPECT_TRUE(saturn.SurfaceEnabled("Ring"));
}

TEST_F(BodyLooksTest, CloudsDriftAroundAndAround) {
    const BaseBody& earth = See(Planet(3, "Earth"), {"BumpCloud"});
    const auto& clouds = dynamic_cast<CloudsSurface&>(*earth.GetSurface("BumpCloud"));
    const auto driftIn = [&](double seconds) {
        const float before = clouds.CloudsOffset().x;
        Global<Engine::Clock>().SetFixedStep(seconds);
        // The engine's own RunFrames, because the fixture's would set the step back to 0.1 s.
        Engine::RunFrames(1);
        EXPECT_LE(std::abs(clouds.CloudsOffset().x), 0.5f);
        // The offset wraps at one half, so the drift is taken to the nearest whole. From 0.1, a
        // drift of 0.7 gives 0.8, kept as -0.2, and the difference of -0.3 is 0.7 - 1.
        return std::remainder(clouds.CloudsOffset().x - before, 1.0f);
    };
    EXPECT_NEAR(driftIn(2), 0.007, 1e-4);
    EXPECT_NEAR(driftIn(200), 0.7 - 1, 1e-4);
    EXPECT_NEAR(driftIn(200), 0.7 - 1, 1e-4);
}

TEST_F(BodyLooksTest, OnlyWhatStandsBeforeTheSunCastsAShadow) {
    const auto earth = Planet(3, "Earth");
    const auto moon = Planet(31, "Moon", 3);
    host.GetMoons = [&](const SolarObject&) { return std::vector<const SolarObject*>{moon.get()}; };
    const auto hasShadow = [&](const std::shared_ptr<PlanetSolarObject>& body, const char* surface, double jd) {
        time.SetJdSpeed(0);
        time.SetJd(jd);
        BaseBody& shown = See(body, {surface});
        const bool isDarker = MaterialOf(shown, surface).IsKeywordEnabled("SHADOW_1");
        shown.Object().Destroy();
        return isDarker;
    };
    constexpr double kSolarEclipse = 2457987.26766;  // 21 August 2017
    constexpr double kLunarEclipse = 2458327.3486;   // 27 July 2018
    EXPECT_TRUE(hasShadow(earth, "NewSolid", kSolarEclipse));
    // In a day the Moon moves about 13 degrees along its orbit, far out of the line to the Sun.
    EXPECT_FALSE(hasShadow(earth, "NewSolid", kSolarEclipse + 1));
    EXPECT_FALSE(hasShadow(earth, "NewSolid", kLunarEclipse)) << "the Moon stands behind";
    EXPECT_TRUE(hasShadow(moon, "NewMoon", kLunarEclipse));
    moon->SetFakeSizeProgress(0.5f);
    EXPECT_FALSE(hasShadow(moon, "NewMoon", kLunarEclipse)) << "it is drawn larger than it is";
}

TEST_F(BodyLooksTest, ThePointOfTheSelectedObjectHasTheLeastSize) {
    const auto mars = Planet(4, "Mars");
    viewer.pixels = 3;
    const BaseBody& point = See(mars, {"Point"});
    // The scale is a share of the screen's height. The 3 pixels must be fewer than the least size,
    // or the second check would not differ from this one.
    EXPECT_FLOAT_EQ(MaterialOf(point, "Point").GetFloat("_Scale"), 3 / viewer.Height());
    host.GetSelectedObject = [&] { return mars.get(); };
    RunFrames(1);
    EXPECT_FLOAT_EQ(MaterialOf(point, "Point").GetFloat("_Scale"),
                    SolarObjectExtensions::MinAllowablePixelSize(*mars) / viewer.Height());
}

TEST_F(BodyLooksTest, TheSunsGlowGivesWayToOtherLight) {
    const BaseBody& sun = See(Planet(4, "Star"), {"Sun"});
    RunFrames(6);
    EXPECT_EQ(MaterialOf(sun, "Sun").GetColor("_Color").a, 1);
    host.GetSunIntensity = [] { return 1.0f; };
    // After 0.3 s the glow is only partly gone, hence the wide tolerance; after 0.7 s it has to be
    // exactly 0.
    RunFrames(3);
    EXPECT_NEAR(MaterialOf(sun, "Sun").GetColor("_Color").a, 0.5, 0.3);
    RunFrames(4);
    EXPECT_EQ(MaterialOf(sun, "Sun").GetColor("_Color").a, 0);
}

TEST_F(BodyLooksTest, AStarIsRoundFromItsFirstFrameOn) {
    const auto star = Planet(4, "Star");
    // See is not used here, since it waits until the body is ready, and the frames before that are
    // the ones in question.
    time.SetJdSpeed(0);
    viewer.place = star->GetPosition(time.Jd(), navigator) - Vector3D{0, 0, 10};
    camera->SetPerspective(53.13f);
    BaseBody& body = AddBody(*star, {"Halo", "Sun2", "Corona"});
    body.Object().SetLocalPosition({0, 0, 10});
    body.SetOpacity(1);
    for (int i = 0; i < 10; ++i) {
        Draw();
        // This pixel is 28 from the middle, while the disc of a globe of radius 1 at distance 10
        // reaches only a tenth of kHeight. Light here would show as the corner of a square.
        EXPECT_LT(picture.At(kWidth / 2 + 20, kHeight / 2 + 20)[0], 50) << i;
        RunFrames(1);
    }
}

TEST_F(BodyLooksTest, AllOfAStarLiesBeforeWhatIsFartherAway) {
    BaseBody& star = See(Planet(4, "Star"), {"Halo", "Sun2", "Corona"});
    star.OnTransparentSort({2});
    int last = 0;
    const auto queueOf = [&](const char* surface) {
        return star.GetSurface(surface)->Object().Get<Engine::MeshRenderer>()->SharedMaterial()->Queue();
    };
    for (const char* surface : {"Halo", "Sun2", "Corona"}) last = std::max(last, queueOf(surface));
    star.OnTransparentSort({3});
    // Each layer of the nearer order has to lie above the topmost layer of the farther one, so one
    // step in order must leave room for all three layers.
    for (const char* surface : {"Halo", "Sun2", "Corona"}) EXPECT_GT(queueOf(surface), last) << surface;
}

}  // namespace
}  // namespace Tovu::Sky
