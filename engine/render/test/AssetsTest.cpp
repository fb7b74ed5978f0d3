/*
 * Looks up textures by path in a folder of real files, which SetUp writes anew for each test and
 * names as the built-in resources. One picture is good and one is cut short, so both outcomes of a
 * lookup are covered.
 */
#include "engine/render/Assets.h"

#include <unistd.h>

#include <filesystem>

#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

class AssetsTest : public RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        std::filesystem::create_directories(folder + "/Textures");
        // One white pixel beside a black one without coverage.
        Files::Write(folder + "/Textures/dot@2.png", EncodePng({2, 1, 4, {255, 255, 255, 255, 0, 0, 0, 0}}));
        Files::Write(folder + "/Textures/broken.png", "\x89PNG and no more");
        Global<Folders>().SetBuiltInResources(folder);
    }
    void TearDown() override {
        RenderTest::TearDown();
        Files::DeleteFolder(folder);
    }

    // The process id keeps test runs at the same time apart.
    const std::string folder = testing::TempDir() + "quenvar_assets_" + std::to_string(getpid());
};

TEST_F(AssetsTest, FindsPicturesByPathAndKeepsThem) {
    Assets& assets = Global<Assets>();
    const auto texture = assets.FindTexture("Textures/dot@2");
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->Name(), "dot@2");
    EXPECT_EQ(assets.FindTexture("Textures/dot@2"), texture);
    EXPECT_EQ(assets.FindTexture("Textures/dot"), nullptr);
    EXPECT_EQ(assets.FindTexture("Textures/broken"), nullptr);
    EXPECT_EQ(assets.FindMaterial("Textures/dot@2"), nullptr);
}

TEST_F(AssetsTest, PicturesHaveNoDarkRim) {
    // This point weighs both pixels by half. Red stays 1 only if loading made the uncovered black
    // pixel white; black would give 0.5.
    const Color middle = Global<Assets>().FindTexture("Textures/dot@2")->Sample({0.5f, 0.5f});
    EXPECT_EQ(middle.r, 1);
    EXPECT_FLOAT_EQ(middle.a, 0.5f);
}

}  // namespace
}  // namespace Engine
