#pragma once

#include <functional>
#include <memory>
#include <string>

#include "sky/render/resources/SharedLoads.h"

namespace Tovu::Sky {

// Meshes, textures and object templates that ship with the application, by path: Global<BuiltInResourcesLoader>(). Each
// is read once however many ask for it. T is Mesh, Texture or Template.
class BuiltInResourcesLoader {
public:
    // At once; null for a path that is not there, which is logged.
    template <class T>
    std::shared_ptr<T> Load(const std::string& name);
    // The same in a later frame, read on another thread.
    template <class T>
    void LoadAsync(const std::string& name, std::function<void(std::shared_ptr<T>)> complete);
    // Whoever got one gives it back.
    void Unload(const std::shared_ptr<void>& resource) { loads_.Release(resource); }

private:
    SharedLoads loads_{"BuiltInResourcesLoader.LoadAsync"};
};

}  // namespace Tovu::Sky
