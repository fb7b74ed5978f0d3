/*
 * Checks the lines that show the way of an object through the sky, first as single Trajectory
 * objects and then through the global TrajectoryManager. A fake object on a circle gives a known
 * place for each date, and a fake view turns places into pixels by a plain factor, so expected
 * dates and distances can be worked out by hand. The fixture makes the scene folder and the line
 * template and sets the clock before a path is shown; the tests then call Update() themselves and
 * pass the date.
 */
#include "sky/render/lines/Trajectory.h"

#include "engine/render/test/RenderFixture.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/ITrajectoryObject.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/test/StillViewer.h"
#include "sky/render/lines/TrajectoryManager.h"
#include "sky/render/test/BodyFixture.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using MathLib::Vector3D;

// Goes around the origin once in a hundred days.
struct Circle : ITrajectoryObject {
    // No orbit until the landing, then the one in ground. The default landing of 1e9 lies beyond
    // the dates of the tests.
    const SolarOrbit* TrajectoryOrbit(double jd) const override { return jd < landing ? nullptr : ground.get(); }
    const SolarObject* TrajectoryParent(double) const override { return nullptr; }
    void SetTrajectoryParent(const SolarObject*) override { ++newParents; }
    // Must agree with the period of 100 below: jd 25 gives an angle of pi / 2 and the place (0,
    // 10), jd 100 a whole turn.
    Vector3D TrajectoryPosition(double jd) const override {
        const double angle = jd / 50 * std::numbers::pi;
        return {10 * std::cos(angle), 10 * std::sin(angle), drift * jd};
    }
    Vector3D TrajectoryFocus(double, const IViewer&) const override { return {}; }
    MathLib::QuaternionD TrajectoryRotation(double) const override { return {}; }
    double TrajectoryPeriod(double) const override { return 100; }
    double TrajectorySize(double) const override { return 10; }
    double TrajectoryObjectSize(double) const override { return 1; }
    NearFar TrajectoryLocalNearFar(const Vector3D&, double, const IViewer&) const override { return {1, 1}; }

    int newParents = 0;
    double drift = 0;  // a day
    double landing = 1e9;
    std::unique_ptr<SolarOrbit> ground;
};

// Looks along z, one unit of the sky is 2 pixels large.
struct Above : StillViewer {
    Above() {
        place = {0, 0, -40};
        tan = 1;
    }
    double Far() const override { return 1e6; }
    float TrajectoryAlpha(const ITrajectoryObject&) const override { return 1; }
    // Leaves out the place of the viewer, so a test can move the viewer without moving the pixels.
    Vector3D WorldToScreenCenteredPoint(const Vector3D& world) const override { return {world.x * 2, world.y * 2, 1}; }
};

class TrajectoryTest : public Engine::RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        folder = &Global<Engine::Scene>().Add("Sky").AddChild("Trajectories");
        Global<Engine::Templates>().Register("Templates/Trajectory",
                                             [](Engine::SceneObject& object) { object.Add<LineMesh>(); });
        // One frame is taken so that the clock has its step of 0.25 seconds to report; the tests
        // here start no further frames.
        Global<Engine::Clock>().SetFixedStep(0.25);
        Global<Engine::Clock>().NextFrame();
    }

    Engine::SceneObject* folder = nullptr;
    Above viewer;
    std::shared_ptr<Circle> circle = std::make_shared<Circle>();
};

TEST_F(TrajectoryTest, DatesAreWholeTicks) {
    constexpr std::int64_t day = std::int64_t{1} << 36;
    // A day is 2^36 ticks, so half days are exact, and dates below zero keep their sign.
    EXPECT_EQ(Trajectory::LongJD(10.5), 10 * day + day / 2);
    EXPECT_EQ(Trajectory::LongJD(-1.5), -(day + day / 2));
    EXPECT_EQ(Trajectory::Side(0.5).count, (std::array{500, 600}));
    EXPECT_EQ(Trajectory::Side(1 - 0.3).count, (std::array{700, 799}));
}

TEST_F(TrajectoryTest, FollowsTheObjectWithoutTakingItsSamplesAnew) {
    Trajectory path("path", 0.3);
    path.ShowTrajectory(circle, viewer, 1000, false);
    ASSERT_TRUE(path.Line());
    // The share 0.3 of the period lies in the past and the rest ahead: 1000 - 30 = 970 and 1000 +
    // 70 = 1070.
    EXPECT_NEAR(path.FirstVisibleJD(), 970, 3.4);
    EXPECT_NEAR(path.LastVisibleJD(), 1070, 3.4);
    const Vector3D begin = path.Line()->BasePosition();
    path.Update(false, 1000.001);
    // The object has moved by about 0.0006 units, yet the base must stay exactly equal.
    EXPECT_EQ(path.Line()->BasePosition(), begin);
    for (double jd = 1000; jd < 1200; jd += 0.5) path.Update(false, jd);
    // The last date of the loop is 1199.5, hence 1199.5 - 30 and 1199.5 + 70.
    EXPECT_NEAR(path.FirstVisibleJD(), 1169.5, 3.4);
    EXPECT_NEAR(path.LastVisibleJD(), 1269.5, 3.4);
    EXPECT_EQ(path.PriorityValue(), 1);
    // From four times nearer the path asks for more samples than it has; the value is back at 1
    // once Update() with true has taken them.
    viewer.place.z = -10;
    EXPECT_GT(path.PriorityValue(), 2);
    const int before = path.SampleCount();
    path.Update(true, 1199.5);
    EXPECT_GT(path.SampleCount(), before);
    EXPECT_EQ(path.PriorityValue(), 1);
}

TEST_F(TrajectoryTest, TakesTheWayOfNewElements) {
    const std::string line1 = "1 25544U 98067A   14020.93268519  .00009878  00000-0  18200-3 0  5082";
    const std::string line2 = "2 25544  51.6498 109.4756 0003572  55.9686 274.8005 15.49815350868473";
    const double jd = 2456678.5;
    Satellite station({1, 25544, "", line1, line2}, "Station", Planet(3, "Earth"), 10);
    Trajectory path("path", 0.5);
    path.ShowTrajectory(station.TrajectoryObject(), viewer, jd, false);
    std::string turned = line2;
    // Columns 18 to 25 hold the right ascension of the ascending node, so this turns the orbit by
    // 90 degrees. The new text is as long as the old one, since the fields are found by their
    // columns.
    turned.replace(17, 8, "199.4756");
    station.UpdateData("Station", line1, turned, 10);
    path.Update(false, jd);
    EXPECT_LT(Vector3D::Distance(path.Line()->BasePosition(), station.LocalPosition(jd)), 1e-6);
}

TEST_F(TrajectoryTest, KnowsWhetherItClosesItself) {
    for (const bool isRing : {true, false}) {
        // A drift of 0.01 a day lifts the object by 1 within its period of 100 days, so the ends
        // no longer meet.
        circle->drift = isRing ? 0 : 0.01;
        Trajectory path("path", 0.5);
        path.ShowTrajectory(circle, viewer, 1000, false);
        EXPECT_EQ(path.CanBeCycled(), isRing);
    }
}

TEST_F(TrajectoryTest, EndsWhereTheObjectLands) {
    circle->ground = std::make_unique<SolarOrbit>("ground", *Planet(4, "Mars")->OrbitByJd(0));
    circle->ground->parent = nullptr;
    circle->ground->orbitType = SolarOrbit::OrbitType::Stationary;
    circle->landing = 1030;
    Trajectory path("path", 0.5);
    path.ShowTrajectory(circle, viewer, 1000, false);
    // Half a period ahead would reach 1050, but the landing cuts the path at 1030.
    EXPECT_GT(path.LastVisibleJD(), 1030 - 3.4);
    EXPECT_LT(path.LastVisibleJD(), 1030);
}

TEST_F(TrajectoryTest, GrowsFromItsPast) {
    Trajectory path("path", 0.5);
    path.AppearingViaAlpha = false;
    viewer.place.z = -5;  // near enough for many samples
    path.ShowTrajectory(circle, viewer, 1000, true);
    const auto shown = [&](const char* end) {
        return path.Line()->Object().Get<Engine::MeshRenderer>()->SharedMaterial()->GetFloat(end);
    };
    EXPECT_EQ(shown("_LastVisible"), shown("_FirstVisible"));
    for (int i = 0; i < 2; ++i) path.Update(false, 1000);
    const float half = shown("_LastVisible") - shown("_From");
    for (int i = 0; i < 2; ++i) path.Update(false, 1000);
    // The numbers fit a _From at 0.05 of the length: half way 0.5 - 0.05 = 0.45 is shown, at the
    // end 1 - 0.05 = 0.95.
    EXPECT_NEAR(half / (shown("_LastVisible") - shown("_From")), 0.45 / 0.95, 0.01);
    EXPECT_EQ(path.Alpha(), 1);
}

TEST_F(TrajectoryTest, OnePathStandsOutInOneView) {
    auto& manager = Global<TrajectoryManager>();
    const Above other;
    const TrajectoryManager::Colors usual{{1, 0, 0}, {1, 0, 0}};
    const TrajectoryManager::Colors bright{{1, 1, 1}, {1, 1, 1}};
    // The items of a braced list need one common type, and viewer is not const while other is.
    for (const Above* view : {&std::as_const(viewer), &other}) {
        manager.ShowTrajectory(circle, *view, 0, "Mars", 0.5, usual, false);
    }
    manager.RefreshColors(usual, bright, circle, viewer);
    EXPECT_EQ(manager.GetTrajectory(circle, viewer)->Line()->lineColor, bright.line);
    EXPECT_EQ(manager.GetTrajectory(circle, other)->Line()->lineColor, usual.line);
    manager.HideTrajectories(false);
}

TEST_F(TrajectoryTest, AClickTellsTheDate) {
    auto& manager = Global<TrajectoryManager>();
    manager.ShowTrajectory(circle, viewer, 1000, "Mars", 0.5, {}, false);
    manager.Update(false, 1000);
    const auto at = [](double jd) {
        const double angle = jd / 50 * std::numbers::pi;
        return Engine::Vector2{static_cast<float>(20 * std::cos(angle)), static_cast<float>(20 * std::sin(angle))};
    };
    for (const double jd : {970.0, 1000.0, 1013.0}) {
        const auto hit = manager.HitTest(at(jd), 5);
        ASSERT_TRUE(hit) << jd;
        // On this circle 0.1 days are about 0.13 pixels, far finer than the 3.4 days allowed for
        // the ends of a path.
        EXPECT_NEAR(hit->jd, jd, 0.1);
    }
    // The middle is 20 pixels away from the line, beyond the reach of 5.
    EXPECT_FALSE(manager.HitTest({0, 0}, 5));
    const auto exact = manager.GetTrajectory(circle, viewer)->HitTest(at(1000));
    // The click is on the line itself; the 1 matches the depth that Above gives as z.
    EXPECT_NEAR(exact->distance, 1, 1e-3);
    EXPECT_NE(folder->Find("Trajectory Mars"), nullptr);
}

TEST_F(TrajectoryTest, FadesInAndOut) {
    auto& manager = Global<TrajectoryManager>();
    manager.ShowTrajectory(circle, viewer, 0, "Mars", 0.5, {});
    const Trajectory& path = *manager.GetTrajectory(circle, viewer);
    EXPECT_EQ(path.Alpha(), 0);
    manager.Update(false, 0);
    EXPECT_GT(path.Alpha(), 0);
    EXPECT_LT(path.Alpha(), 1);
    for (int i = 0; i < 5; ++i) manager.Update(false, 0);
    EXPECT_EQ(path.Alpha(), 1);
    // Around another body it fades in anew.
    manager.SetParent(circle, nullptr, 0, true);
    // Four updates fade the path out, and only after that does the object hear of its new parent,
    // so a jump falls where nothing is drawn.
    for (int i = 0; i < 4; ++i) manager.Update(false, 0);
    EXPECT_EQ(path.Alpha(), 0);
    EXPECT_EQ(circle->newParents, 0);
    for (int i = 0; i < 5; ++i) manager.Update(false, 0);
    EXPECT_EQ(path.Alpha(), 1);
    EXPECT_EQ(circle->newParents, 1);
    manager.HideTrajectory(circle, viewer);
    for (int i = 0; i < 6; ++i) manager.Update(false, 0);
    // The manager has dropped the path by now, so the reference taken above should not be used
    // from here on.
    EXPECT_EQ(manager.GetTrajectory(circle, viewer), nullptr);
}

}  // namespace
}  // namespace Tovu::Sky
