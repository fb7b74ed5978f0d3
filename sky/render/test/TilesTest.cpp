/*
 * Follows tile pictures from the packed files to the faces that show them. The first tests make
 * packs in memory and look up single tiles by path; TilesTest writes packs to disk and asks the
 * loader for textures. FaceTest builds a whole ball of six faces on a Reader that only notes
 * requests, so a test decides with Arrive when a picture comes and can look at the tiles before
 * and after. Pictures are watched through weak pointers, which shows when the last tile lets go of
 * one. Frame has to run before the effect of an arrival is checked.
 */
#include <map>
#include <set>
#include <sstream>

#include "sky/render/test/ResourcesFixture.h"
#include "sky/render/tiles/TilePack.h"
#include "sky/render/tiles/TileUtils.h"
#include "sky/render/tiles/TiledFace.h"

namespace Tovu::Sky::HiRes {
namespace {

using Engine::Global;
using Engine::Texture;
using TexturePtr = HDImageLoader::TexturePtr;

// A text that counts what is read of it.
class CountedText : public std::stringbuf {
public:
    using std::stringbuf::stringbuf;
    std::streamsize count = 0;

protected:
    std::streamsize xsgetn(char* to, std::streamsize size) override {
        // Counts what was asked for, not what was there. Seeking is not counted, so jumping over
        // entries costs nothing.
        count += size;
        return std::stringbuf::xsgetn(to, size);
    }
};

const std::vector<std::string> kTwoFaces = {"zm", "xp"};
const std::vector<std::string> kTwoTypes = {"_MainTex", "_BumpTex"};

TilePack::Files PackOfNames(int deepest) {
    // The content of each picture is its own path, so a wrong position in the data shows at once
    // as a wrong name.
    return TilePack::Make(deepest, kTwoFaces, kTwoTypes, [](const TilePath& tile) { return tile.ToString(); });
}

TEST(TilePack, FindsATileWithoutReadingTheRest) {
    const TilePack::Files files = PackOfNames(4);
    // The head grows with the names: each takes one byte more than its letters, 3 for "xp" and 9
    // for "_MainTex".
    constexpr std::int64_t kHead = 4 + 4 + 3 + 3 + 4 + 9 + 9;
    // An entry has 16 bytes. Two faces with two types make 4 sets, and levels 0 to 4 have 1 + 4 +
    // 16 + 64 + 256 = 341 tiles.
    ASSERT_EQ(files.index.size(), kHead + 16 * 4 * 341);
    CountedText text(files.index);
    std::istream index(&text);
    const auto tile = TilePack::Find(index, {"", "xp", "_MainTex", 2, 3, 1});
    ASSERT_TRUE(tile);
    EXPECT_EQ(text.count, kHead + 16);
    // Entry 700: the two sets of zm come first, 2 * 341 = 682, then 5 tiles of levels 0 and 1,
    // then 3 * 4 + 1 = 13 within level 2, where y runs fastest.
    EXPECT_EQ(index.tellg(), kHead + 16 * 700 + 16);
    const auto picture =
        files.data.substr(static_cast<std::size_t>(tile->position), static_cast<std::size_t>(tile->size));
    EXPECT_EQ(picture, "/xp/_MainTex/2_3_1.jpeg");
}

TEST(TilePack, KnowsWhatItDoesNotHave) {
    const std::string index = PackOfNames(2).index;
    const struct {
        TilePath tile;
        bool isDamage;
    } cases[] = {{{"", "xp", "_MainTex", 3, 0, 0}, false},  // nothing so fine
                 {{"", "yp", "_MainTex", 0, 0, 0}, true},
                 {{"", "xp", "_CloudsTex", 0, 0, 0}, true},
                 {{"", "xp", "_MainTex", 1, 2, 0}, true}};
    for (const auto& c : cases) {
        std::istringstream file(index);
        const auto found = TilePack::Find(file, c.tile);
        // A level finer than the pack is an ordinary answer, an entry of size 0. An unknown face
        // or type, or an x outside its level, gives no entry at all.
        EXPECT_EQ(!found, c.isDamage) << c.tile.ToString();
        EXPECT_EQ(found.value_or(TilePack::Entry{}).size, 0);
    }
    // The last one of the same name counts.
    std::istringstream twice(TilePack::Make(0, {"zm", "zm"}, {"_MainTex"}, [n = 0](const TilePath&) mutable {
                                 // The first zm gets one byte and the second gets two, so the size
                                 // tells which was found.
                                 return std::string(static_cast<std::size_t>(++n), '-');
                             }).index);
    EXPECT_EQ(TilePack::Find(twice, {"", "zm", "_MainTex", 0, 0, 0})->size, 2);
}

TEST(TilePath, IsReadFromItsEnd) {
    // The pack's own path may hold dots and slashes, since only the last parts are taken for face,
    // type and numbers.
    const auto tile = TilePath::Parse("/data.2/Storage/Moon/xp/_MainTex/2_3_1.jpeg");
    ASSERT_TRUE(tile);
    EXPECT_EQ(tile->pack, "/data.2/Storage/Moon");
    EXPECT_EQ(tile->ToString(), "/data.2/Storage/Moon/xp/_MainTex/2_3_1.jpeg");
    EXPECT_EQ(std::tuple(tile->level, tile->x, tile->y), std::tuple(2, 3, 1));
    // Each has one thing wrong: no text, two numbers, a negative one, four of them, and one too
    // large for an int.
    for (const char* path : {"", "Moon/xp/_MainTex/2_3.jpeg", "Moon/xp/_MainTex/2_-3_1.jpeg", "Moon/xp/T/1_2_3_4.jpeg",
                             "Moon/xp/T/1_2_99999999999.jpeg"}) {
        EXPECT_FALSE(TilePath::Parse(path)) << path;
    }
}

class TilesTest : public ResourcesTest {
protected:
    std::string WritePack(const TilePack::Files& files) const {
        WriteFile("Moon.index", files.index);
        WriteFile("Moon.data", files.data);
        // The path has no ending: the requests put face, type and numbers after it, and the two
        // files differ only in what follows this name.
        return data_ / "Moon";
    }
};

TEST_F(TilesTest, EachRequestEndsWithATextureOrWithNone) {
    const std::string pack = WritePack(TilePack::Make(1, kTwoFaces, kTwoTypes, [](const TilePath& tile) {
        if (tile.face == "xp") return std::string("no picture");
        // Level 1 of zm is stored with no bytes, which means there is no picture and is not an
        // error.
        return tile.level == 0 ? Picture(12) : "";
    }));
    const struct {
        std::string path;
        int width;
        std::string error;
    } cases[] = {
        {pack + "/zm/_MainTex/0_0_0.jpeg", 12, ""},
        {pack + "/zm/_MainTex/1_0_0.jpeg", 0, ""},
        {pack + "/zm/_MainTex/7_0_0.jpeg", 0, ""},
        {pack + "/zm/_CloudsTex/0_0_0.jpeg", 0, "TilePack.Read: cannot read " + pack + "/zm/_CloudsTex/0_0_0.jpeg"},
        {pack + "/xp/_MainTex/0_0_0.jpeg", 0, "HDImageLoader.Load: " + pack + "/xp/_MainTex/0_0_0.jpeg is no picture"},
        {pack + "2/zm/_MainTex/0_0_0.jpeg", 0, "Error file: " + pack + "2.index"},
    };
    HDImageLoader loader;
    for (const auto& c : cases) {
        // Errors pile up over the cases, so only one added by this request may be compared.
        const std::size_t before = log_.Errors().size();
        const auto texture = Answer<TexturePtr>([&](auto done) { loader.Load(c.path, done); });
        EXPECT_EQ(texture ? texture->Width() : 0, c.width) << c.path;
        const auto errors = log_.Errors();
        EXPECT_EQ(errors.size() > before ? errors.back() : "", c.error);
    }
    // The index still promises the whole picture, but the data ends after 3 bytes. The request
    // must still be answered, with no texture.
    std::filesystem::resize_file(pack + ".data", 3);
    EXPECT_FALSE(Answer<TexturePtr>([&](auto done) { loader.Load(cases[0].path, done); }));
}

// Neighbours show the same along their common edge, on one face and from face to face.
TEST(TilePack, ShippedWorldsHaveNoSeams) {
    constexpr int kLevel = 1;
    for (const char* world : {"Earth", "Moon", "Mars"}) {
        std::map<std::tuple<long, long, long>, std::vector<int>> seen;
        for (const CubeFace& face : kCubeFaces) {
            for (int i = 0; i < 4; ++i) {
                const TilePath tile{Engine::Folders::Shipped() + "/Levels/Storage/" + world,
                                    face.name,
                                    "_MainTex",
                                    kLevel,
                                    i / 2,
                                    i % 2};
                const auto picture = Engine::DecodeImage(TilePack::Read(tile).value_or(""));
                ASSERT_TRUE(picture) << tile.ToString();
                const int last = picture->width - 1;
                for (int at = 0; at <= last; ++at) {
                    for (const auto& [x, y] : {std::pair(at, 0), {at, last}, {0, at}, {last, at}}) {
                        // The first and last pixels lie exactly on the edges of the tile, so
                        // neighbours have pixels at the same places.
                        const double step = 1.0 / last;
                        // Level 1 has two tiles to a side, hence the halves. Rounding to a
                        // ten-thousandth lets places worked out from different faces meet under
                        // one key.
                        const auto place = face.Place((tile.x + x * step) / 2, (tile.y + y * step) / 2) * 1e4f;
                        seen[{std::lround(place.x), std::lround(place.y), std::lround(place.z)}].push_back(
                            picture->At(x, y)[1]);
                    }
                }
            }
        }
        double difference = 0;
        double count = 0;
        for (const auto& [place, lights] : seen) {
            const auto [least, most] = std::ranges::minmax(lights);
            difference += most - least;
            count += lights.size() > 1 ? 1 : 0;
        }
        // The 24 tiles have 4 edges each, shared by two: 48 edges with 254 inner places make
        // 12192. If the keys failed to meet, the mean below would rest on too few places.
        EXPECT_GT(count, 6 * 4 * 2 * 254 * 0.95) << world;
        EXPECT_LT(difference / count, 6) << world;
    }
}

TEST(TileUtils, CountsSquaresInTheOrderOfTheirBits) {
    const struct {
        int x;
        int y;
        int index;
    } cases[] = {{0, 0, 0}, {1, 0, 1}, {0, 1, 2}, {2, 0, 4}, {3, 1, 7}, {31, 31, 1023}};
    for (const auto& c : cases) {
        // The bits of x and y alternate, starting with x: 3 is 11 and 1 is 01, which gives 0111,
        // or 7.
        EXPECT_EQ(TileUtils::XYToIndex(c.x, c.y), c.index);
        const auto [x, y] = TileUtils::IndexToXY(c.index);
        EXPECT_EQ(std::tuple(x, y), std::tuple(c.x, c.y));
    }
    EXPECT_EQ(TileUtils::LevelByX(0), 0);
    EXPECT_EQ(TileUtils::LevelByX(3), 2);
    // Level 5 has 33 vertices in a row, one more than its 32 squares, so the square (2, 1) starts
    // at 1 * 33 + 2 = 35 and its other row is 33 further on.
    EXPECT_EQ(TileUtils::GetVerticesByXY(2, 1, 5), (std::array{35, 36, 68, 69}));
}

// The faces of a ball whose pictures come when the test says so.
class FaceTest : public TilesTest {
protected:
    static constexpr int kLevel = 5;

    struct Reader : IImageLoaderImpl {
        std::vector<std::pair<std::string, std::function<void(TexturePtr)>>> asked;

        void LoadImageData(const std::string& path, std::function<void(TexturePtr)> loaded) override {
            // Nothing is answered here; the callback waits until a test calls it.
            asked.emplace_back(path, std::move(loaded));
        }
    };

    std::vector<TiledFace*> MakeFaces() {
        // The shader has to be on disk before Find looks for it.
        WriteFile("shipped/shaders/Tile.glsl", "uniform sampler2D _MainTex;\n");
        layer_.dirName = "Moon";
        layer_.shader = Engine::Shader::Find("Tile");
        layer_.texType = {"_MainTex"};
        std::vector<TiledFace*> faces;
        for (const CubeFace& face : kCubeFaces) {
            faces.push_back(&root_.AddChild("face").Add<TiledFace>());
            faces.back()->Init(layer_, face, kLevel, 1);
        }
        return faces;
    }
    ~FaceTest() override {
        // The faces go, and a frame passes, while layer_ still exists; members are destroyed only
        // after this body.
        root_.Destroy();
        Frame();
    }

    // The picture that is being read arrives; it lives as long as somebody shows it.
    std::weak_ptr<Texture> Arrive(const std::string& name) {
        EXPECT_EQ(reader_->asked.back().first, "Moon/zm/_MainTex/" + name + ".jpeg");
        auto texture = std::make_shared<Texture>(4, 4);
        const std::weak_ptr<Texture> watched = texture;
        // The texture is moved out and the stored callback cleared, so the test itself keeps
        // nothing alive. The next request must not arrive before Frame, or the line below would
        // clear the wrong callback.
        reader_->asked.back().second(std::move(texture));
        reader_->asked.back().second = {};
        Frame();
        return watched;
    }
    static const Texture* Shown(const FaceTile& tile) { return tile.mat->GetTexture("_MainTex").get(); }
    static std::string Names(const TiledFace& face) {
        std::string names;
        for (const auto& tile : face.TileList()) {
            // Level, x and y as single digits: "201" is level 2, x 0, y 1. Numbers above 9 would
            // run together.
            names += std::to_string(tile->level) + std::to_string(tile->x) + std::to_string(tile->y) + " ";
        }
        return names;
    }

    // Owned by the texture manager in layer_. The members below depend on their order: layer_
    // takes this pointer, and MakeFaces uses both layer_ and root_.
    Reader* reader_ = new Reader;
    TileLayer layer_{.textureManager = TileTextureManager(std::unique_ptr<IImageLoaderImpl>(reader_))};
    Engine::SceneObject& root_ = Global<Engine::Scene>().Add("ball");
    std::vector<TiledFace*> faces_ = MakeFaces();
    TiledFace& face_ = *faces_[0];
};

TEST_F(FaceTest, SixFacesCloseTheBall) {
    // Each place on an edge belongs to two faces, each corner to three.
    const auto less = [](const Engine::Vector3& a, const Engine::Vector3& b) {
        // Compares exactly, so vertices on a common edge must be equal to the last bit on both
        // faces, or they count as two places.
        return std::tie(a.x, a.y, a.z) < std::tie(b.x, b.y, b.z);
    };
    std::map<Engine::Vector3, int, decltype(less)> users(less);
    for (const TiledFace* face : faces_) {
        EXPECT_EQ(face->Vertices().size(), 1089u);
        for (const auto& vertex : face->Vertices()) {
            EXPECT_NEAR(Length(vertex), 1, 1e-6);
            ++users[vertex];
        }
    }
    std::map<int, int> count;
    for (const auto& [place, faces] : users) ++count[faces];
    // Of 33 by 33 vertices on a face, 31 by 31 lie inside. The 12 edges have 31 each without their
    // ends, and 8 corners remain: 5766 + 2 * 372 + 3 * 8 is 6 * 1089.
    EXPECT_EQ(count, (std::map<int, int>{{1, 6 * 31 * 31}, {2, 12 * 31}, {3, 8}}));
}

TEST_F(FaceTest, TheTrianglesOfAllTilesCoverTheFaceOnce) {
    face_.GetTile(0, 0, 0);
    face_.FixUpdate();
    const Engine::Mesh& mesh = face_.Object().Get<Engine::MeshRenderer>()->GetMesh();
    // 32 by 32 squares, two triangles each, three indices each.
    EXPECT_EQ(mesh.Triangles().size(), 6144u);
    std::multiset<std::uint32_t> all(mesh.Triangles().begin(), mesh.Triangles().end());

    for (const auto& [x, y] : {std::pair(0, 1), {1, 0}, {1, 1}, {0, 0}}) face_.GetTile(x, y, 1);
    // Makes the tiles above it as well: (2, 1) at level 3 and (1, 0) at level 2, below the (0, 0)
    // of level 1 that is there already.
    face_.GetTile(5, 2, 4);
    face_.GetTile(31, 30, 5);
    face_.FixUpdate();
    const auto count = [&](int x, int y, int level) {
        for (std::size_t i = 0; i < face_.TileList().size(); ++i) {
            if (face_.TileList()[i].get() == face_.FindTile(x, y, level))
                return static_cast<int>(mesh.TrianglesFor(i).count);
        }
        return -1;
    };
    // Its four children cover it wholly, so nothing is left for it to draw.
    EXPECT_EQ(count(0, 0, 0), 0);
    // A tile of level 1 has 16 by 16 squares and gives up the 8 by 8 that its child of level 2
    // covers.
    EXPECT_EQ(count(0, 0, 1), 6 * 256 - 6 * 64);
    EXPECT_EQ(count(5, 2, 4), 24);
    EXPECT_EQ(count(31, 30, 5), 6);
    // Tiles only share out the indices anew: none may be lost or drawn twice.
    EXPECT_EQ(std::multiset<std::uint32_t>(mesh.Triangles().begin(), mesh.Triangles().end()), all);
    // Each tile draws its own square: the corner of (31, 30) is next to the last one of the face.
    EXPECT_EQ(mesh.Triangles()[mesh.TrianglesFor(face_.TileList().size() - 1).first], 31u + 30 * 33);
}

TEST_F(FaceTest, ATileShowsWhatIsAboveItUntilItsOwnPictureComes) {
    FaceTile& small = face_.GetTile(3, 1, 2);
    FaceTile& middle = *face_.FindTile(1, 0, 1);
    FaceTile& large = *face_.FindTile(0, 0, 0);
    EXPECT_FALSE(face_.IsReady());
    // The whole face is read first, although the finest tile was asked for, and it is enough to
    // make the face ready.
    const auto first = Arrive("0_0_0");
    EXPECT_TRUE(face_.IsReady());
    EXPECT_EQ(Shown(small), first.lock().get());
    EXPECT_EQ(small.mat->GetVector("_MainTexPlace"), (Engine::Vector4{1, 1, 0, 0}));

    // The one in the middle has none of its own; what stands below it is the finer one.
    reader_->asked.back().second(nullptr);
    Frame();
    EXPECT_EQ(Shown(middle), first.lock().get());
    const auto own = Arrive("2_3_1");
    EXPECT_EQ(Shown(small), own.lock().get());
    // Level 2 has 4 tiles to a side: for x = 3 the part of the face from 0.75 to 1 becomes 4 *
    // 0.75 - 3 = 0 to 1, and for y = 1 the part from 0.25 to 0.5 does.
    EXPECT_EQ(small.mat->GetVector("_MainTexPlace"), (Engine::Vector4{4, 4, -3, -1}));
    const auto newer = std::make_shared<Texture>(4, 4);
    // A new picture replaces the old one also in the tiles that borrow it, but not where a tile
    // has its own.
    large.SetOwnTexture(newer, 0);
    EXPECT_TRUE(first.expired());
    EXPECT_EQ(Shown(middle), newer.get());
    EXPECT_EQ(Shown(small), own.lock().get());
}

TEST_F(FaceTest, APictureGoesWithTheLastTileThatShowsIt) {
    face_.GetTile(2, 2, 2);
    const auto shared = Arrive("0_0_0");
    face_.FixUpdate();
    for (const int level : {2, 1, 0}) {
        EXPECT_FALSE(shared.expired()) << level;
        // Goes from the finest tile up to the whole face, (2, 2), (1, 1) and (0, 0), each
        // borrowing the same picture until it is removed.
        face_.RemoveTile(*face_.FindTile(level, level, level));
        face_.FixUpdate();
    }
    EXPECT_TRUE(shared.expired());
    EXPECT_TRUE(face_.TileList().empty());
}

TEST_F(FaceTest, CleaningLeavesTheWholeFace) {
    face_.GetTile(1, 1, 1);
    face_.GetTile(0, 1, 2);
    EXPECT_EQ(Names(face_), "000 111 100 201 ");
    face_.RemoveTile(*face_.FindTile(0, 1, 2));
    face_.CleanData();
    EXPECT_EQ(Names(face_), "000 ");
    // The one tile that is left must not point to children that are gone.
    EXPECT_EQ(face_.TileList()[0]->childTileList, (std::array<FaceTile*, 4>{}));
    EXPECT_EQ(face_.Object().Get<Engine::MeshRenderer>()->GetMesh().Triangles().size(), 6144u);
    EXPECT_EQ(log_.Lines(), Texts());
}

TEST_F(FaceTest, OnlyLiveTilesWaitForPictures) {
    for (const int x : {0, 1}) face_.GetTile(x, 0, 1);
    face_.GetTile(2, 0, 2);
    // Waits: gone. Being read: whoever has the same place next gets it.
    face_.RemoveTileImmediately(*face_.FindTile(0, 0, 1));
    // Only one picture is read at a time, so the next request goes out after this one, and it
    // passes over the tile removed above.
    Arrive("0_0_0");
    // Takes its child (2, 0) of level 2 with it.
    face_.RemoveTileImmediately(*face_.FindTile(1, 0, 1));
    EXPECT_EQ(Names(face_), "000 ");
    FaceTile& again = face_.GetTile(1, 0, 1);
    const auto picture = Arrive("1_1_0");
    EXPECT_EQ(Shown(again), picture.lock().get());
    // The whole face and 1_1_0: the tile made again took over the read in progress and did not
    // start a second one.
    EXPECT_EQ(reader_->asked.size(), 2u);

    face_.GetTile(0, 1, 1);
    face_.RemoveTileImmediately(*face_.FindTile(0, 1, 1));
    // The read was under way when its tile went, so the picture comes, but nobody holds it.
    EXPECT_TRUE(Arrive("1_0_1").expired());

    for (const int x : {0, 1}) face_.GetTile(x, 3, 2);
    layer_.textureManager.Stop();
    // Stopping drops the two tiles of level 2 that wait, but the picture of their parent, already
    // being read, still arrives and is shown.
    EXPECT_FALSE(Arrive("1_0_1").expired());
    EXPECT_EQ(reader_->asked.size(), 4u);
}

TEST_F(FaceTest, NobodyHearsOfAPictureOnceItsLoaderIsGone) {
    auto* reader = new Reader;
    auto loader = std::make_unique<HDImageLoader>(std::unique_ptr<IImageLoaderImpl>(reader));
    bool isCalled = false;
    loader->Load("late", [&](const TexturePtr&) { isCalled = true; });
    // A copy, since the reader and its list go with the loader.
    const auto arrive = reader->asked.back().second;
    loader.reset();
    arrive(std::make_shared<Texture>(4, 4));
    Frame();
    EXPECT_FALSE(isCalled);
}

}  // namespace
}  // namespace Tovu::Sky::HiRes
