/*
 * Builds the scene objects for constellations and deep-sky objects from code and sets how bright
 * the latter appear. RegisterDeepSkyTemplates stores the builders under names; AddDeepSpaceObject
 * picks one by the provider's record, instantiates it and fills in its object, time, tag and
 * light. Registration has to come first, since templates are found by name.
 */
#include "sky/render/deepsky/DeepSkyTemplates.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "common/foundation/device/PixelScale.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "sky/render/deepsky/ConstellationSceneObject.h"
#include "sky/render/deepsky/DeepSpaceModelSceneObject.h"
#include "sky/render/deepsky/TomographySceneObject.h"
#include "sky/render/stars/StarsScript.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::SceneObject;

// Behind all bodies, before the stars.
constexpr int kQueue = 1100;
// Pictures show so much around an object, in its diameters.
constexpr float kPictureWidth = 1.5f;

Engine::MeshRenderer& AddBody(SceneObject& object, const char* shader) {
    auto& renderer = object.Add<Engine::MeshRenderer>();
    auto material = std::make_shared<Engine::Material>(shader);
    material->SetQueue(kQueue);
    renderer.SetMaterial(std::move(material));
    return renderer;
}

Engine::MeshRenderer& AddPlate(SceneObject& object, float width, const char* shader) {
    auto& renderer = AddBody(object, shader);
    renderer.GetMesh().SetRectangle({width, width});
    return renderer;
}

template <class Kind>
Kind& AddKind(SceneObject& object) {
    auto& kind = object.Add<Kind>();
    // The point has a child of its own, which leaves the renderer on the object itself to the body
    // that the callers add.
    kind.point = &AddPlate(object.AddChild("Point"), 2, "Space/Spot");
    return kind;
}

void BuildPicture(SceneObject& object) {
    AddKind<DeepSpaceImageSceneObject>(object);
    AddPlate(object, kPictureWidth, "Space/Nebula");
}

template <class Kind>
void BuildCloud(SceneObject& object) {
    AddKind<Kind>(object);
    AddBody(object, "Space/StarCloud");
}

void BuildTomography(SceneObject& object) {
    auto& nebula = AddKind<TomographySceneObject>(object);
    AddPlate(object, kPictureWidth, "Space/Nebula");
    SceneObject& eye = object.AddChild("Camera");
    // The camera's object and the plate below start inactive; the nebula gets pointers to both.
    eye.SetActive(false);
    eye.Add<Engine::Camera>().SetDepth(-10);
    nebula.tomographyCamera = &eye.Add<TomographyCamera>();
    SceneObject& plate = object.AddChild("InfoBody");
    plate.SetActive(false);
    nebula.infoBody = &AddPlate(plate, kPictureWidth, "Space/TomographyView");
}

void BuildConstellation(SceneObject& object) {
    auto& constellation = object.Add<ConstellationSceneObject>();
    SceneObject& plate = object.AddChild("Image");
    // Stays inactive until ConstellationSceneObject::SetImageLodMesh gives it a mesh, as AddBody
    // adds none.
    plate.SetActive(false);
    constellation.image = &AddBody(plate, "Space/Drawing");
    constellation.image->SharedMaterial()->SetFloat("_Point", PixelScale(1));
}

// What an eye sees of a nebula: as far as its surface stands out from the sky of a dark place. Clusters are seen by
// their stars.
double GlowOf(const DeepSpaceObject& object) {
    if (DeepSpaceObject::GlobalTypeOf(object.DeepSpaceType) == DeepSpaceObject::GlobalType::Cluster) return 0;
    constexpr double kSky = 12.9;   // magnitudes for a square arcminute, 21.8 for a square arcsecond
    constexpr double kLeast = 0.3;  // of the sky's light
    constexpr double kMiddle = 0.1;
    // Half the diameter in arcminutes, from degrees, to match the unit of kSky.
    const double radius = 30 * object.AngularDiameter();
    // Spreads the light over the disc: magnitude 4 over one degree has a radius of 30 and an area
    // of about 2827, which gives 4 + 8.63 = 12.63 for a square arcminute.
    const double surface = object.Magnitude() + 2.5 * std::log10(std::numbers::pi * radius * radius);
    // For a surface of 12.63 the ratio to the sky is about 1.28, which leaves 0.1 * 0.98, or about
    // 0.1. From about 14.2 on, the result is 0. A diameter of 0 makes it infinite, and the
    // caller's minimum then keeps the star's light.
    return kMiddle * std::max(std::pow(10, 0.4 * (kSky - surface)) - kLeast, 0.0);
}

}  // namespace

void RegisterDeepSkyTemplates() {
    auto& templates = Global<Engine::Templates>();
    // This name stands for all five: they are registered together, so a second call changes
    // nothing.
    if (templates.Find("Templates/Constellation")) return;
    templates.Register("Templates/Constellation", BuildConstellation);
    templates.Register("Templates/DeepSky/Picture", BuildPicture);
    templates.Register("Templates/DeepSky/Tomography", BuildTomography);
    templates.Register("Templates/DeepSky/Globular", BuildCloud<GlobularSceneObject>);
    templates.Register("Templates/DeepSky/Galaxy", BuildCloud<GalaxySceneObject>);
}

DeepSpaceSceneObject& AddDeepSpaceObject(SceneObject& parent, std::shared_ptr<const DeepSpaceObject> object,
                                         const ITimeData& time, const std::string& tag) {
    // By the kinds of a record.
    constexpr const char* kTemplates[] = {"Picture", "Tomography", "Globular", "Galaxy"};
    const auto* provider = Initializer::ServiceInitializer::Instance<IDSOInfoProvider>();
    const auto info = provider ? provider->TransformInfo(object->id) : std::nullopt;
    // The type is used as an index into kTemplates, so the order of both must agree. Without a
    // provider or a record the object counts as NoModel.
    const auto kind = static_cast<std::size_t>(info ? info->Type : Objects::DSOMainInfo::InfoType::NoModel);
    auto& made = *Global<Engine::Templates>().Instantiate(std::string("Templates/DeepSky/") + kTemplates[kind], parent);
    made.SetName(tag);
    auto& scene = *made.Get<DeepSpaceSceneObject>();
    // As much light as a star of its brightness.
    const auto& [ofZero, fall] = StarsScript::kDarkPlace;
    // Each magnitude divides the light by the same factor: with a fall of 0.2, five magnitudes
    // make it a tenth. The cap of 3 holds back the brightest objects.
    double light = std::min(ofZero * std::pow(10, -fall * object->Magnitude()), 3.0);
    // Relies on the kinds up to Tomography being the ones shown as pictures; a new kind has to be
    // placed with that in mind.
    scene.isGlow = kind <= static_cast<std::size_t>(Objects::DSOMainInfo::InfoType::Tomography);
    // Takes the weaker of the two lights, so a cluster shown as a picture gets 0, while globular
    // and galaxy models keep the light of a star.
    if (scene.isGlow) light = std::min(light, GlowOf(*object));
    scene.point->OwnMaterial()->SetFloat("_Light", static_cast<float>(light));
    // Moved last, because the lines above still read the object.
    scene.dso = std::move(object);
    scene.time = &time;
    scene.mainTag = tag;
    return scene;
}

}  // namespace Tovu::Sky
