/*
 * Checks the tiled surface of a globe: how its work is spread over frames, whether its tiles meet
 * in the right places, whether its shaders compile, and when it replaces the ordinary surface.
 * Tile packs are generated into a temporary folder, and each pixel's colour encodes its place on
 * the unit sphere, so a drawn picture can be compared with plain geometry. A pack has to be
 * written before the world that reads it is set up.
 */
#include <limits>

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "mathlib/MathEx.h"
#include "sky/render/test/BodyFixture.h"
#include "sky/render/tiles/HDSurface.h"
#include "sky/render/tiles/TilePack.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::Vector3;
using HiRes::CubeFace;
using MathLib::Vector3D;

// 33 samples make 32 steps, so the first and last lie exactly on the tile's borders and neighbours
// share the same edge colours.
constexpr int kTileSize = 33;

// The colour of a place tells where it is.
Vector3 ColorOf(const Vector3& place) {
    // Moves coordinates from -1..1 to 0..1. The place (1, 0, 0) becomes (1, 0.5, 0.5), which is
    // stored as the bytes 255, 128, 128.
    return place * 0.5f + Vector3{0.5f, 0.5f, 0.5f};
}

// Paints one tile by asking its cube face for the place under each sample. The face's name must be
// one of kCubeFaces, as the result of the search is used without a check.
std::string DrawTile(const HiRes::TilePath& tile) {
    const CubeFace& face = *std::ranges::find(HiRes::kCubeFaces, tile.face, &CubeFace::name);
    Engine::Image image{kTileSize, kTileSize, 3, {}};
    // A face has 2 to the power of level tiles along a side. At level 1 the tile with x = 1 covers
    // u from 0.5 to 1.
    const double side = 1 << tile.level;
    for (int row = 0; row < kTileSize; ++row) {
        for (int column = 0; column < kTileSize; ++column) {
            const double u = (tile.x + static_cast<double>(column) / (kTileSize - 1)) / side;
            const double v = (tile.y + static_cast<double>(row) / (kTileSize - 1)) / side;
            const Vector3 color = ColorOf(face.Place(u, v));
            for (const float part : {color.x, color.y, color.z}) {
                image.pixels.push_back(static_cast<std::uint8_t>(std::lround(part * 255)));
            }
        }
    }
    return Engine::EncodePng(image);
}

// Every type gets the same pictures, since DrawTile knows only the tile's path. Index and data are
// both needed, so failing to write either one fails the test.
void WritePack(const std::string& body, const std::vector<std::string>& types) {
    const std::string path = HiRes::TiledWorld::TileFolder(body);
    std::vector<std::string> faces;
    for (const CubeFace& face : HiRes::kCubeFaces) faces.emplace_back(face.name);
    const auto files = HiRes::TilePack::Make(1, faces, types, DrawTile);
    ASSERT_TRUE(Engine::Files::Write(path + ".index", files.index) && Engine::Files::Write(path + ".data", files.data));
}

class HDSurfaceTest : public BodyTest {
protected:
    void SetUp() override {
        BodyTest::SetUp();
        Dispatcher::Instance();
        // Files that a test keeps go to the temporary folder, so packs of one test do not reach
        // another.
        Global<Engine::Folders>().SetPersistent(folder.Path());
    }

    const Engine::TemporaryFolder folder;
};

// One face's work in each frame: 21 frames for a layer, then the next one.
TEST_F(HDSurfaceTest, FacesChangeOneAFrame) {
    auto& world = Root().AddChild("world").Add<HiRes::TiledWorld>();
    world.Init("earth", 4, 5);
    world.AddLayer({"_MainTex"}, "Surface/PlanetBump", "Ground");
    world.AddLayer({"_MainTex"}, "Surface/PlanetBump", "Clouds");
    const auto changed = [&] {
        int count = 0;
        for (const HiRes::TiledBall* layer : world.Layers()) {
            for (const HiRes::TiledFace* face : layer->Faces()) {
                // A face counts as changed once its mesh has parts.
                if (!face->Object().Get<Engine::MeshRenderer>()->GetMesh().PartEnds().empty()) ++count;
            }
        }
        return count;
    };
    for (int frame = 1; frame <= 42; ++frame) {
        RunFrames(1);
        // After 14 frames of looking and choosing comes one face after the other.
        const int inLayer = (frame - 1) % 21 + 1;
        // Frame 15 gives 1 face and frame 20 all 6. Frame 22 starts the second layer, still at 6,
        // and frame 34 to 36 lead to 5 + 1, 6 + 1 and so on up to 12 at frame 41.
        const int expected = (frame > 21 ? 6 : 0) + std::clamp(inLayer - 14, 0, 6);
        ASSERT_EQ(changed(), expected) << "frame " << frame;
    }
}

// Seen from all sides, each place shows its own colour: all faces stand upright and meet.
TEST_F(HDSurfaceTest, TilesCoverTheWholeGlobe) {
    WritePack("mars", {"_MainTex"});
    auto& world = Root().AddChild("world").Add<HiRes::TiledWorld>();
    world.Init("mars", 1, 5);
    world.AddLayer({"_MainTex"}, "Surface/PlanetBump", "Ground");
    world.SetCommonDrawLevel(1);
    // Keeps the tile shader's own sources for lookup but shows the bare texture, because light or
    // bumps would change the colours that are compared.
    const auto plain = std::make_shared<const Engine::Shader>(
        "Plain",
        Engine::Shader::Find("Surface/Tile")->Source() +
            "#pragma batches off\n#pragma cull back\nuniform sampler2D _MainTex;\nuniform vec4 _MainTexPlace;\n"
            "VARYING vec2 face;\n#ifdef VERTEX\nvoid main() { gl_Position = ToScreen(Position); face = Uv; }\n"
            "#else\nvoid main() { Result = OnTile(_MainTex, _MainTexPlace, face); }\n#endif\n");
    camera->SetPerspective(60);
    camera->SetRange(0.1f, 100);
    // Has to match the camera's 60 degrees, of which this is the half: the viewer decides what is
    // fine enough, the camera draws.
    viewer.tan = std::tan(30 * MathLib::MathEx::Deg2Rad);

    const Vector3D sides[] = {{0, 0, -1},   {1, 0.1, 0}, {-1, 0, 0.1}, {0.1, 1, 0},
                              {0, -1, 0.1}, {1, 1, 1},   {-1, -1, 1},  {1, -1, -1}};
    for (const Vector3D& side : sides) {
        viewer.place = side.Normalized() * 2.4;
        viewer.turn = MathLib::QuaternionD::LookRotation(-side.Normalized());
        // Camera and viewer must stand in the same place, or tiles would be chosen for one side
        // and drawn from another.
        camera->Object().SetLocalPosition(Vector3(viewer.place));
        camera->Object().SetLocalRotation(Engine::Quaternion(viewer.turn));
        // At 21 frames for a layer, 44 frames are two full rounds. They run once for the new side
        // to be taken up and again after loading, so that the faces have changed before the
        // picture is drawn.
        RunFrames(22 * 2);
        RunUntil([&] { return world.IsReady(); });
        RunFrames(22 * 2);
        world.SetShouldRender(true);
        for (const HiRes::TiledFace* face : world.Layers()[0]->Faces()) {
            // Done anew for each side, as the tiles in the lists may have changed with the view.
            for (const auto& tile : face->TileList()) tile->mat->SetShader(plain);
        }
        Draw();
        for (int x = -35; x <= 35; x += 2) {
            for (int y = -35; y <= 35; y += 2) {
                const Engine::Ray ray = camera->ScreenRay({x + kWidth / 2 + 0.5f, y + kHeight / 2 + 0.5f});
                // Meets the ray with the unit sphere. In the middle, from 2.4 away, b is -2.4 and
                // d is 1, so the nearer crossing lies at 2.4 - 1 = 1.4. A ray that misses has a
                // negative d and is skipped with those at the edge.
                const float b = Dot(ray.origin, ray.direction);
                const float d = b * b - Dot(ray.origin, ray.origin) + 1;
                if (d < 0.2f) continue;  // at the edge a pixel covers many places
                const Vector3 expected = ColorOf(ray.At(-b - std::sqrt(d))) * 255;
                const std::uint8_t* p = picture.At(x + kWidth / 2, y + kHeight / 2);
                const Vector3 shown{static_cast<float>(p[0]), static_cast<float>(p[1]), static_cast<float>(p[2])};
                // A difference of 10 in 255 is about 0.08 of the globe's radius, wide enough for
                // filtering and rounding but not for a turned or swapped tile.
                ASSERT_LT(Length(shown - expected), 10) << x << " " << y << " from " << side.ToString();
            }
        }
    }
    world.Object().SetActive(false);
    // Once switched off, each face goes back to a single tile.
    for (const HiRes::TiledFace* face : world.Layers()[0]->Faces()) EXPECT_EQ(face->TileList().size(), 1u);
}

// The same shader draws all grounds, each in the light of its globe.
TEST_F(HDSurfaceTest, ItsShadersCompileForEachWorld) {
    // Static because the listener captures nothing, and cleared because it would outlast a
    // repeated run of the test.
    static std::string errors;
    errors.clear();
    const int listener = Engine::Log::AddListener([](const Engine::Log::Line& line) { errors += line.message; });
    const std::pair<const char*, std::vector<std::string>> shaders[] = {
        {"Surface/PlanetBump", {}},          {"Surface/PlanetBump", {"MOON"}}, {"Surface/PlanetBump", {"CLOUDED"}},
        {"Surface/CloudsOnly", {"CLOUDED"}}, {"Space/Planet", {"EDGE"}},       {"Space/Moon", {"MOON", "EDGE"}},
        {"Space/Earth", {"CLOUDED", "EDGE"}}};
    for (const auto& [name, keywords] : shaders) {
        Engine::Material material(name);
        material.SetKeywords(keywords);
        // Drawn once with the world's own keywords and once more with shadow and post effect
        // added, so both variants are put to use while the listener is in place.
        Global<Engine::Graphics>().DrawQuad({}, material);
        material.EnableKeyword("SHADOW_1");
        material.EnableKeyword("COLOR_POST_EFFECT_ON");
        Global<Engine::Graphics>().DrawQuad({}, material);
    }
    Engine::Log::RemoveListener(listener);
    EXPECT_EQ(errors, "");
}

TEST_F(HDSurfaceTest, TakesOverWhenTheBodyFillsHalfOfTheScreen) {
    // The width of 1080 sets the limit tested below: at 540 pixels the ordinary surface still
    // shows, at 541 the tiles do.
    Global<Engine::Screen>().Set(1080, 1920, 480, {});
    RegisterBodyTemplates();
    const auto earth = SolarConstructor::CreatePlanetObject(3, [](int id) {
        Data::Planet record;
        record.Id = id;
        record.Radius = 6371;
        record.Selectable = true;
        record.Name = id == 3 ? "Earth" : "";
        // All bodies but number 0 have it as their parent, so the chain of parents ends there.
        if (id != 0) record.ParentId = 0;
        return std::optional(record);
    });
    Engine::SceneObject& child = Root().AddChild("body");
    viewer.place = earth->GetPosition(time.Jd(), navigator) + Vector3D{0, 0, -4};
    // Agrees with the viewer, who stands 4 in front of the globe along z.
    child.SetLocalPosition({0, 0, 4});
    auto& body = child.Add<SolarBody>();
    body.surfaceNames = {"BumpCloud"};
    body.Init(*earth, time, "Earth");
    body.SetVisible(true);
    body.SetSurfaceMode("AtlasMode");
    const auto isOrdinary = [&] {
        return body.GetSurface("BumpCloud")->Object().Get<Engine::MeshRenderer>()->IsEnabled();
    };
    // GetSurface gives null until the surface exists, so the waits ask for it before they call
    // tiles.
    const auto tiles = [&] { return body.GetSurface("HD")->Object().GetBelow<HiRes::TiledWorld>(); };
    RunUntil([&] { return body.GetSurface("HD") && tiles(); });

    viewer.pixels = 2000;
    RunFrames(100);
    EXPECT_TRUE(isOrdinary()) << "without tiles";

    body.SetSurfaceMode("");
    // The surface has to be gone before the mode is set again, so that it is built anew and finds
    // the pack written in between.
    RunUntil([&] { return !body.GetSurface("HD"); });
    WritePack("Earth", {"_MainTex", "_BumpTex", "_CloudsTex"});
    body.SetSurfaceMode("AtlasMode");
    RunUntil([&] { return body.GetSurface("HD") && tiles() && tiles()->IsReady(); });
    constexpr float kEndless = std::numeric_limits<float>::infinity();  // from its middle
    const struct {
        float pixels;
        bool isOrdinary;
        int level;
    } sizes[] = {{511, true, 0},   {540, true, 1},       {541, false, 1}, {1535, false, 2},
                 {5000, false, 4}, {kEndless, false, 4}, {100, true, 0}};
    for (const auto& size : sizes) {
        viewer.pixels = size.pixels;
        RunFrames(1);
        EXPECT_EQ(isOrdinary(), size.isOrdinary) << size.pixels;
        EXPECT_EQ(tiles()->Layers()[0]->Faces()[0]->Object().Get<Engine::MeshRenderer>()->IsEnabled(),
                  !size.isOrdinary);
        EXPECT_EQ(tiles()->CommonDrawLevel(), size.level) << size.pixels;
    }

    viewer.pixels = 2000;
    // Holds the level at 1 where 2000 pixels would give 3, which returns as soon as the limit is
    // lifted.
    tiles()->SetDrawLevelLimit(1);
    RunFrames(1);
    EXPECT_EQ(tiles()->CommonDrawLevel(), 1);
    tiles()->ResetDrawLevelLimit();
    RunFrames(1);
    EXPECT_EQ(tiles()->CommonDrawLevel(), 3);
    ASSERT_FALSE(isOrdinary());
    // The size still calls for tiles, so it is leaving the mode that brings the ordinary surface
    // back.
    body.SetSurfaceMode("");
    RunUntil(isOrdinary);
}

}  // namespace
}  // namespace Tovu::Sky
