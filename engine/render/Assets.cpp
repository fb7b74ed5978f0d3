#include "engine/render/Assets.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"

namespace Engine {
namespace {

std::string LastPart(std::string_view path) {
    return std::string(path.substr(path.rfind('/') + 1));
}

}  // namespace

std::shared_ptr<Texture> Assets::FindTexture(std::string_view path) {
    const auto known = textures_.find(path);
    if (known != textures_.end()) return known->second;
    const std::string* file = Global<Resources>().Find(path, "png jpg jpeg");
    if (!file) return nullptr;
    std::shared_ptr<Texture> texture;
    if (auto image = DecodeImage(Files::Read(*file).value_or(""))) {
        texture = std::make_shared<Texture>(std::move(*image));
        texture->SetName(LastPart(path));
    } else {
        Log::Error("Assets.FindTexture: " + *file + " is no whole picture");
    }
    return textures_.emplace(path, std::move(texture)).first->second;
}

std::shared_ptr<Material> Assets::FindMaterial(std::string_view path) const {
    const auto found = materials_.find(path);
    return found == materials_.end() ? nullptr : found->second;
}

void Assets::AddMaterial(std::string path, std::shared_ptr<Material> material) {
    material->SetName(LastPart(path));
    materials_.insert_or_assign(std::move(path), std::move(material));
}

std::shared_ptr<Texture> Assets::White() {
    if (!white_) white_ = std::make_shared<Texture>(Image{1, 1, 4, {255, 255, 255, 255}});
    return white_;
}

}  // namespace Engine
