/*
 * Checks how a satellite is drawn: as a point or a loaded model, with a tail while time runs fast,
 * faded in and out, and in the place that pass predictions give. The fixture holds one satellite
 * of the Earth, a clock that the tests set by hand and a viewer that travels with the satellite.
 * Frame is the usual path: it moves clock and viewer, runs the scene and only then calls
 * UpdateVisibility. The results are read from which scene objects are active, from the point's
 * material and from the tail's mesh.
 */
#include <cmath>
#include <numbers>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/satellites/passes/PassData.h"

#include "mathlib/MathEx.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/test/PlannerSky.h"
#include "sky/render/test/BodyFixture.h"
#include "sky/render/travellers/SatelliteSceneObject.h"
#include "sky/render/travellers/SatelliteTemplate.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::SceneObject;
using Engine::Vector3;
using MathLib::Vector3D;

// The epoch of these elements lies about two days before the clock's first time, so they count as
// fresh until FadeInAndOut moves now on by 12 days.
constexpr char kLine1[] = "1 25544U 98067A   14020.93268519  .00009878  00000-0  18200-3 0  5082";
constexpr char kLine2[] = "2 25544  51.6498 109.4756 0003572  55.9686 274.8005 15.49815350868473";
constexpr float kFrame = 0.1f;  // seconds

// The two times start equal and part as soon as step is set, because Frame moves jd alone. A step
// of 0 means the present, whatever jd holds.
struct FastClock : ITimeData {
    double now = PlannerSky::Utc(2014, 1, 23);
    double jd = now;
    double step = 0;  // days a frame
    double NowJd() const override { return now; }
    double Jd() const override { return jd; }
    double JdStep() const override { return step; }
    bool NowMode() const override { return step == 0; }
};

struct SatelliteViewer : GlobeViewer {
    // The field tan belongs to half the angle: 0.5 gives 2 * 26.57 = 53.13 degrees.
    double TargetFov(const SkyObject&) const override { return 2 * std::atan(tan) * MathLib::MathEx::Rad2Deg; }
};

class SatellitesTest : public BodyTest {
protected:
    void SetUp() override {
        BodyTest::SetUp();
        viewer.tan = 0.5;
        viewer.cos = 0.8;
        viewer.near = 1e-6;
        host.GetViewer = [this] { return &viewer; };
        Add("Station");
    }
    // Replaces the current satellite and its scene object; the earlier object stays in the scene.
    // The viewer is placed one unit away before Create.
    void Add(const char* model) {
        satellite = std::make_shared<Satellite>(Satellites::RawData{25544, 25544, "1998-067A", kLine1, kLine2}, "ISS",
                                                sky.earth, 10);
        satellite->ModelId = model;
        shown = Root().Instantiate(BuildSatellite, "").Get<SatelliteSceneObject>();
        RunFrames(1);
        viewer.place = satellite->GetPosition(clock.jd, navigator) + Vector3D{0, 0, 1};
        shown->Create(satellite, clock);
        shown->UpdateColors({1, 1, 1}, {1, 1, 1}, {1, 1, 1});
    }
    // Moves the clock on, and the viewer with the satellite.
    void Frame() {
        clock.jd += clock.step;
        // The viewer gets the same shift as the satellite, so the distance between them, and with
        // it the size in pixels, stays as it was. A change made directly to jd is not followed
        // here.
        const Vector3D before = satellite->GetPosition(clock.jd - clock.step, navigator);
        viewer.place += satellite->GetPosition(clock.jd, navigator) - before;
        RunFrames(1);
        shown->UpdateVisibility();
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) Frame();
    }
    float Alpha() const {
        return shown->point->Object().Get<Engine::MeshRenderer>()->SharedMaterial()->GetColor("_Color").a;
    }
    // Stands so far away that the model would have so many pixels.
    void See(double pixels) {
        // The model's width of twice the radius fills radius / (distance * tan) of the picture's
        // height; this is solved for the distance. Twice the pixels need half the distance.
        const double distance = Satellite::SurfaceRadius * viewer.Height() / viewer.tan / pixels;
        viewer.place = satellite->GetPosition(clock.jd, navigator) + Vector3D{0, 0, distance};
        Frame();
    }
    std::string LoadedModel() {
        const auto& loader = *shown->model->Object().Get<TemplateResourceLoaderObject>();
        // Load is asked for again in each round until the loader is ready, so this also works when
        // nothing has been loaded before.
        RunUntil([&] {
            shown->model->Load();
            return loader.IsReady();
        });
        return loader.LodSceneObject()->Name();
    }
    bool ShowsModel() const {
        // Exactly one of model and point may be active; both or neither would fail here, in
        // whichever test asks.
        EXPECT_NE(shown->model->Object().IsActive(), shown->point->Object().IsActive());
        return shown->model->Object().IsActive();
    }

    PlannerSky sky;
    FastClock clock;
    SatelliteViewer viewer;
    std::shared_ptr<Satellite> satellite;
    SatelliteSceneObject* shown = nullptr;
};

TEST_F(SatellitesTest, HaveTheirOwnModelOrTheOneForAll) {
    EXPECT_EQ(LoadedModel(), "Station");
    Add("");
    EXPECT_EQ(LoadedModel(), "Default");
    Add("Lost");
    EXPECT_EQ(LoadedModel(), "Default");
    Add("Telescope");
    shown->model->Load();
    // Loading takes more than the call itself, so Unload below meets a load that is still under
    // way. If that counted as a failure, the last check would get Default.
    EXPECT_FALSE(shown->model->IsReady());
    shown->model->Unload();
    RunUntil([&] { return !shown->model->Object().Get<TemplateResourceLoaderObject>()->IsLoading(); });
    EXPECT_EQ(LoadedModel(), "Telescope") << "a load that was called off has not failed";
}

// The limit is 16 pixels, twice the 8 that PixelSize reports for the point. Above it the model
// shows only once it is loaded; just below it the point returns and the model is unloaded.
TEST_F(SatellitesTest, ShowTheModelFromTwiceThePoint) {
    See(100);
    EXPECT_FALSE(ShowsModel()) << "it is not there yet";
    LoadedModel();
    See(16.001);
    EXPECT_TRUE(ShowsModel());
    EXPECT_NEAR(satellite->PixelSize, 16, 0.01);
    See(15.999);
    EXPECT_FALSE(ShowsModel());
    EXPECT_FALSE(shown->model->IsReady()) << "the memory is free again";
    EXPECT_EQ(satellite->PixelSize, 8);
}

// At one pixel nothing is loaded until the satellite is tracked. Tracking loads the model while
// the point stays visible, and a single frame without tracking frees it again.
TEST_F(SatellitesTest, LoadTheModelOfTheSelectedOneAhead) {
    host.SupportPreloadSelectedObject = [] { return true; };
    See(1);
    RunFrames(20);
    EXPECT_FALSE(shown->model->IsReady());
    viewer.tracked = satellite.get();
    RunUntil([&] {
        Frame();
        return shown->model->IsReady();
    });
    EXPECT_FALSE(ShowsModel());
    viewer.tracked = nullptr;
    Frame();
    EXPECT_FALSE(shown->model->IsReady());
}

// Models are made for a turn of 90 radians, which leaves 116.62 degrees.
TEST_F(SatellitesTest, FlyWithTheBowAheadAndTheKeelDown) {
    shown->model->UpdateTransformation();
    const Engine::Matrix4x4& place = shown->model->Object().LocalToWorld();
    const auto toScene = [&](const Vector3& v) { return Vector3D(place.Direction(v)).Normalized(); };
    const auto at = [&](double jd) { return satellite->LocalPosition(jd); };
    const double second = SkyObjectCalculator::Second;
    // 90 radians are 5156.62 degrees, which is 14 full turns and 116.62 degrees. The direction
    // below takes that turn back about the model's vertical axis.
    const float turn = -116.62f * static_cast<float>(MathLib::MathEx::Deg2Rad);
    // The way flown in one second stands for the direction of flight. The next check wants the
    // model's up to point away from the Earth's middle.
    EXPECT_LT(Vector3D::Angle(toScene({std::sin(turn), 0, std::cos(turn)}), at(clock.jd + second) - at(clock.jd)),
              0.01);
    EXPECT_LT(Vector3D::Angle(toScene({0, 1, 0}), at(clock.jd)), 0.01);
}

TEST_F(SatellitesTest, DrawTheirLastEightPlacesWhileTheClockRunsFast) {
    SceneObject& tail = shown->tail->Object();
    Frames(2);
    EXPECT_FALSE(tail.IsActive());
    clock.step = 10.0 / 86400;
    // More frames than the eight places, so that the oldest ones have already been pushed out.
    Frames(12);
    ASSERT_TRUE(tail.IsActive());
    const auto& drawn = tail.Get<Engine::MeshRenderer>()->GetMesh().Positions();
    ASSERT_EQ(drawn.size(), 4u * 8);
    for (int i = 0; i < 8; ++i) {
        // The Earth moves on, but its satellites keep their tails.
        const Vector3D before = satellite->LocalPosition(clock.jd - (7 - i) * clock.step);
        const Vector3D way = before - satellite->LocalPosition(clock.jd);
        EXPECT_LT(Vector3D::Distance(Vector3D(drawn[static_cast<std::size_t>(4 * i)]), way), 1e-6) << i;
    }
    EXPECT_LT(Length(tail.Position() - shown->Object().Position()), 1e-6);

    viewer.tracked = satellite.get();
    Frame();
    EXPECT_FALSE(tail.IsActive()) << "it would stand before the one that is selected";
    viewer.tracked = nullptr;
    Frame();
    EXPECT_TRUE(tail.IsActive());
    clock.step = 0;
    // The satellite does move by ten seconds here, but with a step of 0 that must not bring the
    // tail back.
    clock.jd += 10.0 / 86400;
    Frame();
    EXPECT_FALSE(tail.IsActive()) << "the clock shows the present";
}

TEST_F(SatellitesTest, FadeInAndOut) {
    Frames(3);
    // The fade grows by 2 a second, 0.2 a frame, and is cubed: three frames give 0.6 and an alpha
    // of 0.216.
    EXPECT_NEAR(Alpha(), std::pow(3 * 2 * kFrame, 3), 1e-5);
    shown->OnPause(false);
    Frame();
    EXPECT_EQ(Alpha(), 1) << "after a pause it is there at once";
    // Unseen for 0.7 seconds it keeps its full alpha; at 0.9 seconds its object is switched off.
    viewer.isVisible = false;
    Frames(7);
    EXPECT_EQ(Alpha(), 1) << "for a while it counts as visible";
    Frames(2);
    EXPECT_FALSE(shown->Object().IsActive());

    viewer.tracked = satellite.get();
    viewer.isVisible = true;
    Global<InfoState>().infoFade = 0.5f;
    Frames(2);
    EXPECT_EQ(Alpha(), 1) << "one that is selected shows at once";
    viewer.tracked = nullptr;
    Frame();
    // With infoFade at 0.5 this comes to 0.0625, while the selected one had an alpha of 1 under
    // the same infoFade.
    EXPECT_NEAR(Alpha(), 0.5f * 0.125f, 1e-5);

    clock.now += 12;  // the elements are too old by then
    Frame();
    EXPECT_FALSE(shown->Object().IsActive());
}

TEST_F(SatellitesTest, AppearInTheirPlaces) {
    viewer.isVisible = false;
    Frames(20);
    ASSERT_FALSE(shown->Object().IsActive());
    // The viewer moves while the object is off, so the matrix from its last visible frame is out
    // of date. UpdateVisibility has to renew it at once, or the first picture would show the old
    // place.
    viewer.place.x += 0.1;
    viewer.tracked = satellite.get();
    shown->UpdateVisibility();
    const auto& material = *shown->point->Object().Get<Engine::MeshRenderer>()->SharedMaterial();
    const Engine::Matrix4x4 first = material.GetMatrix("mvp1");
    RunFrames(1);
    EXPECT_EQ(material.GetMatrix("mvp1"), first);
}

TEST_F(SatellitesTest, StandWhereTheirPassesSay) {
    const PlanetNavigator observer = sky.At(48.85, 2.35);
    const double from = clock.jd;
    const auto passes = SkyObjectCalculator::GetAppearances(*satellite, observer, 5, from, from + 2, 10, 0);
    ASSERT_EQ(passes.size(), 5u);
    for (const Appearance& pass : passes) {
        clock.jd = pass.max;
        See(1);
        // Scene positions count from the viewer, so its place is added before the Earth's is taken
        // away.
        const Vector3D fromEarth =
            viewer.place + Vector3D(shown->Object().Position()) - sky.earth->GetPosition(clock.jd, navigator);
        // Kilometres become Earth radii, and the next line swaps y and z because the sky's axes
        // have y upwards.
        const Vector3D ground =
            Astronomy::Satellites::ToEarthFixed(Satellite::Place(observer)) / Astronomy::AstroConstants::EarthRadiusKM;
        const Vector3D place = observer.PlanetLocalRotation(clock.jd) * Vector3D(ground.x, ground.z, ground.y);
        const double fromZenith = Vector3D::Angle(fromEarth - place, observer.Up(clock.jd));
        // The margin of 0.01 days is about 14 minutes on each side, short against an orbit of some
        // 93 minutes, so just one pass falls into the span.
        const auto seen = CalcPassData(Astronomy::Satellites::Site(Satellite::Place(observer)),
                                       satellite->OrbitAt(from), pass.rise - 0.01, pass.set + 0.01);
        ASSERT_EQ(seen.size(), 1u);
        EXPECT_NEAR(std::numbers::pi / 2 - fromZenith, seen[0].Max->elevation, 1e-3);
    }
}

}  // namespace
}  // namespace Tovu::Sky
