/*
 * Gives an object a material with whole maps and a mesh made in code, over as many calls as the
 * maps need to arrive. The first call makes the material and starts loading, later ones return
 * until the maps are done, and the last one hands everything to the renderer and reports it.
 * Material and list of maps together hold the state: ready means a material and no map under way.
 */
#include "sky/render/surfaces/StandInLoader.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "engine/files/Resources.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "sky/render/surfaces/Shapes.h"

namespace Tovu::Sky {

using Engine::Global;

void StandInLoader::LoadResources() {
    if (IsReady()) return;
    if (!material_) {
        // The last shader of the list is used, so the list must not be empty.
        material_ = std::make_shared<Engine::Material>(shaders.back());
        // Splits folder from name: "Planets/Earth" and the slot "Main" give
        // "Textures/Planets/Main/Earth". Without a slash rfind gives npos, which plus one is 0, so
        // the whole path counts as the name.
        const std::size_t slash = texturesPath.rfind('/') + 1;
        for (const std::string slot : {"Main", "Bump", "CloudsGlossLight"}) {
            const std::string property = "_" + slot + "Tex";
            const std::string path =
                "Textures/" + texturesPath.substr(0, slash) + slot + "/" + texturesPath.substr(slash);
            // A slot without a file, or one the shader does not know, is passed over. If none is
            // left, the checks below pass at once and the first call finishes the work.
            if (!Global<Engine::Resources>().Find(path) || !material_->HasProperty(std::string_view(property)))
                continue;
            maps_.emplace_back(property, Global<Engine::Assets>().Load<Engine::Texture>(path));
        }
    }
    if (!std::ranges::all_of(maps_, [](const auto& map) { return map.second.IsDone(); })) return;
    for (const auto& [property, map] : maps_) {
        // A map can be done and still have no texture; the material then keeps what it has for
        // that property.
        if (!map.Get()) continue;
        map.Get()->SetWrap(Engine::TextureWrap::Repeat);
        map.Get()->SetFilter(Engine::TextureFilter::Trilinear);
        material_->SetTexture(std::string_view(property), map.Get());
    }
    // From here on IsReady() is true, so the textures must have been set by now.
    maps_.clear();

    auto& renderer = Object().GetOrAdd<Engine::MeshRenderer>();
    const bool isRock = texturesPath.starts_with("Asteroids") || texturesPath.starts_with("Comets");
    // The mesh follows from the names in the paths; "Rings" is tested first and so wins over the
    // kind of body.
    renderer.SetMesh(meshPath.ends_with("Rings") ? MakeRing(1.1f, 2.4f)
                     : isRock                    ? MakeRock(96, 7)
                                                 : MakeGlobe(texturesPath.starts_with("Dwarfs") ? 96 : 24));
    renderer.SetMaterial(material_);
    // Without a NeededLOD callback the level reported is 0.
    if (MaterialLoaded) MaterialLoaded(NeededLOD ? NeededLOD() : 0);
}

void StandInLoader::UnloadResources() {
    // Without a material nothing was given to the renderer. After unloading, the next
    // LoadResources starts from the beginning.
    if (!material_) return;
    auto& renderer = Object().GetOrAdd<Engine::MeshRenderer>();
    renderer.SetMaterial(nullptr);
    renderer.SetMesh(nullptr);
    material_.reset();
    maps_.clear();
}

}  // namespace Tovu::Sky
