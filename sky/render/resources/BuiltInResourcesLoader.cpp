/*
 * Hands out shared built-in meshes, textures and templates by path, at once or through a callback.
 * Both ways use the same id in loads_, so what one of them has read serves the other. A missing
 * resource is logged and comes out as null.
 */
#include "sky/render/resources/BuiltInResourcesLoader.h"

#include "engine/assets/Assets.h"
#include "engine/assets/MeshFile.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"
#include "engine/files/Resources.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Mesh;
using Engine::Template;
using Engine::Texture;

namespace {

template <class T>
std::shared_ptr<T> Read(const std::string& name);

template <>
std::shared_ptr<Mesh> Read(const std::string& name) {
    // A path without a file reaches the decoder as empty content, and a null from the decoder is
    // what ReadOrLog reports.
    return Engine::DecodeMesh(Global<Engine::Resources>().Read(name, "mesh").value_or(""));
}

template <>
std::shared_ptr<Texture> Read(const std::string& name) {
    return Engine::DecodeTexture(Global<Engine::Resources>().Read(name, "png jpg jpeg").value_or(""));
}

template <>
std::shared_ptr<Template> Read(const std::string& name) {
    // The registry keeps its own template; the caller gets a copy that loads_ can share and count.
    const Template* found = Global<Engine::Templates>().Find(name);
    return found ? std::make_shared<Template>(*found) : nullptr;
}

template <class T>
std::shared_ptr<T> ReadOrLog(const std::string& name) {
    auto resource = Read<T>(name);
    if (!resource) Engine::Log::Error("BuiltInResourcesLoader.Load: there is no built-in resource " + name);
    return resource;
}

template <class T>
std::string IdOf(const std::string& name) {
    // With the type in front, a mesh and a texture that are both called "Sky/Dome" get different
    // ids.
    return typeid(T).name() + (":" + name);
}

}  // namespace

template <class T>
std::shared_ptr<T> BuiltInResourcesLoader::Load(const std::string& name) {
    const std::string id = IdOf<T>(name);
    auto resource = std::static_pointer_cast<T>(loads_.Find(id));
    if (!resource) resource = ReadOrLog<T>(name);
    // A resource that was found is held once more too, so that each Load has its own Unload.
    loads_.Hold(id, resource);
    return resource;
}

template <class T>
void BuiltInResourcesLoader::LoadAsync(const std::string& name, std::function<void(std::shared_ptr<T>)> complete) {
    // It refers to the arguments, so Get must call it before returning; the pool task has copies.
    const auto load = [&](const SharedLoads::Complete& loaded) {
        // Templates are functions of the main thread.
        if constexpr (std::is_same_v<T, Template>) return loaded(ReadOrLog<T>(name));
        Global<Engine::ThreadPool>().Run([name, loaded] { loaded(ReadOrLog<T>(name)); });
    };
    loads_.Get(IdOf<T>(name), load, [complete = std::move(complete)](const std::shared_ptr<void>& resource) {
        if (complete) complete(std::static_pointer_cast<T>(resource));
    });
}

// The template bodies stand in this source file, so other files can link only to the types listed
// here. A new type needs a Read of its own as well.
template std::shared_ptr<Mesh> BuiltInResourcesLoader::Load(const std::string&);
template std::shared_ptr<Texture> BuiltInResourcesLoader::Load(const std::string&);
template std::shared_ptr<Template> BuiltInResourcesLoader::Load(const std::string&);
template void BuiltInResourcesLoader::LoadAsync(const std::string&, std::function<void(std::shared_ptr<Mesh>)>);
template void BuiltInResourcesLoader::LoadAsync(const std::string&, std::function<void(std::shared_ptr<Texture>)>);
template void BuiltInResourcesLoader::LoadAsync(const std::string&, std::function<void(std::shared_ptr<Template>)>);

}  // namespace Tovu::Sky
