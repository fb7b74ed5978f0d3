/*
 * Checks that pictures load from paths, file addresses, the web, bundles and built-in resources,
 * and that failures arrive as an empty texture. Requests are given a callback that notes the size
 * of the picture under a name, and the tests run frames until enough names have answered. Pictures
 * are made on the spot in a single colour, so size and red value are enough to recognise them.
 */
#include "common/services/server/TextureLoader.h"

#include "common/foundation/test/Fixture.h"
#include "engine/base/Screen.h"
#include "engine/files/Files.h"
#include "engine/net/test/LocalServer.h"
#include "engine/render/Image.h"

namespace Tovu {
namespace {

using Engine::Image;
using Engine::LocalServer;
using Engine::Texture;
using Engine::Files::Write;

class TextureLoaderTest : public ServicesTest {
protected:
    // A picture of one colour.
    static std::string Png(int width, int height, std::uint8_t red) {
        // Three channels mean three bytes a pixel, and the loop adds exactly width times height of
        // them.
        Image image{width, height, 3, {}};
        for (int i = 0; i < width * height; ++i) image.pixels.insert(image.pixels.end(), {red, 0, 0});
        return EncodePng(image);
    }

    // The answer in a few words.
    static std::string Show(const std::shared_ptr<Texture>& texture) {
        return texture ? std::to_string(texture->Width()) + "x" + std::to_string(texture->Height()) : "none";
    }
    TextureLoader::Complete Answer(const std::string& name) {
        // Appending instead of assigning makes a second answer visible: a picture reported twice
        // would read "7x27x2".
        return [this, name](const std::shared_ptr<Texture>& texture) { answers_[name] += Show(texture); };
    }
    // Counts names and not calls, so each request in a test needs a name of its own.
    void WaitForAnswers(std::size_t count) {
        WaitFor([&] { return answers_.size() >= count; });
    }

    std::map<std::string, std::string> answers_;
};

TEST_F(TextureLoaderTest, PicturesComeFromFilesAndFromTheWeb) {
    // Gives three kinds of reply: a 404, a success whose body is no picture, and a real picture
    // for any other path.
    const LocalServer server([](const LocalServer::Request& request) {
        if (request.line.find("/missing") != std::string::npos) return LocalServer::Answer("404 Not Found", "", "");
        if (request.line.find("/text") != std::string::npos) return LocalServer::Answer("200 OK", "", "no picture");
        return LocalServer::Answer("200 OK", "", Png(5, 3, 255));
    });
    const std::string file = data_ / "a picture.png";
    ASSERT_TRUE(Write(file, Png(7, 2, 255)));
    TextureLoader::LoadTexture(data_ / "missing.png", Answer("no file"));
    EXPECT_EQ(answers_["no file"], "none");  // at once

    TextureLoader::LoadTexture(file, Answer("file"));
    TextureLoader::LoadTexture("file://" + file, Answer("address of a file"));
    TextureLoader::LoadTextureDirect(server.Address("/"), Answer("web"));
    TextureLoader::LoadTextureDirect(server.Address("/missing"), Answer("404"));
    TextureLoader::LoadTextureDirect(server.Address("/text"), Answer("text"));
    // Only the absent file has answered so far; the five requests since then must not call back
    // before frames run.
    EXPECT_EQ(answers_.size(), 1u);
    WaitForAnswers(6);
    EXPECT_EQ(answers_, (std::map<std::string, std::string>{{"no file", "none"},
                                                            {"file", "7x2"},
                                                            {"address of a file", "7x2"},
                                                            {"web", "5x3"},
                                                            {"404", "none"},
                                                            {"text", "none"}}));
}

// The picture of 1000 by 400 keeps its proportions. For a screen 100 high it shrinks to a quarter,
// 250 by 100, and with a limit of 50 to an eighth, 125 by 50. A limit of 400 changes nothing, as
// the screen's own limit is lower.
TEST_F(TextureLoaderTest, PicturesAreNoLargerThanTheScreenNeeds) {
    Engine::Global<Engine::Screen>().Set(60, 100, 160, {});
    ASSERT_TRUE(Write(data_ / "large.png", Png(1000, 400, 255)));
    TextureLoader::LoadTexture(data_ / "large.png", Answer("the screen"));
    TextureLoader::LoadTexture(data_ / "large.png", Answer("a thumbnail"), 50);
    TextureLoader::LoadTexture(data_ / "large.png", Answer("more than the screen"), 400);
    WaitForAnswers(3);
    EXPECT_EQ(answers_,
              (std::map<std::string, std::string>{
                  {"the screen", "250x100"}, {"a thumbnail", "125x50"}, {"more than the screen", "250x100"}}));
}

// The callback gets neither texture nor archive. It appends like the others, so a second call
// would give "nonenone" and fail.
TEST_F(TextureLoaderTest, ABundleThatIsNoneAnswersOnce) {
    ASSERT_TRUE(Write(data_ / "bundle", "no archive"));
    TextureLoader::LoadTextureFromBundle(data_ / "bundle", "star", [this](const auto& texture, const auto& archive) {
        answers_["bundle"] += Show(texture) + (archive ? " with an archive" : "");
    });
    WaitForAnswers(1);
    EXPECT_EQ(answers_["bundle"], "none");
}

// The files count upwards in size, star0 being 1 by 1 and star3 8 by 8, while levels count
// downwards from the largest. Level 0 is therefore star3 with red 30, and level 3 is star0 with
// red 0. The distinct reds prove that each level was read from its file and not scaled down from
// the largest.
TEST_F(TextureLoaderTest, EachLevelHasAPictureOfItsOwn) {
    ASSERT_TRUE(Engine::Files::MakeFolder(data_ / "resources"));
    for (int i = 0; i < 4; ++i) {
        const auto red = static_cast<std::uint8_t>(i * 10);
        ASSERT_TRUE(Write(data_ / ("resources/star" + std::to_string(i) + ".png"), Png(1 << i, 1 << i, red)));
    }
    Engine::Global<Engine::Folders>().SetBuiltInResources(data_ / "resources");
    const auto texture = TextureLoader::LoadMipMapedTexture("star");
    ASSERT_EQ(Show(texture), "8x8");
    for (int level = 0; level < 4; ++level) EXPECT_EQ(texture->Pixels(level)[0], 30 - level * 10);
    // A name without any files gives null directly, as this loader returns its texture instead of
    // calling back.
    EXPECT_EQ(TextureLoader::LoadMipMapedTexture("moon"), nullptr);
}

}  // namespace
}  // namespace Tovu
