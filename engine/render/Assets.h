#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/Engine.h"

namespace Engine {

// Pictures and materials that ship with the application, by path without extension: "Textures/Interface/clock@2",
// "Materials/ScrollingText". Each is found once and remembered. A path that is not there gives null without a word, and
// quickly: names are guessed a lot. Global<Assets>().
class Assets {
public:
    std::shared_ptr<Texture> FindTexture(std::string_view path);
    std::shared_ptr<Material> FindMaterial(std::string_view path) const;
    // Materials are made in code. The last part of the path becomes the material's name.
    void AddMaterial(std::string path, std::shared_ptr<Material> material);

    // One white pixel.
    std::shared_ptr<Texture> White();

private:
    std::map<std::string, std::shared_ptr<Texture>, std::less<>> textures_;
    std::map<std::string, std::shared_ptr<Material>, std::less<>> materials_;
    std::shared_ptr<Texture> white_;
};

}  // namespace Engine
