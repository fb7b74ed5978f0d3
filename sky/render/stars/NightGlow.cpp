/*
 * Draws the glow of the night sky on one rectangle behind the stars. The geometry and texture are
 * set once; each frame OnUpdate writes the viewer's axes, the galaxy's orientation and the light
 * levels into the material. WriteView is static, so other materials can get the same axes without
 * an instance.
 */
#include "sky/render/stars/NightGlow.h"

#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/render/bodies/Darkroom.h"

namespace Tovu::Sky {

using Engine::Global;
using MathLib::Vector3D;

namespace {

constexpr float kGalaxyLight = 0.1f;

}  // namespace

void NightGlow::OnCreate() {
    auto& renderer = Object().Add<Engine::MeshRenderer>();
    renderer.GetMesh().SetRectangle({2, 2});
    renderer.SetMaterial(material_);
    material_->SetQueue(999);  // behind the stars
    material_->SetMainTexture(Global<Engine::Assets>().FindTexture("Textures/Sky/galaxy"));
}

Engine::Vector4 NightGlow::ToVector(const Vector3D& direction) {
    const Engine::Vector3 v(direction);
    return {v.x, v.y, v.z, 0};
}

void NightGlow::WriteView(Engine::Material& material) {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const auto& screen = Global<Engine::Screen>();
    const double tan = viewer.Tan();
    // The sideways axis is longer by the screen's aspect: at 1920 by 1080 it is 1.78 times the
    // length of the upward one.
    material.SetVector("_Right",
                       ToVector(viewer.Rotation() * Vector3D::right * (tan * screen.Width() / screen.Height())));
    material.SetVector("_Up", ToVector(viewer.Rotation() * Vector3D::up * tan));
    material.SetVector("_Forward", ToVector(viewer.Rotation() * Vector3D::forward));
}

void NightGlow::OnUpdate() {
    WriteView(*material_);
    // Right ascension is in hours: 17.7611 is about 266.4 degrees.
    material_->SetVector("_GalaxyCenter", ToVector(SkyUtils::RaDecToWorld(17.7611, -28.9362)));
    material_->SetVector("_GalaxyPole", ToVector(SkyUtils::RaDecToWorld(12.8573, 27.1283)));
    material_->SetColor("_Color", Darkroom::LightFor(sky));
    // A global property, so other shaders can use the same sky light.
    Global<Engine::GlobalProperties>().SetColor("_NightSky", Darkroom::LightFor(sky));
    material_->SetFloat("_Galaxy", kGalaxyLight * galaxy);
}

}  // namespace Tovu::Sky
