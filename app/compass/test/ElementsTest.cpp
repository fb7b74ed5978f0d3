/*
 * Tests the parts of the sphere one by one, without the compass around them: line meshes, grid,
 * horizon, shadow, colours, moving point, Milky Way and arrow. Each is made by its builder in an
 * empty place of the scene, fed with sky data or a camera, and then judged by its mesh, its
 * rotation or the values in its material. Directions have x to the east, y up and z to the north,
 * at a distance of 1 from the observer.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "app/compass/sphere/AimArrow.h"
#include "app/compass/sphere/CompassColors.h"
#include "app/compass/sphere/DynamicLine.h"
#include "app/compass/sphere/DynamicPoint.h"
#include "app/compass/sphere/Elements.h"
#include "app/compass/sphere/Grid.h"
#include "app/compass/sphere/Horizon.h"
#include "app/compass/sphere/MilkyWay.h"
#include "app/core/test/CoreFixture.h"
#include "common/interface/look/Styles.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Color;
using Engine::SceneObject;
using Engine::Vector3;

class SphereElementsTest : public CoreTest {
protected:
    // The scene owns the object; callers hold only references to it and its components.
    static SceneObject& Make(void (*build)(SceneObject&)) {
        return Engine::Global<Engine::Scene>().Root().Instantiate(build, "element");
    }
    static const Engine::Mesh& MeshOf(const SceneObject& object) {
        return object.Get<Engine::MeshRenderer>()->GetMesh();
    }
    static const SkyDataProvider& Sky() { return *ServiceProvider::SkyDataProvider(); }
    static Color Style(const char* tag) { return Engine::Global<Interface::Styles>().ColorByKey(tag); }
    static void ExpectNear(const Vector3& a, const Vector3& b) { EXPECT_LT(Length(a - b), 1e-5); }
};

TEST_F(SphereElementsTest, PointsOfALineKnowTheirNeighbours) {
    const std::array<Vector3, 3> points{Vector3{1, 0, 0}, Vector3{2, 0, 0}, Vector3{3, 0, 0}};
    const Color red{1, 0, 0, 1};
    const Color blue{0, 0, 1, 1};
    auto& line = *Make(Elements::BuildLine).Get<ColorizedLineMesh>();
    line.AddVertices(points, {}, true);
    line.AddVertices(points, std::array{red, blue}, false);
    line.GenerateMesh();

    const Engine::Mesh& mesh = MeshOf(line.Object());
    // Each point gets four vertices and two triangles, the ends of an open line included: 3 + 3
    // points make 24 and 12.
    ASSERT_EQ(mesh.VertexCount(), 24);
    EXPECT_EQ(mesh.TriangleCount(), 12);
    // The normal carries the point before and the tangent the point after, with the kind of end in
    // w: 1 at the start, -1 at the finish, 0 between. A closed line wraps round, so its point 1
    // has 3 before it; an open line repeats its own point at the ends.
    struct Expected {
        float before, after, end;
        Color color;
    };
    // The closed line has taken the first colour, and the last one goes on to the end.
    const Expected expected[] = {{3, 2, 0, red}, {1, 3, 0, red},  {2, 1, 0, red},
                                 {1, 2, 1, red}, {1, 3, 0, blue}, {2, 3, -1, blue}};
    for (std::size_t i = 0; i < 24; ++i) {
        // The four vertices of a point share the same values, so 0 to 3 belong to the first row, 4
        // to 7 to the second.
        const Expected& e = expected[i / 4];
        EXPECT_EQ(mesh.Normals()[i].x, e.before) << i;
        EXPECT_EQ(mesh.Tangents()[i].x, e.after) << i;
        EXPECT_EQ(mesh.Tangents()[i].w, e.end) << i;
        EXPECT_EQ(mesh.Colors()[i], Engine::Color32(e.color)) << i;
    }
}

TEST_F(SphereElementsTest, NetOfTheStarsMeetsAboveTrueNorth) {
    Grid& grid = *Make(Elements::BuildGrid).Get<Grid>();
    // Again four vertices for each point: (4104 + 3960) * 4 = 32256.
    EXPECT_EQ(MeshOf(grid.Object()).VertexCount(), 4 * (24 * 171 + 11 * 360));
    const SkyParams now = Sky().CurrentParam();
    grid.equatorial = true;
    grid.SetParams(Sky(), now);
    // The axis of the net is its own y, so turning that into the world gives the pole, which
    // stands as high as the latitude.
    const AzimuthAltitude pole = DecartToAzimuthAltitude(grid.Object().Rotation() * Vector3{0, 1, 0});
    EXPECT_NEAR(pole.altitude, Place().CurrentLocation().Latitude, 0.2);  // the Earth is not quite a ball
    // An azimuth just west of north comes as nearly 360; the remainder makes 359.98 into -0.02.
    EXPECT_NEAR(std::remainder(pole.azimuth, 360), 0, 0.05);
    // The same object is switched back, to show that no turn of the star net is left over.
    grid.equatorial = false;
    grid.SetParams(Sky(), now);
    ExpectNear(grid.Object().Rotation() * Vector3{0, 1, 0}, {0, 1, 0});
}

TEST_F(SphereElementsTest, SidesOfTheWorldStandUprightAroundTheObserver) {
    auto& horizon = *Make(Elements::BuildHorizon).Get<Horizon>();
    const Engine::Mesh& ticks = MeshOf(horizon.Object());
    ASSERT_EQ(ticks.VertexCount(), 4 * 72);
    for (const auto& [azimuth, kind] : {std::pair{0, 0}, {5, 3}, {45, 2}, {90, 1}, {315, 2}}) {
        // One tick every 5° makes 72, and its first vertex is at azimuth / 5 * 4, so 45 is found
        // at 36. The w of the tangent tells the rank: 0 for north, 1 for east, 2 for the
        // directions between, 3 for the small ticks.
        EXPECT_EQ(ticks.Tangents()[static_cast<std::size_t>(azimuth / 5 * 4)].w, static_cast<float>(kind)) << azimuth;
    }

    const Engine::TextMesh& east = *horizon.worldSideLabels[2];
    const float size = east.CharacterSize();
    EXPECT_EQ(east.Text(), "E");
    horizon.SetInsideMode(true);
    EXPECT_FLOAT_EQ(east.CharacterSize(), size / 3);
    EXPECT_FALSE(horizon.horizonPlane->IsActive());
    EXPECT_TRUE(horizon.worldSideBacks[2]->IsActive());
    // Inside, the letter stands upright and its forward axis points outwards to the east. Outside
    // it lies flat, with its top towards the east.
    ExpectNear(east.Object().Rotation() * Vector3{0, 1, 0}, {0, 1, 0});
    ExpectNear(east.Object().Rotation() * Vector3{0, 0, 1}, {1, 0, 0});
    horizon.SetInsideMode(false);
    // The size must return exactly; a factor applied to the current size on each change would
    // drift.
    EXPECT_FLOAT_EQ(east.CharacterSize(), size);
    ExpectNear(east.Object().Rotation() * Vector3{0, 1, 0}, {1, 0, 0});
}

TEST_F(SphereElementsTest, ShadowFallsAwayFromTheSunAndShortensWithItsHeight) {
    const auto& sun = Sky().SunDataCalculator();
    DynamicLine& shadow = *Make(Elements::BuildDynamicLine).Get<DynamicLine>();
    const SkyParams day = Sky().CurrentDayParam();
    for (const double hour : {0.5, 9.0, 13.0}) {
        const SkyParams moment(day.Jd + hour / 24, day);
        const auto place = sun.PositionData(moment);
        shadow.Init(sun, true, moment);
        // The shadow shrinks evenly with the height: 1 at the horizon, 0.5 at 45°, 0 overhead.
        // Below the horizon, as at half past midnight, it has no length at all.
        const double length = place.Altitude > 0 ? 1 - place.Altitude / 90 : 0;
        // Direction includes the scale of the object, so this compares length and heading at once.
        ExpectNear(shadow.Object().LocalToWorld().Direction({0, 0, 1}),
                   Vector3(AzimuthAltitudeToDecart(place.Azimuth + 180, 0) * length));
    }
}

TEST_F(SphereElementsTest, ColorOfTheSunsWayFollowsItsAltitude) {
    const CompassColors colors;
    struct Case {
        double altitude;
        const char* a;
        const char* b;  // half of each
    };
    // Between two named altitudes the colours are mixed: 3° gives half Rise and half GoldenHour,
    // -9° half Nautical and half Civil. At the horizon there is a jump instead, as 0.0001 is pure
    // Rise and 0 pure Set.
    for (const auto& [altitude, a, b] : {
             Case{10, "GoldenHour", "GoldenHour"},
             Case{3, "Rise", "GoldenHour"},
             Case{0.0001, "Rise", "Rise"},
             Case{0, "Set", "Set"},
             Case{-6, "Civil", "Civil"},
             Case{-9, "Nautical", "Civil"},
             Case{-20, "Astronomical", "Astronomical"},
         }) {
        const Color got = colors.SunColor(altitude);
        const Color x = Style((std::string("CompassSunTrajectory") + a).c_str());
        const Color y = Style((std::string("CompassSunTrajectory") + b).c_str());
        EXPECT_NEAR(got.r, (x.r + y.r) / 2, 1e-3) << altitude;
        EXPECT_NEAR(got.g, (x.g + y.g) / 2, 1e-3) << altitude;
        EXPECT_NEAR(got.b, (x.b + y.b) / 2, 1e-3) << altitude;
    }
    EXPECT_EQ(colors.MoonColor(0), Style("CompassMoonTrajectoryInvisible"));
    EXPECT_EQ(colors.Color("SunDayNoon"), Style("CompassSunPoint"));
}

TEST_F(SphereElementsTest, PointMarksTheMomentNearestToTheView) {
    const auto& sun = Sky().SunDataCalculator();
    SceneObject& object = Make(Elements::BuildPoint);
    auto& point = object.Add<DynamicPoint>();
    Caption& caption = *object.Instantiate(Elements::BuildRegularLabel, "time").Get<Caption>();
    // Set before Init, so that the point has its label from the start.
    point.caption = &caption;
    point.Init(Sky(), sun, false);

    const SkyParams day = Sky().CurrentDayParam();
    const RiseSetData times = sun.RiseSet(day);
    // This is 15:30:18, well inside the minute, so a small error in the search still gives :30. It
    // has to be last in the loop, because the caption is read after it.
    const double afternoon = day.Jd + 15.505 / 24;
    // Also just after midnight, and where the air lifts the Sun most.
    for (const double jd : {day.Jd + 5 * SkyParams::Minute, times.Rise, times.Set, afternoon}) {
        const auto place = sun.PositionData({jd, day});
        // Takes the altitude as lifted by the air, the one at which the Sun is seen, and the point
        // must land there too.
        point.SetToNearest(Sky(), {static_cast<float>(place.Azimuth), static_cast<float>(place.CorrectedAltitude)});
        const Vector3 there(AzimuthAltitudeToDecart(place.Azimuth, place.CorrectedAltitude));
        EXPECT_LT(Length(object.Position() - there), 1e-4) << (jd - day.Jd) * 24;
        EXPECT_TRUE(object.Get<Engine::MeshRenderer>()->IsEnabled()) << (jd - day.Jd) * 24;
    }
    EXPECT_NE(caption.Object().Get<Engine::TextMesh>()->Text().find(":30"), std::string::npos);

    // Day 0 stands for no moment: the point and its caption are hidden, and a real moment brings
    // both back.
    point.SetToJD(Sky(), 0);
    EXPECT_FALSE(object.Get<Engine::MeshRenderer>()->IsEnabled());
    EXPECT_FALSE(caption.Object().IsActive());
    point.SetToJD(Sky(), afternoon);
    EXPECT_TRUE(object.Get<Engine::MeshRenderer>()->IsEnabled());
    EXPECT_TRUE(caption.Object().IsActive());
}

TEST_F(SphereElementsTest, LargestBallStandsAtTheCentreOfTheGalaxy) {
    auto& milkyWay = *Make(Elements::BuildMilkyWay).Get<MilkyWay>();
    const auto scale = [&](const char* ball) { return milkyWay.Object().Find(ball)->LocalScale().x; };
    EXPECT_FLOAT_EQ(scale("0"), 0.05f);
    EXPECT_NEAR(scale("15"), 0.0333, 1e-4);
    // 345 is as far from 0 as 15 is, only the other way round the circle, so both balls have the
    // same size.
    EXPECT_NEAR(scale("345"), 0.0333, 1e-4);
    EXPECT_FLOAT_EQ(scale("45"), 0.015f);

    const SkyParams now = Sky().CurrentParam();
    milkyWay.SetParams(Sky(), now);
    const auto core = Sky().MilkyWayDataCalculator().PositionData(now);
    const Vector3 there(AzimuthAltitudeToDecart(core.Azimuth, core.Altitude));
    EXPECT_LT(Length(milkyWay.Object().Find("0")->Position() - there), 5e-3);

    milkyWay.SetOnlyCenter(true);
    // The balls are switched by this call, so it has to follow the change of the setting.
    milkyWay.UpdateBalls({});
    EXPECT_TRUE(milkyWay.Object().Find("0")->IsActive());
    EXPECT_FALSE(milkyWay.Object().Find("5")->IsActive());
}

TEST_F(SphereElementsTest, ArrowPointsToWhatIsOutOfSight) {
    const auto& sun = Sky().SunDataCalculator();
    const auto place = sun.PositionData(Sky().CurrentParam());
    auto& camera = Engine::Global<Engine::Scene>().Add("eye").Add<Engine::Camera>();
    auto& arrow = *Make(Elements::BuildArrow).Get<AimArrow>();
    // The arrow's own material, through which it hands its results to the drawing; the test reads
    // them from there.
    Engine::Material& material = *arrow.Object().Get<Engine::MeshRenderer>()->OwnMaterial();
    material.SetFloat("_Shift", std::tan(0.17453293f) - material.GetFloat("_Size"));  // ends 10 degrees from the middle
    arrow.calculator = &sun;
    arrow.mainCamera = &camera;
    // Aims the camera the given number of degrees below the Sun, so the Sun stands straight above
    // the middle of the view. The arrow fades in from 10° to 16°: at 13° it is half visible, (13 -
    // 10) / 6.
    const auto look = [&](double below) {
        const auto altitude = static_cast<float>(place.Altitude - below);
        camera.Object().SetLocalRotation(Engine::Quaternion::Euler(-altitude, static_cast<float>(place.Azimuth), 0));
        arrow.OnUpdate();
        return material.GetFloat("_Alpha");
    };
    EXPECT_NEAR(look(9.9), 0, 1e-3);
    EXPECT_NEAR(look(13), 0.5, 1e-2);
    EXPECT_NEAR(look(16.1), 1, 1e-3);
    // The Sun is straight above, and an angle of 0 means up.
    const float up = material.GetFloat("_Angle");
    EXPECT_NEAR(up, 0, 1e-3);

    // A frame in which nothing else moves need not be drawn.
    const double before = Time().Jd();
    // Counts from the same start each time, so the waits do not add up. The camera stays where the
    // last look left it.
    const auto wait = [&](double days) {
        Time().SetJd(before + days);
        arrow.OnUpdate();
        return material.GetFloat("_Angle");
    };
    // Compared exactly: after half a second the value must be untouched, not merely close. In an
    // hour the sky turns by 15°, which has to show.
    EXPECT_EQ(wait(SkyParams::Second / 2), up);
    EXPECT_GT(std::abs(wait(60 * SkyParams::Minute) - up), 0.1);
}

}  // namespace
}  // namespace Tovu::Quenvar
