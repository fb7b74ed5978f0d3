/*
 * Tells the loader of a solid body where its mesh and maps lie, dresses the loaded material, and
 * writes the shadows that other bodies cast on it. Each ConfigureLoader calls that of its base
 * class first and then overwrites paths and sources, so the most derived choice wins. Once a
 * material has arrived, the loader calls back into LoadingComplete. Shadows are worked out from
 * places relative to the viewer and written to the material.
 */
#include "sky/render/surfaces/SolidSurface.h"

#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/bodies/SmallSolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"
#include "sky/render/surfaces/CastShadow.h"
#include "sky/render/surfaces/Gradient.h"
#include "sky/render/surfaces/Looks.h"
#include "sky/render/surfaces/PathManager.h"

namespace Tovu::Sky {

using Engine::Global;

namespace {

constexpr auto kShipped = ResourceSourceType::StreamingAssetsAssetBundle;
constexpr auto kLocal = ResourceSourceType::LocalAssetBundle;
constexpr const char* kSphere = "Planets/Default";

std::string Join(std::string_view folder, std::string_view name) {
    return PathManager::Join(folder, name);
}

}  // namespace

void SolidSurface::ConfigureLoader() {
    LodResourceLoaderObject& loader = Loader();
    // Both callbacks hold a bare pointer to this surface, so the loader must not call them once
    // the surface is gone.
    loader.NeededLOD = [this] { return Body().Provider().LODNumber(); };
    loader.MaterialLoaded = [this](int level) { LoadingComplete(level); };
    const bool isMoon = Solar().IsMoon();
    // For a planet the path still holds the folder that the template gave it, so "Planets" becomes
    // the folder joined with the tag. A second call would join the tag on once more.
    loader.texturesPath = Join(isMoon ? "Moons" : loader.texturesPath, MainTag());
    const bool hasModel = Solar().ObjectModelType == ModelType::Custom;
    loader.meshPath = hasModel ? Join(isMoon ? "Moons" : "Planets", MainTag()) : kSphere;
}

void SolidSurface::LoadingComplete(int level) {
    // The look goes on before the base class hears of the end of loading, so that what follows
    // there finds a finished material.
    LookOf(MainTag()).Apply(*Material());
    BaseLoadingSurface::LoadingComplete(level);
}

void SolidSurface::WriteShadowsOf(const std::vector<const SolarObject*>& casters,
                                  std::shared_ptr<Engine::Texture> colors) {
    if (!colors) {
        // The black gradient is made when first needed and kept for later frames; callers with
        // colours of their own never cause it to be made.
        if (!darkness_) darkness_ = Gradient::Darkness().ToTexture(true);
        colors = darkness_;
    }
    const double jd = Jd();
    const INavigator& navigator = *SkyCoreBase::Navigator();
    const Vector3D eye = SkyCoreBase::Viewer()->Position();
    // Taking the eye away while the numbers are still doubles keeps the precision that large
    // distances from the origin would cost in floats.
    const auto globe = [&](const SolarObject& object) {
        return CastShadow::Globe{object.GetPosition(jd, navigator) - eye, object.Radius()};
    };
    const CastShadow::Globe sun{Body().Provider().LightPosition() - eye, kSunRadius};
    const CastShadow::Globe body = globe(Solar());
    std::vector<CastShadow> shadows;
    for (const SolarObject* caster : casters) {
        const CastShadow shadow(globe(*caster), sun, body);
        // Casters come in the order of the list, and once kMostShadows have been taken, further
        // ones are dropped. A shadow that misses the body takes up no room.
        if (shadow.Reaches(body) && shadows.size() < kMostShadows) shadows.push_back(shadow);
    }
    // This also runs with an empty list, so a body that has left a shadow gets written as well.
    WriteShadows(shadows, body.place, colors, *Material());
}

void PlanetMoonSurface::UpdateMaterial() {
    SolidSurface::UpdateMaterial();
    // The parent is looked up for the current time and may be null; then no shadow is written.
    const SolarObject* planet = Solar().Parent(Jd());
    if (planet) WriteShadowsOf({planet});
}

void PlanetMoonSurface::ConfigureLoader() {
    SolidSurface::ConfigureLoader();
    const std::string own = Join(Join(Global<PathManager>().SmallSurfacePathPrefix(), "PlanetMoons"), MainTag());
    const bool hasModel = Solar().ObjectModelType == ModelType::Custom;
    // The maps are taken from the moon's own local folder in either case; without a model of its
    // own, just the mesh falls back to the shipped sphere.
    Loader().meshType = hasModel ? kLocal : kShipped;
    Loader().meshPath = hasModel ? own : kSphere;
    Loader().texturesType = kLocal;
    Loader().texturesPath = own;
}

void SmallSurface::ConfigureLoader() {
    SolidSurface::ConfigureLoader();
    const std::string prefix = Global<PathManager>().SmallSurfacePathPrefix();
    const std::string own = Join(Join(prefix, Solar().TypeIdentifier()), MainTag());
    const auto* small = dynamic_cast<const SmallSolarObject*>(&Solar());
    const bool hasModel = Solar().ObjectModelType == ModelType::Custom;
    const bool hasMaps = small && small->TextureType;

    // What has neither shares the rock of its kind.
    const SkyObjectType type = Solar().type();
    std::string common;
    if (type == SkyObjectType::Asteroid || Solar().IsMoon()) common = Join(Join(prefix, "Asteroids"), "Asteroid");
    constexpr double kRound = 200 / 6371.0;  // of what is so large its own weight makes a ball
    // This comes after the choice for asteroids because it replaces it. Radii count in units of
    // 6371 km, so the limit is about 0.0314: an asteroid of 250 km has 0.0392 and takes the
    // dwarf's rock, one of 100 km has 0.0157 and stays an asteroid.
    if (type == SkyObjectType::Dwarf || (type == SkyObjectType::Asteroid && Solar().Radius() > kRound))
        common = Join(Join(prefix, "Dwarfs"), "Dwarf");
    // One model or one map of its own is enough to rule out the shared rock, since shared maps
    // would not fit a foreign mesh, nor the other way round. A kind without a shared rock leaves
    // the path empty and ends up with the sphere.
    const bool isCommon = !hasModel && !hasMaps && !common.empty();

    // Mesh and maps are chosen apart. A body with maps but no model wears them on the shipped
    // sphere; a body with a model but no maps wears the shipped default maps. Source and path must
    // follow the same conditions, or a path would be sought in the wrong place.
    Loader().meshType = hasModel || isCommon ? kLocal : kShipped;
    Loader().meshPath = hasModel ? own : isCommon ? common : kSphere;
    Loader().texturesType = hasMaps || isCommon ? kLocal : kShipped;
    Loader().texturesPath = hasMaps ? own : isCommon ? common : kSphere;
}

void SmallSurface::UpdateTransformation(const Engine::Matrix4x4&) {
    // Without high quality projection nothing is updated here, not even by the base class.
    if (!SkyCoreBase::ProjectionHighQuality()) return;
    // The matrix passed in is ignored; the provider makes one for this object instead.
    SolidSurface::UpdateTransformation(Body().Provider().ModelMatrix(Object()));
}

void CometSurface::ConfigureLoader() {
    SmallSurface::ConfigureLoader();
    const auto& paths = Global<PathManager>();
    const std::string model = Solar().ObjectModelType == ModelType::Custom ? MainTag() : "Default";
    // This replaces the mesh and maps that SmallSurface chose; its call still matters for the
    // callbacks set further up. Comets without a model share the one named "Default", and mesh and
    // maps lie under one path.
    Loader().meshPath = Join(Join(paths.CometSurfacePathPrefix(), Solar().TypeIdentifier()), model);
    Loader().texturesPath = Loader().meshPath;
    Loader().meshType = Loader().texturesType = paths.UseStreamingAssets() ? kShipped : kLocal;
}

}  // namespace Tovu::Sky
