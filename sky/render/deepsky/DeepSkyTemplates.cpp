#include "sky/render/deepsky/DeepSkyTemplates.h"

#include <algorithm>
#include <cmath>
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
    plate.SetActive(false);
    constellation.image = &AddBody(plate, "Space/Drawing");
    constellation.image->SharedMaterial()->SetFloat("_Point", PixelScale(1));
}

}  // namespace

void RegisterDeepSkyTemplates() {
    auto& templates = Global<Engine::Templates>();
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
    const auto kind = static_cast<std::size_t>(info ? info->Type : Objects::DSOMainInfo::InfoType::NoModel);
    auto& made = *Global<Engine::Templates>().Instantiate(std::string("Templates/DeepSky/") + kTemplates[kind], parent);
    made.SetName(tag);
    auto& scene = *made.Get<DeepSpaceSceneObject>();
    // As much light as a star of its brightness.
    const auto& [ofZero, fall] = StarsScript::kDarkPlace;
    const double light = ofZero * std::pow(10, -fall * object->Magnitude());
    scene.point->OwnMaterial()->SetFloat("_Light", static_cast<float>(std::min(light, 3.0)));
    scene.dso = std::move(object);
    scene.time = &time;
    scene.mainTag = tag;
    return scene;
}

}  // namespace Tovu::Sky
