// Comets and spacecraft.

#include <algorithm>
#include <cmath>

#include "common/foundation/startup/ServiceInitializer.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/CometSolarObject.h"
#include "sky/model/bodies/IMissionsProvider.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/render/bodies/SolarSceneObject.h"
#include "sky/render/test/BodyFixture.h"
#include "sky/render/travellers/CometTailSurface.h"
#include "sky/render/travellers/MissionSurface.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::Vector3;
using MathLib::Vector3D;

// --- The strip of a tail

class CometMeshTest : public BodyTest {
protected:
    // The change runs inside Instantiate(), before the caller gets the object, so a test can set
    // values ahead of the first frame.
    CometMesh& Add(const std::function<void(CometMesh&)>& change = [](auto&) {}) {
        return *Root()
                    .Instantiate([&](auto& object) { change(object.template Add<CometMesh>()); }, "tail")
                    .Get<CometMesh>();
    }
    static const std::vector<Vector3>& Places(const CometMesh& tail) { return tail.Renderer().GetMesh().Positions(); }
};

TEST_F(CometMeshTest, BeginsBehindTheHeadAndKeepsItsShape) {
    CometMesh& tail = Add();
    const Engine::Mesh& mesh = tail.Renderer().GetMesh();
    // The count fits 1025 rows of two edge points with one point between neighbouring rows: 2050 +
    // 1024 = 3074. Four triangles around each point between give 1024 * 4 * 3 = 12288 indices. Row
    // r begins at index 3 * r, so the last row is 3072 and 3073.
    EXPECT_EQ(mesh.VertexCount(), 3074);
    EXPECT_EQ(mesh.Triangles().size(), 12288u);
    // Rows are 2 / 1024 apart, so 80 / 1024 puts 40 of them before the origin, and the whole
    // length stays 2.
    EXPECT_NEAR(mesh.Positions().front().y, -80 / 1024.0f, 1e-5);
    EXPECT_NEAR(mesh.Positions().back().y, 2 - 80 / 1024.0f, 1e-4);
    EXPECT_EQ(mesh.Positions().back().x, 0.5f);

    tail.yscale = 10;
    tail.xscale = 4;
    tail.xshift = 3;
    RunFrames(1);
    // The first rows stretch by 1.2 instead of yscale, the last ones by the full 10. The edges lie
    // half of xscale, 2, to each side of xshift.
    EXPECT_NEAR(mesh.Positions()[3].y - mesh.Positions()[0].y, 1.2f * 2 / 1024, 1e-6) << "the head hardly stretches";
    EXPECT_NEAR(mesh.Positions()[3072].y - mesh.Positions()[3069].y, 20.0f / 1024, 1e-4);
    EXPECT_NEAR(mesh.Positions()[3072].x, 3 - 2, 1e-4);
    EXPECT_NEAR(mesh.Positions()[3073].x, 3 + 2, 1e-4);
}

TEST_F(CometMeshTest, TakesANewShapeForWhatOneCanSee) {
    CometMesh& tail = Add([](CometMesh& mesh) { mesh.yscale = 2; });
    RunFrames(1);
    const float end = Places(tail).back().y;
    // A difference of 0.001 must leave the points exactly as they were, while 0.003 from the first
    // value must move the end.
    tail.yscale = 2.001f;
    RunFrames(1);
    EXPECT_EQ(Places(tail).back().y, end);
    tail.yscale = 2.003f;
    RunFrames(1);
    EXPECT_GT(Places(tail).back().y, end);
}

TEST_F(CometMeshTest, HasAHeadAsLongAsItIsTold) {
    // Made without Add(), so that yhead is set on a component that already exists.
    CometMesh& tail = Root().AddChild("tail").Add<CometMesh>();
    tail.yhead = 0;
    RunFrames(1);
    EXPECT_EQ(Places(tail).front().y, 0) << "also when it is told later";
    // Seven rows keep the stretch of the head, and with head2 at 0 nothing blends after them: step
    // 6 is still 1.2 times as long, step 7 already 10 times.
    tail.head1 = 7;
    tail.head2 = 0;
    tail.yscale = 10;
    RunFrames(1);
    const auto step = [&](std::size_t row) { return Places(tail)[3 * row + 3].y - Places(tail)[3 * row].y; };
    EXPECT_NEAR(step(6), 1.2f * 2 / 1024, 1e-6);
    EXPECT_NEAR(step(7), 20.0f / 1024, 1e-6);
}

TEST_F(CometMeshTest, WindsOntoACircle) {
    for (const float curve : {0.5f, -0.5f}) {
        const CometMesh& tail = Add([&](CometMesh& mesh) { mesh.curve = curve; });
        // The radius is 1 / 0.5 = 2, with the middle on the right for a positive curve and on the
        // left for a negative one. The left edge at x = -0.5 is therefore 2.5 or 1.5 away from it,
        // the right edge the other way round.
        const Vector3 middle{1 / curve, 0, 0};
        for (const std::size_t row : {0u, 400u, 1024u}) {
            const float inner = 2 - 0.5f;
            const float outer = 2 + 0.5f;
            const float left = Length(Places(tail)[3 * row] - middle);
            const float right = Length(Places(tail)[3 * row + 1] - middle);
            EXPECT_NEAR(left, curve > 0 ? outer : inner, 1e-4);
            EXPECT_NEAR(right, curve > 0 ? inner : outer, 1e-4);
        }
        // Index 120 is row 40, the one at y = 0, which bending leaves in its place for either
        // sign.
        EXPECT_NEAR(Places(tail)[120].x, -0.5f, 1e-4);
    }
}

// --- Comets

class CometTailTest : public BodyTest {
protected:
    // A comet that comes as near to the Sun as the Earth.
    std::shared_ptr<CometSolarObject> comet = [] {
        Data::Comet record;
        record.Name = "Comet";
        record.AbsoluteMagnitude = 4;
        OrbitalElements& orbit = record.Orbit.emplace();
        // These values must agree: 7 * (1 - 0.9) = 0.7. The mean motion follows from Kepler's
        // third law, the Earth's degrees a day divided by 7^1.5, which is about 0.053.
        orbit.eccentricity = 0.9;
        orbit.semiMajorAxis = 7;
        orbit.periapsisDistance = 0.7;
        orbit.periapsisTime = orbit.epoch = 2460000.5;
        orbit.meanMotion = 0.9856076686 / std::pow(7, 1.5);
        const auto sun = Planet(0, "Sun");
        return SolarConstructor::CreateComet(record, sun, *Planet(3, "Earth"));
    }();

    // Stands above the way of the comet, so that the tails are as wide as a tenth of the view.
    CometTailSurface& See(double jd) {
        // The date has to stand still, or the comet would leave the place at which the viewer is
        // aimed.
        time.SetJdSpeed(0);
        time.SetJd(jd);
        const Vector3D place = comet->GetPosition(time.Jd(), navigator);
        viewer.place = place + Vector3D{0, -2000, 0};
        viewer.radius = 5;
        viewer.turn = MathLib::QuaternionD::LookRotation(Vector3D::up, Vector3D::forward);
        auto& object = Root().Instantiate(*Global<Engine::Templates>().Find("Templates/Solar/CometPoint"), "comet");
        object.SetPosition(viewer.AstroToScene(place, true, false));
        auto& body = *object.Get<BaseBody>();
        body.Init(*comet, time, "Comet");
        body.SetOpacity(1);
        // The cast holds only while the template keeps a CometTailSurface under this name.
        return static_cast<CometTailSurface&>(*body.GetSurface("CometPointTail"));
    }
};

TEST_F(CometTailTest, TailsLeadAwayFromTheSunAndDustStaysBehind) {
    // One date before the perihelion and one after it, since the dust has to lag on the way in and
    // on the way out.
    for (const double day : {-30.0, 25.0}) {
        const CometTailSurface& surface = See(2460000.5 + day);
        RunFrames(15);
        EXPECT_EQ(surface.TailAlpha(), 1) << "they fade in within a second";
        const Vector3D fromSun = comet->GetPosition(time.Jd(), Vector3D::zero);
        const Vector3D motion = fromSun - comet->GetPosition(time.Jd() - 1, Vector3D::zero);
        // The direction of a tail in the world: the middle of the two points of its last row, less
        // the place of its object.
        const auto end = [](const CometMesh& tail) {
            const auto& places = tail.Renderer().GetMesh().Positions();
            const auto& m = tail.Object().LocalToWorld();
            const Engine::Vector4 to = m * Engine::Vector4{(places[3072].x + places[3073].x) / 2, places[3072].y, 0, 1};
            return Vector3D(to.XYZ() - m.Translation());
        };
        const Vector3D gas = end(*surface.gasTail);
        const Vector3D dust = end(*surface.dustTail);
        EXPECT_LT(Vector3D::Angle(gas, fromSun) * MathLib::MathEx::Rad2Deg, 1) << day;
        const double lag = Vector3D::Angle(dust, fromSun) * MathLib::MathEx::Rad2Deg;
        EXPECT_GT(lag, 20) << day;
        EXPECT_LT(lag, 60) << day;
        // Where the dust leaves the line away from the Sun, it must do so against the motion of
        // the last day.
        EXPECT_LT(Vector3D::Dot(dust.Normalized() - fromSun.Normalized(), motion), 0) << day;
        EXPECT_EQ(surface.Object().Parent()->LocalScale().x, 1) << "they have their own measure";
        EXPECT_LE(surface.gasTail->yscale, 20);
        EXPECT_LE(surface.dustTail->xscale, 10);
    }
}

TEST_F(CometTailTest, TailsFadeWhereNobodyCouldSeeThem) {
    CometTailSurface& surface = See(2460000.5);
    const auto& coma = *surface.Object().Get<Engine::MeshRenderer>();
    RunFrames(5);
    // A fade takes about ten frames, so five give a half; the tolerance allows one frame more or
    // less.
    EXPECT_NEAR(surface.TailAlpha(), 0.5, 0.11);
    EXPECT_TRUE(coma.IsEnabled());
    RunFrames(10);
    auto& info = Global<InfoState>();
    info.isInfoMode = true;
    RunFrames(5);
    EXPECT_NEAR(surface.TailAlpha(), 0.5, 0.11);
    RunFrames(10);
    EXPECT_FALSE(surface.gasTail->Object().IsActive());
    // Info mode ends before the date changes, so that the distance alone has to keep the tails at
    // 0. After 1000 days the comet is about 8.5 astronomical units from the Sun, against 0.7 at
    // the perihelion.
    info.isInfoMode = false;
    time.SetJd(2460000.5 + 1000);
    RunFrames(15);
    EXPECT_EQ(surface.TailAlpha(), 0) << "far from the Sun";
    EXPECT_FALSE(coma.IsEnabled());
}

// --- Spacecraft

// A rover on Mars and a craft without a model of its own, which stands above it on each side.
struct Fleet : Initializer::Service, IMissionsProvider {
    std::vector<Data::OrbitMission> OrbitMissions(const Key&) const override { return {}; }
    // Mission() returns a value for each id, so the optional can be read without a check.
    std::vector<Data::LandingMission> LandingMissions(const Key&) const override { return {{*Mission(1), 0, 0}}; }
    std::vector<Data::PassingMission> PassingMissions(const Key&) const override {
        return {{{*Mission(2), 0, 0}, 2}, {{*Mission(2), 0, 180}, 2}};
    }
    std::vector<std::string> MissionsTag(const Key&) const override { return {}; }
    std::optional<Data::Mission> Mission(int id) const override {
        return id == 1 ? Data::Mission{1, 4, "Curiosity", "Rover"} : Data::Mission{2, 4, "Default", ""};
    }
};

class MissionTest : public BodyTest {
protected:
    void SetUp() override {
        BodyTest::SetUp();
        // The missions were already made from fleet directly; the service is for code that looks
        // it up later.
        Initializer::ServiceInitializer::RegisterInstance<Fleet>(fleet);
        time.SetJdSpeed(0);
    }
    void TearDown() override {
        Initializer::ServiceInitializer::UnregisterInstance(fleet);
        BodyTest::TearDown();
    }
    BaseBody& Launch(const MissionSolarObject& mission, const char* kind) {
        viewer.place = mission.GetPosition(time.Jd(), navigator) - Vector3D{0, 0, 5};
        auto& object =
            Root().Instantiate(*Global<Engine::Templates>().Find(std::string("Templates/Solar/") + kind), kind);
        auto& body = *object.Get<BaseBody>();
        body.Init(mission, time, mission.name);
        body.SetOpacity(1);
        body.SetVisible(true);
        // The model may need several frames to load; one more lets the surfaces run once with the
        // body ready.
        RunUntil([&] { return body.IsReady(); });
        RunFrames(1);
        return body;
    }

    std::shared_ptr<Fleet> fleet = std::make_shared<Fleet>();
    std::shared_ptr<PlanetSolarObject> mars = Planet(4, "Mars");
    // Must stay below fleet and mars, as members are made in the order of their declaration. The
    // tests count on the rover being 0 and the two craft above the ground being 1 and 2.
    std::vector<std::shared_ptr<MissionSolarObject>> missions = SolarConstructor::CreateMissions(mars, *fleet);
};

TEST_F(MissionTest, TheGroundShowsAtTheEndOfTheWay) {
    const BaseBody& rover = Launch(*missions[0], "LandingMission");
    const auto* model = rover.GetSurface("Mission")->Object().Get<TemplateResourceLoaderObject>();
    EXPECT_EQ(model->sourcePath, "Missions/Mars/Rover");
    auto& info = Global<InfoState>();
    // The ground fades in over the last 0.02 of the flight to the mission, (0.99 - 0.98) / 0.02 =
    // 0.5, and out over the first 0.02 of the flight away, 1 - 0.01 / 0.02 = 0.5.
    const struct {
        std::shared_ptr<const SkyObject> now, before;
        float progress, alpha;
    } cases[] = {{missions[0], nullptr, 0.97f, 0},
                 {missions[0], nullptr, 0.99f, 0.5f},
                 {missions[0], nullptr, 1, 1},
                 {nullptr, missions[0], 0.01f, 0.5f},
                 {nullptr, nullptr, 1, 0}};
    for (const auto& c : cases) {
        info.skyObject = c.now;
        info.prevSkyObject = c.before;
        info.FlyProgress = c.progress;
        RunFrames(1);
        EXPECT_NEAR(MaterialOf(rover, "FakeLand").GetColor("_Color").a, c.alpha, 1e-4) << c.progress;
    }
    // The state is global and shares ownership of missions of this test, so it is emptied for the
    // next one.
    info = {};
}

TEST_F(MissionTest, AProbeStandsOnTheGroundOnceItHasLanded) {
    SolarOrbit way = missions[1]->Orbits().front(), stand = missions[0]->Orbits().front();
    way.parent = mars->Orbits().front().parent;  // the Sun has no such model
    // The flight ends at the very date at which the stand begins, so there is no gap between the
    // two orbits.
    way.finishJD = stand.startJD = time.Jd() + 1;
    missions[0]->SetOrbits({way, stand});
    viewer.place = missions[0]->GetPosition(time.Jd(), navigator) - Vector3D{0, 0, 5};
    auto& object = Root().AddChild("").Add<SolarSceneObject>();
    object.Create(missions[0], time, "Curiosity", {});
    RunUntil([&] { return object.BodyObject()->IsReady(); });
    auto& info = Global<InfoState>();
    info.skyObject = missions[0];
    info.FlyProgress = 1;
    // FlyProgress is 1 in both rounds, so only the orbit in force decides whether the ground
    // shows. The body is asked for again after the frames, so the test does not rely on its
    // staying the same object.
    for (const bool isLanded : {false, true}) {
        if (isLanded) time.SetJd(stand.startJD + 1);
        RunFrames(12);
        const BaseBody& body = *object.BodyObject();
        EXPECT_EQ(MaterialOf(body, "FakeLand").GetColor("_Color").a, isLanded ? 1 : 0);
        EXPECT_EQ(body.Provider().Shift() != Engine::Vector3{}, isLanded);
    }
    info = {};
}

TEST_F(MissionTest, ThePlanetStaysBelowTheProbeThatOneReadsAbout) {
    auto& info = Global<InfoState>();
    viewer.place = mars->GetPosition(time.Jd(), navigator) - Vector3D{0, 0, 5};
    auto& object = Root().AddChild("").Add<SolarSceneObject>();
    object.Create(mars, time, "Mars", {"PlanetBody"});
    const auto isGlobe = [&] {
        RunFrames(12);
        return object.BodyObject()->Object().IsActive();
    };
    RunUntil([&] { return object.BodyObject()->IsReady(); });
    EXPECT_TRUE(isGlobe());
    viewer.isVisible = false;
    info.skyObject = missions[0];
    ASSERT_TRUE(isGlobe()) << "although it fills the view and its middle is far below";

    // A surfaceFade of 0 must not make the planet transparent, whether the probe is the present
    // object or the one just left.
    info.isInfoMode = true;
    Global<RenderShared>().surfaceFade = 0;
    for (const bool isBefore : {false, true}) {
        info.skyObject = isBefore ? nullptr : missions[0];
        info.prevSkyObject = isBefore ? missions[0] : nullptr;
        viewer.isVisible = isBefore;
        RunFrames(2);
        EXPECT_EQ(MaterialOf(*object.BodyObject(), "Solid").GetColor("_Color").a, 1) << isBefore;
    }
    viewer.isVisible = false;
    // The probe is only the previous object by now, and that does not keep the globe once the
    // viewer cannot see it.
    EXPECT_FALSE(isGlobe());
}

TEST_F(MissionTest, TheBodyBelowLightsTheShadowsOnItsDaySide) {
    // Takes the Sun as the origin of these places, so the reversed direction of Mars points to it.
    const Vector3D sun = -mars->GetPosition(time.Jd(), navigator).Normalized();
    for (const int i : {1, 2}) {
        const BaseBody& craft = Launch(*missions[static_cast<std::size_t>(i)], "Mission");
        const Vector3D up = missions[static_cast<std::size_t>(i)]->LocalPosition(time.Jd()).Normalized();
        // Full day begins with the Sun 30 degrees above the horizon, where the product is 0.5, and
        // full night 30 degrees below it. The shadow thus runs from (0.2, 0.8) by day to (0.5,
        // 0.5) by night.
        const auto day = static_cast<float>(std::clamp(Vector3D::Dot(sun, up) + 0.5, 0.0, 1.0));
        const Engine::Vector4 shadow = MaterialOf(craft, "Mission").GetVector("_ShadowIntensity");
        EXPECT_NEAR(shadow.x, 0.5f - 0.3f * day, 1e-3);
        EXPECT_NEAR(shadow.y, 0.5f + 0.3f * day, 1e-3);
    }
}

}  // namespace
}  // namespace Tovu::Sky
