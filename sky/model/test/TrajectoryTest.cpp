/*
 * Checks the paths drawn for bodies and stars, and the rules by which the sky decides on depth, on
 * what is in use and on what fades. PlannerSky supplies the bodies and StillViewer a viewer with
 * hand-set values. A path gets its position, period and centre from the body it belongs to and
 * from the parent chosen for it. The SkyCore tests work through global state, which they reset at
 * the end so that nothing of it reaches the next test.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "sky/model/bodies/OrbitTrajectoryObject.h"
#include "sky/model/bodies/SolarTrajectoryObject.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/RelativeTrajectoryObject.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/test/PlannerSky.h"
#include "sky/model/test/StillViewer.h"

namespace Tovu::Sky {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;

constexpr double Jd = 2460400.5;

TEST(Trajectory, ABodyIsDrawnAroundItsParentOrAnotherBody) {
    const PlannerSky sky;
    const auto path = std::dynamic_pointer_cast<SolarTrajectoryObject>(sky.moon->TrajectoryObject());
    ASSERT_TRUE(path);
    // Asked again, the body returns the same path, so the parent set on it below stays in force.
    EXPECT_EQ(sky.moon->TrajectoryObject(), path);
    EXPECT_EQ(path->TrajectoryParent(Jd), sky.moon->Parent(Jd));
    EXPECT_EQ(path->TrajectoryPosition(Jd), sky.moon->LocalPosition(Jd));
    EXPECT_EQ(&path->ReferenceObject(Jd), sky.moon.get());
    EXPECT_NEAR(path->TrajectoryPeriod(Jd), 27.3, 0.1);

    path->SetTrajectoryParent(sky.sun.get());
    EXPECT_EQ(path->TrajectoryPosition(Jd), sky.moon->GetPosition(Jd, Vector3D::zero));
    // Around the Sun the Moon shares the Earth's yearly way, so the Earth is the body that gives
    // the period.
    EXPECT_EQ(path->ReferenceObject(Jd).name, "Earth");
    EXPECT_NEAR(path->TrajectoryPeriod(Jd), 365.25, 0.1);

    // What stands nowhere in particular is drawn around the viewer's own zero.
    const auto sun = sky.sun->TrajectoryObject();
    EXPECT_EQ(sun->TrajectoryParent(Jd), nullptr);
    EXPECT_EQ(sun->TrajectoryFocus(Jd, StillViewer()), Vector3D::zero);
}

TEST(Trajectory, AnOrbitLeavesOutWhatLiesFarFromIt) {
    StillViewer viewer;
    viewer.cos = viewer.near = 1;
    const struct { double space, near, farMNear; } cases[] = {{10, 90, 20}, {200, 1, 299}};
    for (const auto& c : cases) {
        // The depth runs from distance less space to distance plus space, but not nearer than the
        // viewer's own near. With 10 that is 90 to 110; with 200 the near end would be -100, so it
        // becomes 1 and the far end 300.
        const auto range = OrbitTrajectoryObject::GetLocalNearFar({0, 0, 100}, viewer, c.space);
        EXPECT_EQ(range.near, c.near);
        EXPECT_EQ(range.farMNear, c.farMNear);
    }
}

// Every point of a star's way lies on the circle that the sky turns about the pole.
TEST(Trajectory, AStarGoesRoundThePoleOfTheObserversSky) {
    const PlannerSky sky;
    const auto navigator = std::make_shared<PlanetNavigator>(sky.At(48.85, 2.35));
    struct Star : StaticObject {
        SkyObjectType type() const override { return SkyObjectType::Star; }
    } star;
    star.SetRaDec(6, 60);
    // Without a navigator there is no observer to turn the sky about, so there is no path yet.
    EXPECT_EQ(star.TrajectoryObject(), nullptr);
    star.SetTrajectoryObject(false, navigator);
    const auto path = star.TrajectoryObject();
    star.SetTrajectoryObject(false, navigator);
    EXPECT_EQ(star.TrajectoryObject(), path);

    const double lat = 48.85 * M_PI / 180;
    // Y points up and z north, so the pole stands as high as the latitude. A star at declination
    // 60 stays 30 degrees from it.
    const Vector3D pole{0, std::sin(lat), std::cos(lat)};
    for (double t = Jd; t < Jd + 1; t += 0.2) {
        const Vector3D point = path->TrajectoryPosition(t);
        EXPECT_NEAR(point.Magnitude(), 65536, 1e-6);
        EXPECT_NEAR(Vector3D::Angle(point, pole) * 180 / M_PI, 30, 0.2);  // precession
        // The circle's radius is the sphere's times sin 30. The 0.2 degrees allowed above change
        // it by about 198, hence 200.
        EXPECT_NEAR(path->TrajectorySize(t), 65536 * 0.5, 200);
    }
    EXPECT_EQ(path->TrajectoryPeriod(Jd), 1);
}

TEST(SkyCore, EveryBodyGetsADepthOfItsOwn) {
    auto& screen = Engine::Global<Engine::Screen>();
    screen.Set(1000, 1000, 400, {});
    StillViewer viewer;
    viewer.tan = 1;
    // A point at depth z gets the depth (z - 1) / (0.5 z), which is 0 at z = 1 and 1 at z = 2, and
    // x and y are divided by z.
    const Engine::Matrix4x4 expected{{{0.5, 0, 0, 0}, {0, 0.5, 0, 0}, {0, 0, 1, -1}, {0, 0, 0.5, 0}}};
    EXPECT_EQ(SkyCoreBase::UpdateMatrix(viewer, {}, {}, 1, 1), expected);

    // A viewer far out who looks to +x sees a point ahead of him in the middle, and one to his right on the right.
    viewer.turn = QuaternionD::YRotation(M_PI / 2);
    const Vector3D camera{1e7, 0, 0};
    const auto clip = [&](float x, float z) {
        // The object stands where the camera is, so x and z are offsets from the camera. The small
        // offsets have to survive coordinates of ten million.
        const auto there = Engine::Matrix4x4::TRS(Engine::Vector3(camera), {}, {1, 1, 1});
        const auto toScreen = SkyCoreBase::UpdateMatrix(viewer, camera, there, 1, 10);
        const Engine::Vector4 p = toScreen * Engine::Vector4{x, 0, z, 1};
        return Engine::Vector3{p.x / p.w, p.y / p.w, p.z / p.w};
    };
    EXPECT_NEAR(clip(1, 0).x, 0, 1e-6);
    EXPECT_NEAR(clip(1, 0).z, 0, 1e-6);
    EXPECT_NEAR(clip(11, 0).z, 1, 1e-6);
    // To the right of a look along +x is -z: 2 to the side at 4 ahead is half of the half width.
    EXPECT_NEAR(clip(4, -2).x, 0.5, 1e-6);
    Engine::ResetGlobals();
}

TEST(SkyCore, KnowsWhatSomebodyLooksAt) {
    const PlannerSky sky;
    StillViewer viewer;
    EXPECT_FALSE(SkyCoreBase::IsBusy(*sky.moon));
    // Declared after the sky and the viewer that its callbacks refer to, so it is destroyed before
    // them.
    SkyHost host;
    host.GetViewer = [&] { return &viewer; };
    host.GetSelectedObject = [&] { return sky.sun.get(); };
    viewer.tracked = sky.earth.get();
    Engine::Global<InfoState>().prevSkyObject = sky.moon;
    for (const SkyObject* object : {sky.earth.get(), sky.moon.get()}) EXPECT_TRUE(SkyCoreBase::IsBusy(*object));
    EXPECT_TRUE(SkyCoreBase::IsBusy(*sky.sun));
    // This planet is neither tracked, selected nor the object shown before.
    EXPECT_FALSE(SkyCoreBase::IsBusy(*PlannerSky::Create(4)));
    Engine::ResetGlobals();
}

TEST(SkyCore, TheViewOfOneObjectFadesTheOthers) {
    const PlannerSky sky;
    // Takes the Moon's orbit and with it the Moon's parent, which is what ties the probe to the
    // object chosen further down.
    const SolarObject probe(1, SkyObjectType::Mission, "Probe", SolarOrbit("Probe", sky.moon->Orbits().front()), 1,
                            false);
    InfoState state;
    EXPECT_EQ(state.AnimationAlpha(probe, Jd), 1);

    Engine::Global<RenderShared>().surfaceFade = state.infoFade = 0.125f;
    state.isInfoMode = true;
    state.FlyProgress = 0.25f;
    state.skyObject = sky.sun;
    state.prevSkyObject = sky.moon;
    EXPECT_EQ(state.AnimationAlpha(*sky.sun, Jd), 0.25f);
    // The object left behind fades by as much as the new one has come up: 1 - 0.25. Values that
    // binary fractions hold exactly allow the comparison without a tolerance.
    EXPECT_EQ(state.AnimationAlpha(*sky.moon, Jd), 0.75f);
    EXPECT_EQ(state.AnimationAlpha(probe, Jd), 0.125f);
    state.skyObject = std::const_pointer_cast<const SolarObject>(sky.moon->Orbits().front().parent);
    // With its parent chosen, the probe comes up along with it instead of staying at the fade of
    // the others.
    EXPECT_EQ(state.AnimationAlpha(probe, Jd), 0.25f);
    Engine::ResetGlobals();
}

}  // namespace
}  // namespace Tovu::Sky
