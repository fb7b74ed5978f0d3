/*
 * Tests the atlas of place names along its whole way: a text list is converted to binary files,
 * loaded, grouped and searched, turned into meshes of letters and shown on a body. The first
 * fixture does its work in a temporary folder, which Convert makes the folder of read-only data.
 * The second builds on it, sets a body before the viewer and counts the letters in the mesh. Most
 * tests of the surface depend on Open having been called first.
 */
#include <cmath>
#include <numbers>
#include <set>

#include "common/foundation/test/LogCapture.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/text/Font.h"
#include "mathlib/MathEx.h"
#include "sky/render/atlas/AtlasProvider.h"
#include "sky/render/atlas/AtlasSurface.h"
#include "sky/render/atlas/LocationConverter.h"
#include "sky/render/atlas/POIMeshBuilderSky.h"
#include "sky/render/test/BodyFixture.h"

namespace Tovu::Sky {
namespace {

namespace Converter = Atlas::LocationConverter;
namespace Files = Engine::Files;
using Atlas::AtlasProvider;
using Atlas::FeatureData;
using Engine::Global;
using Engine::Vector3;

class AtlasTest : public BodyTest {
protected:
    void SetUp() override {
        BodyTest::SetUp();
        Files::MakeFolder(folder / "Atlas");
    }
    Atlas::AtlasData Convert(const std::string& text) {
        Files::Write(folder / "Atlas/world.csv", text);
        Converter::ConvertDataTextToBinary(folder / "Atlas/world");
        // The folder is switched after the conversion, so later loads by the provider find the
        // files made here. A test that does not call Convert reads the data that is shipped.
        Global<Engine::Folders>().SetReadOnlyData(folder.Path());
        return Converter::LoadDataBinary("world");
    }
    static std::string Line(const std::string& name, const char* size = "10",
                            const char* kind = "\"Crater, craters\",AA", const char* status = "Approved") {
        // The fields are name, size, latitude 10, longitude 0, kind with its code, and status,
        // then two empty ones. The kind fills two fields, and its quotes protect the comma inside.
        return "\"" + name + "\"," + size + ",10,0," + kind + ",\"" + status + "\",\"\",\"\",\n";
    }

    const Engine::TemporaryFolder folder;
};

// The first line of the text is the least size to keep, so 9.9 falls out against 10. "Alpha B" and
// "Alpha 7" go because a single letter or digit follows a name that is in the list, while "Alpha
// Bc" and "AlphaXB" stay. Status "Dropped" and code SF are left out too.
TEST_F(AtlasTest, AListKeepsWhatIsLargeApprovedAndNoLetterOfItsNeighbour) {
    const Atlas::AtlasData data =
        Convert("10\n" + Line("Alpha") + Line("Alpha B") + Line("Alpha 7") + Line("Alpha Bc") + Line("AlphaXB") +
                Line("Zeta Š") + Line("Small", "9.9") + Line("Old", "10", "\"Crater, craters\",AA", "Dropped") +
                Line("Moonlet", "10", "\"x\",SF") + Line("Mons Beta", "10", "\"Mons, montes\",MO") +
                Line("Gamma", "10", "\"Crater, pits, chains\",AA") + Line("äther", "10", "\"Site\",LF"));
    std::string list;
    for (const FeatureData& f : data.features) {
        list += data.categories.at(static_cast<std::size_t>(f.kind)).name + ": " + f.name + "\n";
    }
    // Sorted by category and then by name. A category takes the plural of its kind, "Crater,
    // craters" giving "Craters"; the entry with other words but the same code AA joins it, and a
    // kind of one word keeps that word.
    EXPECT_EQ(list,
              "Craters: Alpha\nCraters: Alpha Bc\nCraters: AlphaXB\nCraters: Gamma\nCraters: Zeta Š\n"
              "Montes: Mons Beta\nSite: äther\n");
    EXPECT_EQ(Files::Read(folder / "Atlas/world_cat.txt"), "Craters\nMontes\nSite\n");
    // The name is expected 0.4 degrees south of its listed latitude of 10, although lat itself
    // stays 10, as checked below.
    const float latitude = 9.6f * std::numbers::pi_v<float> / 180;
    EXPECT_NEAR(Length(data.features[0].loc - Vector3{std::cos(latitude), std::sin(latitude), 0}), 0, 1e-6);
    EXPECT_EQ(data.features[0].lat, 10);
    EXPECT_EQ(data.features[0].realSize, 10);
    // Read straight from the file the size to draw is -1; it gets its value when the atlas is
    // loaded with the radius of a planet.
    EXPECT_EQ(data.features[0].drawSize, -1);
}

TEST_F(AtlasTest, ALineThatCannotBeReadEndsTheConversion) {
    // The lines fail in different ways: a size that is no number, too few fields, and a quote that
    // never closes. The good line before them shows that one bad line is enough.
    for (const char* line :
         {"\"Alpha\",wide,10,0,\"x\",AA,\"Approved\",\"\",\"\",\n", "\"Alpha\",10,10\n", "\"Alpha,10\n"}) {
        EXPECT_THROW(Convert("10\n" + Line("Beta") + line), std::runtime_error) << line;
        // A failed conversion must not leave a file of features behind that a later load would
        // take for a whole one.
        EXPECT_FALSE(Files::Exists(folder / "Atlas/world_features.bin")) << line;
    }
}

TEST_F(AtlasTest, FilesThatPromiseTooMuchGiveAnEmptyAtlas) {
    Convert("1\n" + Line("Alpha"));
    const std::string features = *Files::Read(folder / "Atlas/world_features.bin");
    // The first copy gets other bytes at its beginning, the second is cut off after 20 bytes, and
    // the third gets other bytes at its end. The file is written once by Convert and then replaced
    // in each round.
    const std::string damaged[] = {std::string("\xff\xff\xff\x7f", 4) + features.substr(4), features.substr(0, 20),
                                   features.substr(0, features.size() - 4) + std::string("\1\0\0\0", 4)};
    for (const std::string& bytes : damaged) {
        Files::Write(folder / "Atlas/world_features.bin", bytes);
        LogCapture log;
        Atlas::PlanetAtlas atlas;
        atlas.LoadAtlas("world", 1);
        // Categories must be gone as well as features, so that no half of an atlas remains.
        EXPECT_EQ(atlas.FeatureDataCount(), 0);
        EXPECT_EQ(atlas.CategoriesCount(), 0);
    }
}

TEST_F(AtlasTest, ShipsTheMoonAndMars) {
    auto& provider = Global<AtlasProvider>();
    // Before an atlas is loaded there are no sections, and asking for their number is allowed.
    EXPECT_EQ(provider.GetSectionsCount(), 0);
    const struct {
        const char *body, *place;
        float latitude, longitude;
    } places[] = {{"Moon", "Tycho", -43.3f, -11.2f},
                  {"Moon", "Copernicus", 9.6f, -20.1f},
                  {"Mars", "Olympus Mons", 18.7f, -133.8f}};
    for (const auto& p : places) {
        // The radius is in units of 6371 km, so sizes in kilometres are divided by 3185.5 here.
        provider.LoadAtlasForPlanet(p.body, 0.5f);
        const Atlas::PlanetAtlas& atlas = *provider.CurrentAtlas();
        const FeatureData* feature = atlas.GetFeatureDataByName(p.place);
        ASSERT_TRUE(feature) << p.place;
        EXPECT_EQ(feature->lat, p.latitude);
        EXPECT_EQ(feature->lon, p.longitude);
        EXPECT_FLOAT_EQ(feature->drawSize, feature->realSize / (0.5f * 6371));
        EXPECT_EQ(atlas.GetLocationCoordinates(p.place), feature->loc);
    }
    // The atlas of Mars, loaded last, is still the current one. Sections follow the categories by
    // number, and their items together must make up the number of features, or some would be
    // missing from the list.
    int count = 0;
    for (int section = 0; section < provider.GetSectionsCount(); ++section) {
        EXPECT_TRUE(provider.GetAtlasSection(section).isGroup);
        for (int i = 0; i < provider.GetItemsCount(section); ++i) {
            EXPECT_EQ(provider.GetFeatureData(section, i).kind, section);
            ++count;
        }
    }
    EXPECT_EQ(count, provider.CurrentAtlas()->FeatureDataCount());
}

TEST_F(AtlasTest, ASearchFindsTheBeginningsOfWords) {
    Convert("1\n" + Line("Mons Alpha") + Line("Alpha Mons") + Line("Almost"));
    auto& provider = Global<AtlasProvider>();
    // The files are called "world"; the name of the planet is written with a capital.
    provider.LoadAtlasForPlanet("World", 1);
    // 10 km on a radius of 6371 km would make 0.0016, so the size is raised to the least one,
    // 0.005.
    EXPECT_EQ(provider.CurrentAtlas()->GetFeatureDataByName("Almost")->drawSize, 0.005f) << "large enough to be read";
    provider.SetCurrentGroup(0);
    EXPECT_EQ(provider.GroupTitle(), "Craters");
    // "mo" begins a word in "Mons Alpha" and "Alpha Mons" but lies inside "Almost", which is not
    // found. The title of the group gives way while a search is on.
    provider.UpdateSearchResults("mo");
    EXPECT_EQ(provider.GroupTitle(), "");
    ASSERT_EQ(provider.GetItemsCount(0), 2);
    EXPECT_EQ(provider.GetAtlasItem(0, 0).title, "Alpha Mons");
    EXPECT_EQ(provider.GetAtlasItem(0, 1).title, "Mons Alpha");
    EXPECT_FALSE(provider.ShouldOpenGroup());
    provider.UpdateSearchResults("nothing");
    // A search without a hit still has its one section.
    EXPECT_EQ(provider.GetSectionsCount(), 1);
    provider.UpdateSearchResults("");
    // An empty search brings back the whole group of three.
    EXPECT_EQ(provider.GetItemsCount(0), 3);
    EXPECT_TRUE(provider.ShouldOpenGroup());
}

// Longitude and latitude of the corners, in degrees.
Engine::Bounds Spread(const FeatureData& feature) {
    // Turns the corners of a name's mesh into longitude, latitude and distance from the centre, so
    // the bounds tell how far the name spreads over the globe and, in z, how high it floats.
    const auto mesh = Atlas::POIMeshBuilderSky::MakeMesh(feature, Global<Engine::Fonts>().Default(), 40).mesh;
    Engine::Mesh flat;
    std::vector<Vector3> places;
    for (const Vector3& place : mesh->Positions()) {
        const auto at = MathLib::MathEx::DecartToLonLatDeg(MathLib::Vector3D(place));
        places.emplace_back(static_cast<float>(at.lon), static_cast<float>(at.lat), Length(place));
    }
    flat.SetPositions(places);
    return flat.GetBounds();
}

TEST_F(AtlasTest, ANameLiesAroundItsPlace) {
    const auto radians = [](float degrees) { return degrees * std::numbers::pi_v<float> / 180; };
    FeatureData feature{.name = "Mare", .drawSize = 0.4f, .lat = 0, .lon = 30};
    const Engine::Bounds atEquator = Spread(feature);
    EXPECT_NEAR(atEquator.center.x, 30, 0.01);
    EXPECT_NEAR(atEquator.center.y, 0, 0.01);
    // Extents are half widths: a size of 0.4 makes a name 0.2 radians wide, so 0.1 to either side.
    EXPECT_NEAR(radians(atEquator.extents.x), 0.1, 1e-4);
    // On a globe of radius 1 the name floats 0.019 above the ground.
    EXPECT_NEAR(atEquator.center.z, 1.019, 1e-4);
    const auto mesh = Atlas::POIMeshBuilderSky::MakeMesh(feature, Global<Engine::Fonts>().Default(), 40).mesh;
    EXPECT_LT(mesh->Positions().front().z, mesh->Positions().back().z) << "it runs to the east";
    feature.lat = 80;
    const Engine::Bounds farNorth = Spread(feature);
    // Circles of latitude shrink with the cosine, so the same width covers more degrees: at 80
    // degrees about 33 to either side instead of 5.7. The height in latitude stays as it was.
    EXPECT_NEAR(farNorth.extents.x, atEquator.extents.x / std::cos(radians(80)), 0.1);
    EXPECT_NEAR(farNorth.extents.y, atEquator.extents.y, 0.01);
    feature.lat = 90;
    EXPECT_LT(Spread(feature).extents.y, 0.1) << "a name goes no more than half around a pole";
}

// Shows an atlas on a body four units from the viewer. SetSize changes how large the body looks
// without moving it.
class AtlasSurfaceTest : public AtlasTest {
protected:
    // A name has as many triangles as it has letters, twice.
    int Letters() {
        // The frame gives the surface a chance to write its mesh anew after a change of size or
        // view.
        RunFrames(1);
        return surface->Object().Get<Engine::MeshRenderer>()->GetMesh().TriangleCount() / 2;
    }
    void Open(const std::string& list) {
        Convert(list);
        // With a radius of 1000 km the sizes are easy to read: 200 in the list becomes 0.2.
        Global<AtlasProvider>().LoadAtlasForPlanet("world", 1000.0f / 6371);
        // Time stands still, or the body would move away from the place that the viewer is set by.
        time.SetJdSpeed(0);
        const auto world = Planet(4, "World");
        // The member keeps the object alive after this function has returned; the body is given a
        // reference.
        world_ = world;
        viewer.place = world->GetPosition(time.Jd(), navigator) - MathLib::Vector3D{0, 0, 4};
        body = &AddBody(*world, {});
        surface = body->AddSurface("Atlas", false);
        surface->Show();
    }
    void SetSize(float pss) {
        const auto& screen = Global<Engine::Screen>();
        // A size of 1 means twice the longer side of the screen in pixels, so the tests do not
        // depend on the screen.
        viewer.pixels = pss * 2 * static_cast<float>(std::max(screen.Width(), screen.Height()));
    }

    std::shared_ptr<PlanetSolarObject> world_;
    BaseBody* body = nullptr;
    BaseSurface* surface = nullptr;
};

TEST_F(AtlasSurfaceTest, ShowsNamesThatAreNeitherTooSmallNorTooLarge) {
    Open("1\n" + Line("Abc", "200") + Line("De", "190"));
    // At 0.5 the name of 190 km is still too small and the one of 200 km is not, so the limit lies
    // between them. At 1 both show, with 3 and 2 letters, and at 10 both are too large.
    SetSize(0.5f);
    EXPECT_EQ(Letters(), 3);
    SetSize(1);
    EXPECT_EQ(Letters(), 5);
    const auto corners = surface->Object().Get<Engine::MeshRenderer>()->GetMesh().Triangles();
    // Five letters with four corners each make 20 different indices; fewer would mean that names
    // share corners.
    EXPECT_EQ(std::set(corners.begin(), corners.end()).size(), 20u) << "each name has its own letters";
    SetSize(10);
    EXPECT_EQ(Letters(), 0);
}

TEST_F(AtlasSurfaceTest, WritesManyNamesWithinSomeFrames) {
    std::string list = "1\n";
    for (char letter = 'a'; letter <= 'z'; ++letter) list += Line(std::string("X") + letter, "200");
    Open(list);
    SetSize(1);
    // Names are written over several frames, and the surface is not ready until the last one is
    // there. Four frames must do for 26 names of two letters.
    EXPECT_FALSE(surface->IsReady());
    RunFrames(4);
    EXPECT_TRUE(surface->IsReady());
    EXPECT_EQ(Letters(), 2 * 26);
}

// Once the body is much larger than the screen.
TEST_F(AtlasSurfaceTest, ShowsFromNearOnlyNamesInFrontOfTheViewer) {
    Open("1\n" + Line("Abc", "200"));
    RunFrames(1);
    const auto& toScene = surface->Object().LocalToWorld();
    const Vector3 loc = Global<AtlasProvider>().CurrentAtlas()->GetFeatureDataByIndex(0).loc;
    // The direction from the middle of the globe to the name, taken after the first frame so that
    // the turn of the body is included.
    const MathLib::Vector3D up(Normalized(toScene.Point(loc) - toScene.Translation()));
    const MathLib::Vector3D aside = up.Orthogonal().Normalized();
    const struct {
        const char* what;
        MathLib::Vector3D from, look;
        int letters;
    } cases[] = {{"above", up, -up, 3},
                 {"from the other side", -up, up, 0},
                 {"over the horizon", aside, -aside, 0},
                 {"in the back", up, up, 0},
                 {"in the corner of the eye", up, aside - up * 2, 3}};
    for (const auto& c : cases) {
        // Moving the body the opposite way puts the viewer on the side given by "from", four units
        // off, without touching the viewer's place.
        body->Object().SetLocalPosition(Vector3(-c.from * 4));
        viewer.turn = MathLib::QuaternionD::LookRotation(c.look);
        // At 1.9 the name is written from wherever one looks; at 2 the choice by position and view
        // begins. The last case looks about 27 degrees past the name, which still counts as in
        // front.
        SetSize(1.9f);
        EXPECT_EQ(Letters(), 3) << c.what;
        SetSize(2);
        EXPECT_EQ(Letters(), c.letters) << c.what;
    }
}

TEST_F(AtlasSurfaceTest, FadesBeforeItEnds) {
    Open("1\n" + Line("Abc", "200"));
    bool ended = false;
    surface->VisibilityChangeFinished = [&] { ended = true; };
    // After 9 frames the fade must still be running and after 12 it must be over. Hiding takes as
    // long, and the object has to stay active meanwhile, or the names would vanish at once.
    RunFrames(9);
    EXPECT_FALSE(ended);
    RunFrames(3);
    EXPECT_TRUE(ended);
    surface->Hide();
    RunFrames(5);
    EXPECT_TRUE(surface->Object().IsActive());
    RunFrames(7);
    EXPECT_FALSE(surface->Object().IsActive());
}

TEST_F(AtlasSurfaceTest, WorksWithoutAnAtlas) {
    time.SetJdSpeed(0);
    const auto world = Planet(4, "World");
    BaseBody& plain = AddBody(*world, {});
    surface = plain.AddSurface("Atlas", true);
    // No atlas has been loaded, so there is nothing to wait for: the surface is ready before its
    // first frame and its mesh stays empty.
    EXPECT_TRUE(surface->IsReady());
    EXPECT_EQ(Letters(), 0);
}

}  // namespace
}  // namespace Tovu::Sky
