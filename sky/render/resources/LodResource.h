#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/Engine.h"
#include "engine/scene/SceneObject.h"
#include "sky/render/resources/LodResourceLoaderHelper.h"

namespace Tovu::Sky {

template <class T>
constexpr ResourceKind kKindOf = ResourceKind::None;
template <>
inline constexpr ResourceKind kKindOf<Engine::Mesh> = ResourceKind::Mesh;
template <>
inline constexpr ResourceKind kKindOf<Engine::Texture> = ResourceKind::Texture;
template <>
inline constexpr ResourceKind kKindOf<Engine::Material> = ResourceKind::Material;
template <>
inline constexpr ResourceKind kKindOf<Engine::Template> = ResourceKind::SceneObject;

// What all handles have in common, whatever they hold.
class LodResourceBase {
public:
    using Release = std::function<void()>;

    LodResourceBase(std::string name, std::optional<int> lod, Release release)
        : name_(std::move(name)), lod_(lod), release_(std::move(release)) {}
    LodResourceBase(const LodResourceBase&) = delete;
    virtual ~LodResourceBase();

    const std::string& Name() const { return name_; }
    std::optional<int> Lod() const { return lod_; }

    // Gives the asset back, once; so does the end of the handle, on any thread. The work itself is done on the main
    // thread in a later frame.
    virtual void Dispose();

private:
    std::string name_;
    std::optional<int> lod_;
    Release release_;
};

// The handle of a loaded asset, with the name and level that it stands for. T is Mesh, Texture, Material or Template.
template <class T>
class LodResource : public LodResourceBase {
public:
    using Children = std::vector<std::shared_ptr<LodResourceBase>>;

    // `release` gives the asset back to where it came from. A material has its textures as children.
    LodResource(std::shared_ptr<T> asset, std::string name, std::optional<int> lod, Release release,
                Children children = {})
        : LodResourceBase(std::move(name), lod, std::move(release)),
          asset_(std::move(asset)),
          children_(std::move(children)) {}

    // Null once it is given back.
    const std::shared_ptr<T>& Asset() const { return asset_; }

    void Dispose() override {
        for (const auto& child : std::exchange(children_, {})) {
            if (child) child->Dispose();
        }
        LodResourceBase::Dispose();
        asset_.reset();
    }

private:
    std::shared_ptr<T> asset_;
    Children children_;
};

template <class T>
using LodPtr = std::shared_ptr<LodResource<T>>;

// Both belong to whoever asked for them.
struct LodMeshAndMaterial {
    LodPtr<Engine::Mesh> lodMesh;
    LodPtr<Engine::Material> lodMaterial;
};

}  // namespace Tovu::Sky
