#include "sky/render/surfaces/StandInLoader.h"

#include <algorithm>
#include <atomic>

#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/render/Image.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"
#include "sky/render/surfaces/Globe.h"

namespace Tovu::Sky {

struct StandInLoader::Map {
    std::string property;
    std::string file;
    std::shared_ptr<Engine::Texture> texture;
    std::atomic<bool> isDone = false;

    void Read() {
        if (const auto image = Engine::DecodeImage(Engine::Files::Read(file).value_or(""))) {
            const auto format = image->channels == 1   ? Engine::PixelFormat::R8
                                : image->channels == 3 ? Engine::PixelFormat::Rgb24
                                                       : Engine::PixelFormat::Rgba32;
            texture = std::make_shared<Engine::Texture>(image->width, image->height, format, true);
            texture->SetPixels(image->pixels);
            texture->ComputeMipLevels();
            texture->SetWrap(Engine::TextureWrap::Repeat);
            texture->SetFilter(Engine::TextureFilter::Trilinear);
        }
        isDone = true;
    }
};

void StandInLoader::LoadResources() {
    if (IsReady()) return;
    if (!material_) {
        material_ = std::make_shared<Engine::Material>(shaders.back());
        const std::size_t slash = texturesPath.rfind('/') + 1;
        for (const std::string slot : {"Main", "Night", "Clouds", "Bump", "CloudsGlossLight", "Shadow"}) {
            const std::string property = "_" + slot + "Tex";
            const std::string path =
                "Textures/" + texturesPath.substr(0, slash) + slot + "/" + texturesPath.substr(slash);
            const std::string* file = Engine::Global<Engine::Resources>().Find(path, "png jpg");
            if (!file || !material_->HasProperty(std::string_view(property))) continue;
            const auto map = std::make_shared<Map>();
            map->property = property;
            map->file = *file;
            maps_.push_back(map);
            Engine::Global<Engine::ThreadPool>().Run([map] { map->Read(); });
        }
    }
    if (!std::ranges::all_of(maps_, [](const auto& map) { return map->isDone.load(); })) return;
    for (const auto& map : maps_) material_->SetTexture(std::string_view(map->property), map->texture);
    maps_.clear();

    auto& renderer = Object().GetOrAdd<Engine::MeshRenderer>();
    static const auto globe = MakeGlobe(24);
    renderer.SetMesh(meshPath.ends_with("Rings") ? MakeRing(1.1f, 2.4f) : globe);
    renderer.SetMaterial(material_);
    if (MaterialLoaded) MaterialLoaded(NeededLOD ? NeededLOD() : 0);
}

void StandInLoader::UnloadResources() {
    if (!material_) return;
    auto& renderer = Object().GetOrAdd<Engine::MeshRenderer>();
    renderer.SetMaterial(nullptr);
    renderer.SetMesh(nullptr);
    material_.reset();
    maps_.clear();
}

}  // namespace Tovu::Sky
