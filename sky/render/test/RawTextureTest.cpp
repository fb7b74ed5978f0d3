/*
 * Checks how raw DDS and PVR textures get from bytes to a Texture, from the bottom up. The first
 * tests parse files built in memory: Parse takes the header, then ReadDataLevel takes the pixels
 * of one level from the same stream, so the two must run in that order. The later ones write files
 * to the test's folder or server and ask TextureManager, the resource loader or QLoader for them
 * by a name without its ending. An answer may take some frames, so these tests turn frames before
 * they look.
 */
#include <sstream>

#include "sky/render/test/ResourcesFixture.h"
#include "sky/render/test/TextureFiles.h"
#include "sky/render/textures/DDSImage.h"
#include "sky/render/textures/PVRImage.h"
#include "sky/render/textures/QLoader.h"
#include "sky/render/textures/TextureManager.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::PixelFormat;
using Engine::Texture;
using ManagedLoader::DDSImage;
using ManagedLoader::PVRImage;
using ManagedLoader::TextureLevel;
using TexturePtr = std::shared_ptr<Texture>;

// The reader is made anew for each call, so nothing parsed from one file is left for the next. The
// level that comes back converts to false when it could not be read, which is what the tests of
// bad files look at.
template <class Reader>
TextureLevel Read(const std::string& content, int size, Reader image = {}) {
    std::istringstream file(content);
    image.Parse(file);
    return image.ReadDataLevel(file, size);
}

// The level taken is the largest one no wider than the wanted width, or the first when even that
// is narrower. A width of 1024 halves to 512 at level 1, so 600 gets 512, while 4096 gets the full
// 1024.
TEST(RawReader, ReadsOneLevelAndPassesOverTheLargerOnes) {
    const std::string file = Dds("DXT1", 1024, 1024, 4);
    const struct {
        int wanted;
        int width;
        // The first pixel byte of a level made by Dds is expected to be the number of that level,
        // which shows that the reader skipped the right count of bytes.
        int level;
    } cases[] = {{256, 256, 2}, {1024, 1024, 0}, {4096, 1024, 0}, {600, 512, 1}};
    for (const auto& c : cases) {
        const TextureLevel level = Read<DDSImage>(file, c.wanted);
        EXPECT_EQ(level.width, c.width) << c.wanted;
        EXPECT_EQ(level.height, c.width) << c.wanted;
        EXPECT_EQ(level.format, PixelFormat::Dxt1);
        // DXT1 packs a block of 4 x 4 pixels in 8 bytes, half a byte for each pixel: 256 x 256
        // gives 32768 bytes.
        EXPECT_EQ(level.pixels.size(), static_cast<std::size_t>(c.width * c.width / 2)) << c.wanted;
        EXPECT_EQ(level.pixels.at(0), c.level) << c.wanted;
    }
    // Maps of a globe are twice as wide as high, and those of rings flat.
    EXPECT_EQ(Read<DDSImage>(Dds("DXT5", 1024, 512, 4), 128).height, 64);
    // Width 128 is level 3, where a height of 4 halved three times would be 0. It has to stop at
    // 1, or the level would have no pixels.
    EXPECT_EQ(Read<DDSImage>(Dds("DXT5", 1024, 4, 4), 128).height, 1);
}

TEST(RawReader, TellsTheFormatsOfPhonesApart) {
    const struct {
        std::uint32_t type;
        std::uint32_t alphaMask;
        // Bits for one pixel. At 4 bits a square of 16 takes 128 bytes.
        std::size_t bits;
        PixelFormat format;
    } cases[] = {{13, 0, 4, PixelFormat::PvrtcRgb4},  {25, 1, 4, PixelFormat::PvrtcRgba4},
                 {24, 1, 2, PixelFormat::PvrtcRgba2}, {54, 0, 4, PixelFormat::Etc1},
                 {0x8015, 0, 24, PixelFormat::Rgb24}, {27, 0, 8, PixelFormat::R8}};
    for (const auto& c : cases) {
        const TextureLevel level = Read<PVRImage>(Pvr(c.type, c.alphaMask, 16, c.bits), 16);
        EXPECT_TRUE(level) << c.type;
        EXPECT_EQ(level.format, c.format) << c.type;
    }
}

TEST(RawReader, BelievesAFileNoFurtherThanItsBytesReach) {
    const std::string whole = Dds("DXT1", 64, 64, 1);
    EXPECT_TRUE(Read<DDSImage>(whole, 64));
    // One byte too few is enough to refuse the level; half-filled pixels are not handed on.
    EXPECT_FALSE(Read<DDSImage>(whole.substr(0, whole.size() - 1), 64));
    EXPECT_FALSE(Read<DDSImage>(whole, 32));  // a level that is not there
    EXPECT_FALSE(Read<DDSImage>("DDS", 64));
    EXPECT_FALSE(Read<DDSImage>("no" + whole, 64));
    EXPECT_FALSE(Read<DDSImage>(Dds("DXT3", 64, 64, 1), 64));  // no texture has such pixels
    std::string huge = whole;
    // In a DDS file the height is at byte 12 and the width at byte 16, so both become the largest
    // 32-bit number. The file keeps its length, and a size worked out from these numbers must end
    // in a refusal.
    huge.replace(12, 8, "\xff\xff\xff\xff\xff\xff\xff\xff");
    EXPECT_FALSE(Read<DDSImage>(huge, 64));
    EXPECT_FALSE(Read<PVRImage>(Pvr(99, 0, 16, 4), 16));
}

TEST(RawReader, TakesPixelsWithoutBlocksWhole) {
    std::string file = Dds("    ", 4, 3, 0);
    const std::uint32_t noBlocksOf32Bits[] = {0, 0, 32};
    // These bytes are the flags, the four-letter code and the bits per pixel of the DDS header.
    // The length is passed along because the zeros in them would end a C string at once.
    file.replace(80, sizeof noBlocksOf32Bits, reinterpret_cast<const char*>(noBlocksOf32Bits), sizeof noBlocksOf32Bits);
    // 4 x 3 pixels of 4 bytes are the 48 bytes put behind the header.
    std::istringstream stream(file + std::string(48, 'x'));
    DDSImage image;
    image.Parse(stream);
    EXPECT_EQ(image.ReadData(stream).size(), 48u);
    EXPECT_TRUE(image.ReadData(stream).empty());  // there is no more
}

class RawTextureTest : public ResourcesTest {
protected:
    static TextureManager& Manager() { return Global<TextureManager>(); }
    static TexturePtr Get(const std::string& name, int size) {
        // Makes a plain call out of one with a callback: Answer returns the texture that done was
        // given.
        return Answer<TexturePtr>([&](auto done) { Manager().GetTexture(name, size, done); });
    }
};

TEST_F(RawTextureTest, ReadsAFileOnceForAllWhoAsk) {
    WriteFile("earth.dds", Dds("DXT1", 256, 128, 3));
    const std::string earth = data_ / "earth";
    std::vector<TexturePtr> got;
    // Both requests are made before a frame has turned, so the second finds the first still under
    // way. The same pointer for both shows that they shared one texture, and nothing may be
    // answered from within the call.
    for (int i = 0; i < 2; ++i) Manager().GetTexture(earth, 128, [&](const TexturePtr& t) { got.push_back(t); });
    EXPECT_TRUE(got.empty());
    WaitFor([&] { return got.size() == 2; });
    ASSERT_EQ(got.size(), 2u);
    ASSERT_TRUE(got[0]);
    EXPECT_EQ(got[0], got[1]);
    EXPECT_EQ(got[0]->Width(), 128);
    EXPECT_EQ(got[0]->Height(), 64);

    // Whoever keeps it answers for the file from now on. A callback may ask and count again.
    Manager().AddRef(earth, 128, got[0]);
    // The count is now two. In the callback below it goes to three and back, so two calls of
    // RemoveRef are needed afterwards before the manager lets go.
    Manager().AddRef(earth, 128, got[0]);
    bool isAsked = false;
    Manager().GetTexture(earth, 128, [&](const TexturePtr& texture) {
        Manager().AddRef(earth, 128, texture);
        Manager().GetTexture(earth, 128, [&](const TexturePtr& again) { isAsked = again == texture; });
        Manager().RemoveRef(earth, 128);
    });
    // No frame was turned since the request: a texture that is held is answered within the call,
    // even when the call comes from another callback.
    EXPECT_TRUE(isAsked);
    Manager().RemoveRef(earth, 128);
    EXPECT_TRUE(Manager().GetTextureSimple(earth, 128));
    Manager().RemoveRef(earth, 128);
    // The vector got still owns the texture, so it is the count that decides here and not whether
    // the texture is alive.
    EXPECT_FALSE(Manager().GetTextureSimple(earth, 128));
    EXPECT_EQ(Get(earth, 256)->Width(), 256);
    EXPECT_EQ(Manager().LoadTextureSynch(earth, 64)->Width(), 64);
}

TEST_F(RawTextureTest, AMissingOrBrokenFileHoldsUpNobody) {
    WriteFile("broken.pvr", "PVR");
    WriteFile("good.pvr", Pvr(13, 0, 64, 4));
    std::string got;
    // The name is captured by value because it is gone after its turn of the loop, long before the
    // callback runs.
    for (const std::string name : {"missing", "broken", "good"}) {
        Manager().GetTexture(data_ / name, 64, [&, name](const TexturePtr& t) { got += name + (t ? "+ " : "- "); });
    }
    // The good file was asked for last, so its plus sign ends the wait. The text also shows that
    // the answers came in the order of the requests.
    WaitFor([&] { return got.ends_with("+ "); });
    EXPECT_EQ(got, "missing- broken- good+ ");
}

TEST_F(RawTextureTest, ReadsAFileInThePackageOfTheApplication) {
    WriteFile("app.zip", Engine::ResourceArchive::Pack({{"Levels/Moon.pvr", Pvr(54, 0, 64, 4)}}));
    // What stands behind "!/" is the path within the archive, and the ending .pvr is again left to
    // the manager.
    const std::string package = "jar:file://" + data_ / "app.zip!/Levels/";
    EXPECT_TRUE(Get(package + "Moon", 64));
    EXPECT_FALSE(Get(package + "Sun", 64));
    EXPECT_FALSE(Get("jar:file://nowhere", 64));
}

TEST_F(RawTextureTest, ALoginPageIsNoTexture) {
    const auto load = [&] { return Await(loader.LoadTextureAsync("Io", 0, {}, ResourceSourceType::DownloadableFile)); };
    server_.SetFile("/Io.pvr", "<html>Please log in</html>", "text/html");
    EXPECT_FALSE(load());
    // The same name is asked for again, so the failure before must not be remembered.
    server_.SetFile("/Io.pvr", Pvr(54, 0, 64, 4), "application/octet-stream");
    EXPECT_TRUE(load());
}

TEST_F(RawTextureTest, TheLoaderTakesRawFilesByTheWantedSize) {
    WriteFile("shipped/Levels/Planets/Night/Earth.pvr", Pvr(54, 0, 256, 4));
    const auto load = [&](std::optional<int> lod) {
        return loader.LoadTextureAsync("Planets/Night/Earth", lod, {}, ResourceSourceType::StreamingAssetsFile);
    };
    // Without a level there is no width to ask for, so the request is finished at once, with no
    // frame turned.
    EXPECT_TRUE(load({})->IsCompleted());  // nobody knows which size
    auto fine = Await(load(3));
    ASSERT_TRUE(fine);
    EXPECT_EQ(fine->Asset()->Width(), 256);
    const std::string file = data_ / "shipped/Levels/Planets/Night/Earth";
    // Level 3 asks for a width of 1024 and the file has only 256. The manager keeps the texture
    // under the width that was asked for, so 1024 is also the key to look it up with.
    EXPECT_TRUE(Manager().GetTextureSimple(file, 1024));
    // This was the last owner of the loaded resource. Once it is gone, some frames later, the
    // manager must have dropped its reference too.
    fine.reset();
    Settle();
    EXPECT_FALSE(Manager().GetTextureSimple(file, 1024));
}

TEST_F(RawTextureTest, ADeviceWithoutALibraryReadsNothing) {
    QLoader loader(std::make_unique<NullImpl::QLoaderImpl>());
    EXPECT_TRUE(loader.FileExists("anything"));
    // The optional tells "not answered yet" from "answered with no texture". After the first frame
    // it is still empty, after the second it holds a null pointer.
    std::optional<TexturePtr> got;
    loader.Load({"anything", 64}, [&](const TextureLoadItem&, const TexturePtr& texture) { got = texture; });
    Frame();
    EXPECT_FALSE(got);
    Frame();
    EXPECT_EQ(got, TexturePtr());
    EXPECT_EQ(loader.LoadTextureSynch({"anything", 64}, true), nullptr);

    using namespace PluginFormatConverter;
    // Several numbers may lead to one format, as 33 and 39 both do to ASTC_4x4, so the table can't
    // be turned round.
    const std::pair<int, TextureFormat> formats[] = {{0, TextureFormat::RGBA32},      {45, TextureFormat::RGBA32},
                                                     {6, TextureFormat::RGB565},      {27, TextureFormat::Alpha8},
                                                     {28, TextureFormat::Alpha8},     {24, TextureFormat::ETC_RGB4},
                                                     {39, TextureFormat::ASTC_4x4},   {33, TextureFormat::ASTC_4x4},
                                                     {44, TextureFormat::ASTC_12x12}, {30, TextureFormat::ETC2_RGB}};
    for (const auto& [number, format] : formats) EXPECT_EQ(SceneFormat(number), format) << number;
}

}  // namespace
}  // namespace Tovu::Sky
