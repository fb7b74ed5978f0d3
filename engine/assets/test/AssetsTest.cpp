/*
 * Checks how Assets finds and loads pictures, meshes and raw bytes, and whether meshes survive
 * EncodeMesh and DecodeMesh. The fixture writes small files into a temporary folder and makes it
 * the built-in resources, so paths without extension lead there. FindTexture answers at once,
 * while Load and Draw hand out a loading whose result comes from another thread. A test has to
 * wait for IsDone() before it looks at such a result.
 */
#include "engine/assets/Assets.h"

#include <filesystem>
#include <thread>

#include "engine/assets/MeshFile.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"
#include "engine/render/test/RenderFixture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

namespace Engine {
namespace {

class AssetsTest : public RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        std::filesystem::create_directories(folder + "/Textures");
        // One white pixel beside a black one without coverage.
        Files::Write(folder + "/Textures/dot@2.png", EncodePng({2, 1, 4, {255, 255, 255, 255, 0, 0, 0, 0}}));
        // Begins like a PNG and ends there: no picture comes of it, though its bytes can still be
        // loaded.
        Files::Write(folder + "/Textures/broken.png", "\x89PNG and no more");
        Global<Folders>().SetBuiltInResources(folder);
    }
    void TearDown() override {
        RenderTest::TearDown();
        Files::DeleteFolder(folder);
    }

    // The process number keeps test runs at the same time out of each other's folder, which
    // TearDown deletes.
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
}

TEST_F(AssetsTest, PicturesHaveNoDarkRim) {
    // Halfway between the two pixels a plain average would give a red of 0.5. It has to stay 1
    // while the alpha is 0.5, so the black of the pixel without coverage must not count.
    const Color middle = Global<Assets>().FindTexture("Textures/dot@2")->Sample({0.5f, 0.5f});
    EXPECT_EQ(middle.r, 1);
    EXPECT_FLOAT_EQ(middle.a, 0.5f);
}

TEST_F(AssetsTest, LargeThingsComeFromAnotherThread) {
    Assets& assets = Global<Assets>();
    Mesh square;
    square.SetRectangle({2, 2});
    Files::Write(folder + "/square.mesh", EncodeMesh(square));
    Files::Write(folder + "/broken.mesh", EncodeMesh(square).substr(0, 100));
    Global<Resources>() = {};
    const auto await = [](const auto& loading) {
        WaitFor([&] { return loading.IsDone(); });
        return loading.Get();
    };

    Component& owner = Global<Scene>().Add("owner").Add<Component>();
    SceneObject& other = Global<Scene>().Add("other");
    std::string told;
    const auto loading = assets.Load<Texture>("Textures/dot@2");
    EXPECT_FALSE(loading.IsDone());
    loading.Then(&owner, [&](const auto& texture) { told += texture->Name(); });
    // Its owner is destroyed before the result is told, so "gone" must not appear in the text.
    loading.Then(&other.Add<Component>(), [&](const auto&) { told += "gone"; });
    other.Destroy();
    Global<Scene>().Update();
    auto texture = await(loading);
    ASSERT_TRUE(texture);
    EXPECT_EQ(told, "dot@2");
    // One level of 2 by 1 pixels and one of 1 by 1.
    EXPECT_EQ(texture->MipLevels(), 2);
    EXPECT_EQ(assets.Load<Texture>("Textures/dot@2").Get(), texture);

    const auto mesh = await(assets.Load<Mesh>(folder + "/square.mesh"));
    ASSERT_TRUE(mesh);
    EXPECT_EQ(mesh->Triangles(), square.Triangles());
    EXPECT_EQ(mesh->Uv(), square.Uv());
    EXPECT_EQ(await(assets.Load<Mesh>("broken")), nullptr);
    EXPECT_TRUE(assets.Load<Mesh>("missing").IsDone());
    EXPECT_EQ(*await(assets.Load<const std::string>("Textures/broken")), "\x89PNG and no more");

    const auto here = std::this_thread::get_id();
    // The width tells where the function ran: 1 on the thread of the test, 2 on another one.
    const auto drawn =
        await(assets.Draw([here] { return std::make_shared<Texture>(here == std::this_thread::get_id() ? 1 : 2, 1); }));
    ASSERT_TRUE(drawn);
    EXPECT_EQ(drawn->Width(), 2);
}

TEST(MeshFile, KeepsTheParts) {
    Mesh square;
    square.SetRectangle({2, 2});
    // An empty part between two full ones has to survive as well.
    const std::vector<std::vector<std::uint32_t>> parts = {{0, 1, 2}, {}, {2, 1, 3}};
    square.SetParts(parts);
    const auto read = DecodeMesh(EncodeMesh(square));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->PartEnds(), square.PartEnds());
    EXPECT_EQ(read->Triangles(), square.Triangles());
    std::string broken = EncodeMesh(square);
    broken[broken.size() - 4] = 60;
    EXPECT_EQ(DecodeMesh(broken), nullptr);
}

TEST_F(AssetsTest, NobodyKeepsWhatNobodyUses) {
    const auto load = [] { return Global<Assets>().Load<const std::string>("Textures/broken"); };
    // A weak pointer watches the bytes without keeping them alive.
    std::weak_ptr<const std::string> bytes;
    {
        const auto loading = load();
        while (!loading.IsDone()) Global<Scene>().BeginFrame();
        bytes = loading.Get();
        EXPECT_FALSE(bytes.expired());
    }
    // The thread that has read them lets go a moment after it has told.
    EXPECT_TRUE(WaitFor([&] { return bytes.expired(); }));
    // Not done at once: the bytes have to be loaded anew, as nothing kept them.
    EXPECT_FALSE(load().IsDone());
}

}  // namespace
}  // namespace Engine
