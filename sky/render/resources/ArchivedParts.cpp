/*
 * Turns entries of a resource archive into meshes, textures and object templates. A template entry
 * is a JSON record that names a builder and lists the assets it needs, and these are unpacked at
 * once, so a lacking one shows before anything is built. Instantiating the template attaches the
 * record and assets as ArchivedParts and then runs the builder, which reads them from there.
 * RegisterArchivedModel() must have run before a template with the builder "Model" is
 * instantiated.
 */
#include "sky/render/resources/ArchivedParts.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "engine/assets/Assets.h"
#include "engine/assets/MeshFile.h"
#include "engine/base/Global.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "sky/render/resources/Unpack.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::Mesh;
using Engine::ResourceArchive;
using Engine::SceneObject;
using Engine::Texture;
using Engine::Vector4;

// Put before the builder's name both when registering and when looking it up, so the two must
// agree.
const std::string kBuilders = "Templates/Archived/";

// Empty when it is missing.
std::string Text(const Json& record, const char* name) {
    // A value that is not a string counts as missing too.
    const auto found = record.is_object() ? record.find(name) : record.end();
    return found != record.end() && found->is_string() ? found->get<std::string>() : "";
}

template <class T>
std::shared_ptr<T> Find(const std::map<std::string, std::shared_ptr<T>>& all, const std::string& name) {
    const auto found = all.find(name);
    return found == all.end() ? nullptr : found->second;
}

// Up to four numbers; those that are missing stay as they are.
Vector4 Numbers(const Json& record, const char* name, Vector4 numbers) {
    // These point into the by-value parameter, so the caller's defaults stay untouched. With
    // defaults of 1, a list of 1 and 0.5 gives 1, 0.5, 1, 1. An entry that is no number leaves its
    // place alone, and a fifth is ignored.
    float* const all[] = {&numbers.x, &numbers.y, &numbers.z, &numbers.w};
    const auto list = record.find(name);
    if (list == record.end() || !list->is_array()) return numbers;
    for (std::size_t i = 0; i < std::min<std::size_t>(list->size(), 4); ++i) {
        if ((*list)[i].is_number()) *all[i] = (*list)[i].get<float>();
    }
    return numbers;
}

// Expects ArchivedParts to be on the object already, with its values set. Makes one child for each
// record in "parts" and skips entries that are no objects.
void BuildModel(SceneObject& object) {
    const ArchivedParts& parts = *object.Get<ArchivedParts>();
    const auto list = parts.values->find("parts");
    if (list == parts.values->end() || !list->is_array()) return;
    for (const Json& record : *list) {
        if (!record.is_object()) continue;
        SceneObject& part = object.AddChild(Text(record, "mesh"));
        const Vector4 place = Numbers(record, "position", {0, 0, 0, 0});
        part.SetLocalPosition({place.x, place.y, place.z});
        auto& renderer = part.Add<Engine::MeshRenderer>();
        // A mesh has to be listed under "meshes" as well, otherwise null is set here.
        renderer.SetMesh(Find(parts.meshes, Text(record, "mesh")));
        // Each part has a material of its own, so its color and texture do not affect the others,
        // while meshes and textures are shared.
        auto material = std::make_shared<Engine::Material>(Text(record, "shader"));
        material->SetName(part.Name());
        if (const auto texture = Find(parts.textures, Text(record, "texture"))) material->SetMainTexture(texture);
        const Vector4 color = Numbers(record, "color", {1, 1, 1, 1});
        material->SetColor("_Color", {color.x, color.y, color.z, color.w});
        renderer.SetMaterial(std::move(material));
    }
}

// False when the archive lacks one of those that the record names.
template <class T>
bool UnpackAll(const ResourceArchive& archive, const Json& record, const char* list,
               std::map<std::string, std::shared_ptr<T>>& all) {
    const auto names = record.find(list);
    // A record without the list needs none of that kind, whereas a list of the wrong type is a
    // failure.
    if (names == record.end()) return true;
    if (!names->is_array()) return false;
    for (const Json& name : *names) {
        if (!name.is_string()) return false;
        auto asset = Unpack<T>(archive, name.get<std::string>());
        // What was unpacked before stays in the map, but the caller gives up the whole template.
        if (!asset) return false;
        all[name.get<std::string>()] = std::move(asset);
    }
    return true;
}

}  // namespace

void RegisterArchivedModel() {
    Global<Engine::Templates>().Replace(kBuilders + "Model", BuildModel);
}

template <>
std::shared_ptr<Mesh> Unpack(const ResourceArchive& archive, const std::string& name) {
    const std::string* content = archive.Find(name);
    return content ? Engine::DecodeMesh(*content) : nullptr;
}

template <>
std::shared_ptr<Texture> Unpack(const ResourceArchive& archive, const std::string& name) {
    const std::string* content = archive.Find(name);
    auto texture = content ? Engine::DecodeTexture(*content) : nullptr;
    if (texture) {
        texture->SetName(name);
        texture->SetWrap(Engine::TextureWrap::RepeatAcross);
    }
    return texture;
}

template <>
std::shared_ptr<Engine::Template> Unpack(const ResourceArchive& archive, const std::string& name) {
    const std::string* text = archive.Find(name);
    const auto record = std::make_shared<const Json>(ParseJson(text ? *text : ""));
    const std::string builder = Text(*record, "builder");
    std::map<std::string, std::shared_ptr<Mesh>> meshes;
    std::map<std::string, std::shared_ptr<Texture>> textures;
    // The builder is tested first: a name can come only from a JSON object, so the lists are then
    // looked up in one.
    if (builder.empty() || !UnpackAll(archive, *record, "meshes", meshes) ||
        !UnpackAll(archive, *record, "textures", textures)) {
        return nullptr;
    }
    // The copies keep the record and assets alive as long as the template, and all objects made
    // from it share them.
    return std::make_shared<Engine::Template>([=](SceneObject& object) {
        auto& parts = object.Add<ArchivedParts>();
        parts.values = record;
        parts.meshes = meshes;
        parts.textures = textures;
        // Looked up at instantiation, so the builder may be registered after unpacking. If it is
        // not found, the object keeps its ArchivedParts but gets no children here.
        if (const Engine::Template* build = Global<Engine::Templates>().Find(kBuilders + builder)) (*build)(object);
    });
}

}  // namespace Tovu::Sky
