/*
 * Gives the tests of resources a world of their own: what they write below "shipped" is found as
 * shipped data and built-in resources, and downloads go to the test's server. A test writes its
 * files first, asks the loader, and turns frames with Await or Settle, since loading and giving
 * back both take some.
 */
#pragma once

#include <filesystem>

#include "common/services/test/ServerFixture.h"
#include "engine/assets/MeshFile.h"
#include "engine/files/ResourceArchive.h"
#include "engine/render/Image.h"
#include "engine/render/Mesh.h"
#include "sky/render/resources/LodResourceLoader.h"

namespace Tovu::Sky {

inline constexpr auto kShipped = ResourceSourceType::StreamingAssetsAssetBundle;
inline constexpr auto kLocal = ResourceSourceType::LocalAssetBundle;

// An application whose resources are those of the test.
class ResourcesTest : public ServerTest {
protected:
    ResourcesTest() {
        // With the slots "Main" and "Night".
        WriteFile("shipped/shaders/Globe.glsl", "uniform sampler2D _MainTex;\nuniform sampler2D _NightTex;\n");
        auto& folders = Engine::Global<Engine::Folders>();
        folders.SetReadOnlyData(data_ / "shipped");
        folders.SetBuiltInResources(data_ / "shipped");
        loader.helper.defaultServerPrefix = server_.Address("");
    }

    // Returns nothing because ASSERT_TRUE leaves the function with a plain return. A failed write
    // ends only this function, and the test goes on.
    void WriteFile(const std::string& path, const std::string& content) const {
        const std::string file = data_ / path;
        std::filesystem::create_directories(std::filesystem::path(file).parent_path());
        ASSERT_TRUE(Engine::Files::Write(file, content, Engine::Files::Flush::Start));
    }

    // A square of that width.
    static std::string MeshArchive(const std::string& name, float size = 1) {
        // The entry bears the name of the archive, with its level: "Default02.pack" holds
        // "Default02.mesh".
        Engine::Mesh mesh;
        mesh.SetRectangle({size, size});
        return Engine::ResourceArchive::Pack({{name + ".mesh", Engine::EncodeMesh(mesh)}});
    }
    static std::string Picture(int width) {
        const auto size = static_cast<std::size_t>(width);
        // Three bytes for each pixel, all 200: a width of 4 takes 48 bytes.
        return Engine::EncodePng({width, width, 3, std::vector<std::uint8_t>(size * size * 3, 200)});
    }
    static std::string TextureArchive(const std::string& name, int width = 4) {
        return Engine::ResourceArchive::Pack({{name + ".png", Picture(width)}});
    }

    // Turns frames until the request is through.
    template <class Work>
    static auto Await(const Work& work) {
        WaitFor([&] { return work->IsCompleted(); });
        EXPECT_TRUE(work->IsCompleted());
        // Null when the load failed. Only the end of the request is checked above, so that a test
        // can also await a failure.
        return work->LoadedResource();
    }

    // What nobody uses any more is given back over some frames.
    static void Settle() {
        // Fewer frames could leave something alive that a test expects to be gone.
        for (int i = 0; i < 6; ++i) Frame();
    }

    // A reference, so the server prefix set above holds for the main loader itself.
    LodResourceLoader& loader = LodResourceLoader::MainLoader();
};

}  // namespace Tovu::Sky
