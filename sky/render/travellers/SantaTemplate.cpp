/*
 * Puts together the sleigh's object and registers the function that builds its model from archived
 * meshes. The model gets a craft material with fixed light from below and two children for the
 * sparks, which SantaSceneObject later looks up by name.
 */
#include "sky/render/travellers/SantaTemplate.h"

#include "common/foundation/device/PixelScale.h"
#include "engine/base/Global.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "sky/render/resources/ArchivedParts.h"
#include "sky/render/travellers/SantaSceneObject.h"

namespace Tovu::Sky {
namespace {

using Engine::SceneObject;

// At the end of a runner.
void AddSparks(SceneObject& sleigh, const char* name, float x) {
    SceneObject& object = sleigh.AddChild(name);
    // The two callers differ only in the sign of x, which puts one trail on either side.
    object.SetLocalPosition({x, -0.92f, -0.15f});
    auto material = std::make_shared<Engine::Material>("Space/Sparks");
    material->SetFloat("_Point", PixelScale(1));
    object.Add<Engine::MeshRenderer>().SetMaterial(std::move(material));
    object.Add<Sparks>();
}

// From its archive, in which z leads up and y ahead.
void BuildSleigh(SceneObject& object) {
    SceneObject& sleigh = object.AddChild("tw_santa_mid");
    auto& renderer = sleigh.Add<Engine::MeshRenderer>();
    // The object must already hold its ArchivedParts with a mesh of this name, as a missing key
    // throws.
    renderer.SetMesh(object.Get<ArchivedParts>()->meshes.at("Craft"));
    auto material = std::make_shared<Engine::Material>("Space/Craft");
    // Straight down, since z leads up here, and filling half of the surroundings, in the same form
    // as LightFromBelow gives it. The sleigh does not compute its own.
    material->SetVector("_Below", {0, 0, -1, 0.5f});
    material->SetColor("_BelowColor", {0.2f, 0.24f, 0.34f, 0});
    renderer.SetMaterial(std::move(material));
    AddSparks(sleigh, "Particle System Left", 0.12f);
    AddSparks(sleigh, "Particle System Right", -0.12f);
}

}  // namespace

void BuildSanta(SceneObject& object) {
    // Registered before the loader exists, so that the template is there when a load wants it.
    Engine::Global<Engine::Templates>().Replace("Templates/Archived/Sleigh", BuildSleigh);
    auto& loader = object.Add<TemplateResourceLoaderObject>();
    loader.sourceType = ResourceSourceType::StreamingAssetsAssetBundle;
    loader.sourcePath = "Santa/Sleigh";
    object.Add<Engine::AudioSource>().SetClip(Engine::AudioClip::FromResource("Sounds/Santa/Bells"));
    // Added last, because its OnCreate gets the loader and the AudioSource from this object.
    object.Add<SantaSceneObject>();
}

}  // namespace Tovu::Sky
