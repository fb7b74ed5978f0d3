/*
 * Gives a test its own resource folder, so that it decides which pictures exist and in which
 * sizes. SetUp builds the folder with the real shaders and points the engine to it, Ship adds
 * pictures, and TearDown removes it all.
 */
#pragma once

#include <unistd.h>

#include <filesystem>

#include "common/interface/test/InterfaceFixture.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/render/Image.h"

namespace Tovu::Interface {

// An interface with shipped pictures of its own.
class SpriteFixture : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        std::filesystem::create_directories(folder + "/Textures/Interface");
        // This copies the files of the folder itself and does not go down into subfolders.
        std::filesystem::copy(Engine::Folders::Shipped() + "/shaders", folder + "/shaders");
        Engine::Global<Engine::Folders>().SetBuiltInResources(folder);
    }
    void TearDown() override {
        InterfaceTest::TearDown();
        Engine::Files::DeleteFolder(folder);
    }

    // White; before the first question for any picture.
    void Ship(const std::string& name, int width, int height) const {
        const std::size_t bytes = static_cast<std::size_t>(width * height) * 4;
        Engine::Files::Write(folder + "/Textures/Interface/" + name + ".png",
                             Engine::EncodePng({width, height, 4, std::vector<std::uint8_t>(bytes, 255)}));
    }

    // The process id keeps apart tests that run at the same time in separate processes.
    const std::string folder = testing::TempDir() + "quenvar_sprites_" + std::to_string(getpid());
};

}  // namespace Tovu::Interface
