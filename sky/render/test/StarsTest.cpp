/*
 * Checks the drawn stars against the catalogue: their places, sizes, fading, twinkling and trails,
 * the mark on the selected one, the lines of a chosen figure and the star shown as a globe.
 * StarsScript splits the stars over several meshes ordered by brightness, and GetStar leads from a
 * mesh and a quad back to the catalogue's star. The tests set the viewer and the host's functions,
 * run a frame, and then read meshes and materials or measure light in the drawn picture. A change
 * of viewer or clock needs a new frame before Draw can show it.
 */
#include <cmath>

#include "common/foundation/startup/Dispatcher.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/render/test/RenderFixture.h"
#include "engine/scene/test/Frames.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/frames/ITimeData.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/model/test/StillViewer.h"
#include "sky/render/stars/ConstellationLines.h"
#include "sky/render/stars/StarSurface.h"
#include "sky/render/stars/StarsScript.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Initializer::ServiceInitializer;
using MathLib::QuaternionD;
using MathLib::Vector3D;

// The scene has the axes of the sky.
struct StarEye : StillViewer {
    // Set apart from tan: the trails depend on this value in degrees, while tan decides the scale
    // of the drawn picture.
    float universalFieldOfView = 0;
    float UniversalFieldOfView() const override { return universalFieldOfView; }
    using StillViewer::AstroToScene;
    Engine::Quaternion AstroToScene(const QuaternionD& rotation, bool) const override {
        return Engine::Quaternion(rotation);
    }
};

class StarsTest : public Engine::RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        Dispatcher::Instance();
        Global<Engine::Folders>().KeepAllIn(folder / "own");
        // Half the picture's height covers about 2.9 degrees, so that one pixel is a small angle
        // when places are compared.
        viewer.tan = 0.05;
        host.GetViewer = [this] { return &viewer; };
        ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(std::make_shared<SkyObjectsDataProvider>());
        RegisterStarTemplate();
    }
    static StarsScript& AddStars() {
        return *Global<Engine::Templates>().Instantiate("Templates/Stars", Root())->Get<StarsScript>();
    }
    static void NextFrame() {
        Global<Engine::Scene>().BeginFrame();
        Global<Engine::Scene>().Update();
    }
    // Where the light near a place is on average, in pixels from the middle of the picture; nowhere without light.
    Vector3D MiddleOfLight(const Vector3D& place) {
        Draw();
        Vector3D sum;
        double light = 0;
        for (int y = 0; y < kHeight; ++y) {
            for (int x = 0; x < kWidth; ++x) {
                // Pixel centres lie at half numbers, and the origin is the middle of the picture.
                const Vector3D here(x + 0.5 - kWidth / 2.0, y + 0.5 - kHeight / 2.0, 0);
                // Other stars may stand in the picture; beyond 6 pixels their light is left out.
                if (Vector3D::Distance(here, place) > 6) continue;
                sum += here * picture.At(x, y)[1];
                light += picture.At(x, y)[1];
            }
        }
        // Without light this is 0 / 0. No comparison holds for the result, so the caller's
        // EXPECT_LT fails instead of taking the middle for a hit.
        return sum / light;
    }

    Engine::TemporaryFolder folder;
    StarEye viewer;
    SkyHost host;
};

TEST_F(StarsTest, DrawsTheBrightestStarsWhereTheModelHasThem) {
    StarsScript& stars = AddStars();
    // Set before the parameters, since the picture's brightness is what this test measures.
    stars.exposure = StarsScript::kBesideGlobe;
    stars.SetStarParameters(1, 0);
    for (int quad = 0; quad < 20; ++quad) {
        const auto star = stars.GetStar(0, quad);
        ASSERT_TRUE(star);
        // Somewhere beside the middle, and turned.
        viewer.turn = QuaternionD::LookRotation(star->Direction()) * QuaternionD::EulerDeg(1.1, -1.7, 20.0 * quad);
        NextFrame();
        const Vector3D seen = viewer.turn.Inverse() * star->Direction();
        // Perspective: dividing by z gives the tangent, and tan belongs to half the height, which
        // makes kHeight / 2 / tan pixels for each unit.
        const Vector3D expected = Vector3D(seen.x, seen.y, 0) * (kHeight / 2.0 / viewer.tan / seen.z);
        EXPECT_LT(Vector3D::Distance(MiddleOfLight(expected), expected), 1) << star->name << " " << star->id;
    }
}

// The files are made from the database, and must be made again with it.
TEST_F(StarsTest, HasEveryStarOfTheCatalogueInItsPlace) {
    StarsScript& stars = AddStars();
    const auto isThere = [](const StarMesh* part) {
        return !part->Object().Get<Engine::MeshRenderer>()->GetMesh().IsEmpty();
    };
    // The meshes are filled over time, so nothing may be counted before each of them has content.
    ASSERT_TRUE(Engine::WaitFor([&] { return std::ranges::all_of(stars.stars, isThere); }));
    // Lower than the magnitude of the first star. It is carried over from mesh to mesh, so the
    // order by brightness must also hold across their borders.
    float before = -2;
    int count = 0;
    for (int m = 0; m < static_cast<int>(stars.stars.size()); ++m) {
        const Engine::Mesh& mesh =
            stars.stars[static_cast<std::size_t>(m)]->Object().Get<Engine::MeshRenderer>()->GetMesh();
        count += mesh.VertexCount() / 4;
        // Every 997th star is enough for place and magnitude; the number of stars is compared in
        // full below.
        for (int quad = 0; quad < mesh.VertexCount() / 4; quad += 997) {
            const auto star = stars.GetStar(m, quad);
            ASSERT_TRUE(star);
            // Four vertices make one star, all counted in the order of the quads.
            const auto vertex = static_cast<std::size_t>(4 * quad);
            EXPECT_LT(Vector3D::Angle(star->Direction(), Vector3D(mesh.Positions()[vertex])), 1e-6);
            EXPECT_NEAR(mesh.Uv()[vertex].x, star->Magnitude(), 0.001);
            EXPECT_GE(star->Magnitude(), before);
            before = star->Magnitude();
        }
    }
    // Proves that the mesh files and the database belong together: a star missing from either
    // changes one of the two numbers.
    EXPECT_EQ(count, SQLite::SQLiteConnection(Global<Engine::Folders>().ReadOnlyData() + "/catalogs/sky_objects.sqlite")
                         .ExecuteScalar<int>("SELECT count(*) FROM star"));
}

TEST_F(StarsTest, HasTheSameStarsInEachFrameOfEqualRuns) {
    // With a fixed step the loading must not depend on how fast the files arrive: mesh i is empty
    // before frame i and filled after it. The first mesh is not examined.
    Global<Engine::Clock>().SetFixedStep(0.1);
    const StarsScript& stars = AddStars();
    for (std::size_t i = 1; i < stars.stars.size(); ++i) {
        const auto& renderer = *stars.stars[i]->Object().Get<Engine::MeshRenderer>();
        EXPECT_TRUE(renderer.GetMesh().IsEmpty()) << i;
        Engine::RunFrames(1);
        EXPECT_FALSE(renderer.GetMesh().IsEmpty()) << i;
    }
}

TEST_F(StarsTest, ShowsMoreTheDarkerTheSkyAndTheLongerTheLens) {
    StarsScript& stars = AddStars();
    // Radii are those of the first four meshes. The cases run on one object, so the last one also
    // shows that the meshes the third one switched on go off again.
    constexpr struct {
        float magnitude, scale;
        float radius[4];
        float limit;
    } kCases[] = {
        {0, 0, {0, 0, 0, 0}, 10},
        {1, 0, {12, 12, 0, 0}, 0},
        {1, 1, {280, 280, 256, 232}, -20},
        {2, 0, {30, 30, 0, 0}, -5.157f},
    };
    for (const auto& c : kCases) {
        stars.SetStarParameters(c.magnitude, c.scale);
        for (int i = 0; i < 4; ++i) {
            const StarMesh& mesh = *stars.stars[static_cast<std::size_t>(i)];
            // The first two meshes stay active even at radius 0; the fainter ones are switched off
            // there.
            const bool isShown = i < 2 || c.radius[i] > 0;
            EXPECT_NEAR(stars.RadiusScale(i, c.magnitude, c.scale), c.radius[i], 0.001);
            // The fainter meshes keep a scale of at least 4, even while they are hidden and their
            // radius is 0.
            EXPECT_NEAR(mesh.scale, i < 2 ? c.radius[i] : std::max(c.radius[i], 4.0f), 0.001);
            EXPECT_EQ(mesh.Object().IsActive(), isShown);
            EXPECT_NEAR(mesh.limit, c.limit, 0.001);
        }
    }
}

TEST_F(StarsTest, FaintOnesAppearInTheirPlaces) {
    StarsScript& stars = AddStars();
    stars.SetStarParameters(1, 0);
    viewer.turn = QuaternionD::EulerDeg(0, 50, 0);
    NextFrame();
    // The third mesh was off while the viewer turned, so its matrix is old. It has to get the
    // current one when it is switched on, without waiting for a frame.
    stars.SetStarParameters(1, 1);
    EXPECT_EQ(stars.stars[2]->material->GetMatrix("mvp1"), stars.stars[0]->material->GetMatrix("mvp1"));
}

TEST_F(StarsTest, BrightOnesStayWithTheirConstellation) {
    StarsScript& stars = AddStars();
    auto& info = Global<InfoState>();
    Global<RenderShared>().starFade = 0.2f;
    info.infoFade = 0.7f;
    // Normally the bright stars follow starFade, 0.2 here. While the information is about a
    // constellation they follow infoFade, 0.7, and so fade together with it.
    for (const bool isTold : {false, true}) {
        if (isTold) info.skyObject = std::make_shared<Constellation>();
        NextFrame();
        EXPECT_EQ(stars.stars[0]->material->GetFloat("_Alpha"), isTold ? 0.7f : 0.2f);
    }
}

TEST_F(StarsTest, LeavesOutWhatTheIndexPutsNowhere) {
    const auto addStars = [&](const std::vector<std::int32_t>& index) -> StarsScript& {
        std::string content(reinterpret_cast<const char*>(index.data()), index.size() * sizeof index[0]);
        // The content ends in two bytes that do not make a whole entry of four.
        Engine::Files::Write(folder / "shipped/catalogs/StarsIndex.bin", content + "ab");
        // Added as a bare component, without the template the other tests use.
        return Root().AddChild("stars").Add<StarsScript>();
    };
    auto& folders = Global<Engine::Folders>();
    const std::string database = "/catalogs/sky_objects.sqlite";
    std::filesystem::create_directories(folder / "shipped/catalogs");
    // The database is still needed, so it is linked into the new folder. This takes the target
    // from ReadOnlyData before SetBuiltInResources puts the test's folder in its place.
    std::filesystem::create_symlink(folders.ReadOnlyData() + database, folder / "shipped" + database);
    folders.SetBuiltInResources(folder / "shipped");

    // The position in the index is the star's id, and the value is mesh * 16384 + quad. So 0x4001
    // puts star 1 into mesh 1 at quad 1, and 5 puts star 3 into mesh 0 at quad 5. Star 2 would go
    // to mesh 9, and -1 stands for no place.
    const StarsScript& stars = addStars({-1, 0x4001, 9 * 16384, 5});
    ASSERT_TRUE(stars.GetStar(1, 1));
    EXPECT_EQ(stars.GetStar(1, 1)->id, 1);
    EXPECT_EQ(stars.GetStar(0, 5)->id, 3);
    // Meshes and quads outside the index must give no star, including a negative mesh and a quad
    // larger than 16383, which would run into the next mesh's numbers.
    for (const auto& [mesh, quad] : {std::pair(0, 0), {9, 0}, {-1, 5}, {0, 24930}}) {
        EXPECT_FALSE(stars.GetStar(mesh, quad)) << mesh;
    }
    EXPECT_EQ(stars.StarVisualRadius(Star()), 0);

    const StarsScript& none = addStars({});
    EXPECT_FALSE(none.GetStar(0, 0));
    EXPECT_EQ(none.StarVisualRadius(Star()), 0);
}

TEST_F(StarsTest, TellsHowLargeAStarIsDrawn) {
    StarsScript& stars = AddStars();
    stars.SetStarParameters(1, 0.25);
    // Of the largest ones, of one in the bright meshes, and of all others.
    EXPECT_EQ(stars.StarVisualRadius(*stars.GetStar(0, 0)), 32);
    EXPECT_EQ(stars.StarVisualRadius(*stars.GetStar(2, 0)), stars.stars[2]->scale);
    Star unknown;
    // An id far beyond the index still gets a radius, so a star that is in none of the meshes can
    // be handled like the others.
    unknown.id = 1 << 30;
    EXPECT_GT(stars.StarVisualRadius(unknown), 0);
    EXPECT_EQ(StarsScript::MinSelectionRadius(), 0.75f * StarsScript::MinRadius());
}

TEST_F(StarsTest, TwinklesOnlyWhereItIsWanted) {
    StarsScript& stars = AddStars();
    stars.exposure = StarsScript::kBesideGlobe;
    stars.SetStarParameters(1, 0);
    viewer.turn = QuaternionD::LookRotation(stars.GetStar(0, 60)->Direction());
    bool twinkles = false;
    // Declared after twinkles, so that it is gone before the variable its function refers to.
    SkyHost host;
    host.SupportStarTwinkle = [&] { return twinkles; };
    Global<Engine::Clock>().SetFixedStep(0.5);
    const auto light = [&] {
        Global<Engine::Clock>().NextFrame();
        NextFrame();
        return Draw().At(kWidth / 2, kHeight / 2)[1];
    };
    const int still = light();
    EXPECT_GT(still, 25);
    // The clock has moved on by half a second, but without twinkling the picture must be the same
    // to the last digit.
    EXPECT_EQ(light(), still);
    twinkles = true;
    const int before = light();
    EXPECT_NE(light(), before);
    twinkles = false;
    EXPECT_EQ(light(), still);
}

// --- Trails

struct Exposure : Initializer::Service, ITimeData {
    // Only the step drives the trails in these tests; the time itself stands still and is never
    // the present.
    double step = 0;
    double NowJd() const override { return 0; }
    double Jd() const override { return 0; }
    double JdStep() const override { return step; }
    bool NowMode() const override { return false; }
};

TEST_F(StarsTest, LeavesTrailsWhileTheSkyTurnsFast) {
    const auto time = std::make_shared<Exposure>();
    ServiceInitializer::RegisterInstance<ITimeData>(Initializer::ServiceRef(time));
    host.SupportStarTrails = [] { return true; };
    StarsScript& stars = AddStars();
    const auto angleAfter = [&](double step, float fieldOfView, int frames) {
        time->step = step;
        viewer.universalFieldOfView = fieldOfView;
        for (int i = 0; i < frames; ++i) NextFrame();
        return stars.trails->TailAngle();
    };
    // 0.01 days turn the sky by 3.6 degrees. The tail aims at half of that, 1.8, against the
    // direction of the step, and covers a twentieth of the way in a frame.
    EXPECT_FLOAT_EQ(angleAfter(0.01, 45, 1), -0.09f) << "a twentieth of half of 3.6 degrees";
    // After 300 frames what is left of the way is 0.95 to the power of 300, too little to be seen
    // in a float.
    EXPECT_FLOAT_EQ(angleAfter(0.01, 45, 300), -1.8f);
    // Half of a full turn would be 180 degrees; the tail is limited to 4 on either side.
    EXPECT_FLOAT_EQ(angleAfter(1, 60, 300), -4);
    EXPECT_FLOAT_EQ(angleAfter(-1, 60, 300), 4);
    EXPECT_TRUE(stars.trails->Object().IsActive());
    EXPECT_EQ(angleAfter(1, 30, 300), 0) << "a long lens follows the stars";
    EXPECT_FALSE(stars.trails->Object().IsActive());
    viewer.tracked = stars.GetStar(0, 0).get();
    // The tail is at 0 from the check before, and one frame would be enough to draw it out. With a
    // tracked star it stays there.
    EXPECT_EQ(angleAfter(1, 60, 1), 0);
}

TEST_F(StarsTest, DrawsTrailsAroundThePoleFromWhereTheStarsWere) {
    const auto time = std::make_shared<Exposure>();
    ServiceInitializer::RegisterInstance<ITimeData>(Initializer::ServiceRef(time));
    host.SupportStarTrails = [] { return true; };
    StarsScript& stars = AddStars();
    stars.SetStarParameters(1, 0);
    // A turn of 4 degrees a frame; half of it is below the limit, so the trail gets its full
    // length.
    time->step = 4 / 360.0;
    viewer.universalFieldOfView = 60;
    // Half the height is now about 8.5 degrees, so that points beyond both ends of the trail are
    // still in the picture.
    viewer.tan = 0.15;
    for (const int quad : {1, 3, 4}) {  // Canopus, Rigil Kentaurus, Vega
        const auto star = stars.GetStar(0, quad);
        const std::string& name = star->name;
        const auto after = [&](double degrees) {
            // Fifteen degrees are one hour of right ascension. The declination stays the same,
            // which makes the way a circle around the pole.
            return SkyUtils::RaDecToWorld(star->Ra() + degrees / 15, star->Dec());
        };
        // Looks at the middle of the trail, which reaches from 0 to 4 degrees.
        viewer.turn = QuaternionD::LookRotation(after(2));
        // Gives the tail time to reach its length, since it grows by a part of the way in each
        // frame.
        for (int i = 0; i < 300; ++i) NextFrame();
        Draw();
        const auto lightAt = [&](double degrees) {
            const Vector3D seen = viewer.turn.Inverse() * after(degrees);
            const double scale = kHeight / 2.0 / viewer.tan / seen.z;
            return picture.At(static_cast<int>(kWidth / 2.0 + seen.x * scale),
                              static_cast<int>(kHeight / 2.0 + seen.y * scale))[1];
        };
        // Just inside both ends there must be light, and 1.5 degrees outside them it must be gone,
        // so length and direction are both tested.
        for (const double on : {0.1, 1.0, 2.0, 3.0, 3.9}) EXPECT_GT(lightAt(on), 100) << name << " " << on;
        for (const double off : {-1.5, 5.5}) EXPECT_LT(lightAt(off), 50) << name << " " << off;
    }
}

// --- The selected star

TEST_F(StarsTest, MarksTheSelectedStar) {
    StarsScript& stars = AddStars();
    stars.SetStarParameters(1, 0);
    const auto& renderer = *stars.starSelectedScript->Object().Get<Engine::MeshRenderer>();
    const SkyObject* selected = nullptr;
    SkyHost host;
    host.GetSelectedObject = [&] { return selected; };
    NextFrame();
    EXPECT_FALSE(renderer.IsEnabled());

    Star star;
    const struct { float magnitude, reach; } cases[] = {{2.5f, 7.9f}, {6, 1}, {-1, 16}};
    for (const auto& c : cases) {
        // The same object serves for all cases; the new id is what CurrentStar has to follow.
        ++star.id;
        star.SetMagnitude(c.magnitude);
        star.SetRaDec(6, 10.0f * static_cast<float>(star.id));
        selected = &star;
        NextFrame();
        EXPECT_TRUE(renderer.IsEnabled());
        EXPECT_EQ(stars.starSelectedScript->CurrentStar(), star.id);
        EXPECT_NEAR(renderer.GetMesh().Uv2()[3].x, c.reach, 0.01) << c.magnitude;
        // The viewer turns only now, so a second frame is needed before the mark can be found in
        // the middle of the picture. The clock moves on by half a second for it.
        viewer.turn = QuaternionD::LookRotation(star.Direction());
        Global<Engine::Clock>().SetFixedStep(0.5);
        Global<Engine::Clock>().NextFrame();
        NextFrame();
        Draw();
        int ring = 0;  // the brightest on the way from the middle to the right
        for (int x = 4; x < 24; ++x) ring = std::max<int>(ring, picture.At(kWidth / 2 + x, kHeight / 2)[0]);
        EXPECT_GT(ring, 8) << c.magnitude;
    }
    // A selected object that is not a star must switch the mark off, even directly after a star
    // had it.
    const Constellation other;
    selected = &other;
    NextFrame();
    EXPECT_FALSE(renderer.IsEnabled());
}

// --- A star as a globe

TEST_F(StarsTest, AStarGlowsOnlyWithItsGlobe) {
    RegisterStarSurfaceTemplate();
    auto& star = *Global<Engine::Templates>().Instantiate("Templates/StarSurface", Root())->Get<StarSurface>();
    NextFrame();
    EXPECT_FALSE(star.Object().IsActive()) << "it waits until somebody comes near";
    star.Object().SetActive(true);
    // Active but without its resources it must not leave any light in the picture.
    EXPECT_EQ(Draw().At(kWidth / 2, kHeight / 2)[0], 0);
    star.LoadResources();
    // Loading runs in the background, so the star becomes ready some time after the call.
    ASSERT_TRUE(Engine::WaitFor([&] { return star.IsReady(); }));
    star.UnloadResources();
    EXPECT_TRUE(star.IsReady()) << "while it shows it keeps what it has";
    star.Object().SetActive(false);
    // Unloading works only once the object is off; the same call had no effect while it was
    // active.
    star.UnloadResources();
    EXPECT_FALSE(star.IsReady());
}

// As a view does that moves to and fro between two of them.
TEST_F(StarsTest, AFigureThatIsChosenAgainLightsUpFromWhereItFades) {
    Global<Engine::Clock>().SetFixedStep(0.01);
    auto& lines = Root().AddChild("Lines").Add<ConstellationLines>();
    lines.stars = &AddStars();
    const auto strength = [&](float figure) {
        // x is the figure chosen now, y the one before, and z the blend from y to x. A figure's
        // strength is therefore z when it is x and 1 - z when it is y.
        const auto chosen = lines.Object().Get<Engine::MeshRenderer>()->SharedMaterial()->GetVector("_Chosen");
        return std::lerp(chosen.y == figure ? 1.0f : 0.0f, chosen.x == figure ? 1.0f : 0.0f, chosen.z);
    };
    lines.Choose(1);
    Engine::RunFrames(50);
    EXPECT_EQ(strength(1), 1);
    lines.Choose(2);
    // 0.2 seconds leave the change half done, with both figures partly lit.
    Engine::RunFrames(20);
    const float left = strength(1);
    EXPECT_NEAR(left, 0.5, 0.3);
    lines.Choose(1);
    Engine::RunFrames(1);
    // Choosing figure 1 again must go on from what was left of it. Starting the blend at 0 would
    // make it go dark for a moment.
    EXPECT_NEAR(strength(1), left, 0.1);
    Engine::RunFrames(50);
    EXPECT_EQ(strength(1), 1);
}

TEST(StarSurface, HasMoreDetailTheLargerItIs) {
    const struct {
        float pixels;
        // Each level doubles the pixels, starting from 32, and is rounded: 100 / 32 is 3.1, or
        // 1.64 doublings, which gives level 2. Below 32 it stays 0, and from 512 on it stays 4.
        int level;
    } cases[] = {{0.8f, 0}, {32, 0}, {64, 1}, {100, 2}, {128, 2}, {256, 3}, {512, 4}, {3000, 4}, {1e9f, 4}};
    for (const auto& c : cases) EXPECT_EQ(StarSurface::LevelOf(c.pixels), c.level) << c.pixels;
    const std::vector<std::string> shaders{"A", "", "C", ""};
    // A level takes the nearest shader at or below it: 1 still gets A, and 9 lies past the end of
    // the list and gets C.
    for (const auto& [level, shader] : {std::pair(0, "A"), {1, "A"}, {2, "C"}, {3, "C"}, {9, "C"}}) {
        EXPECT_EQ(StarSurface::ResourcesByLOD(level, shaders), shader);
    }
    EXPECT_EQ(StarSurface::ResourcesByLOD(2, {"", "", ""}), "");
}

}  // namespace
}  // namespace Tovu::Sky
