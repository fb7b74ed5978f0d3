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

constexpr float kGalaxyLight = 0.06f;

}  // namespace

void NightGlow::OnCreate() {
    auto& renderer = Object().Add<Engine::MeshRenderer>();
    renderer.GetMesh().SetRectangle({2, 2});
    renderer.SetMaterial(material_);
    material_->SetQueue(999);  // behind the stars
    material_->SetMainTexture(Global<Engine::Assets>().FindTexture("Textures/Sky/galaxy"));
}

void NightGlow::OnUpdate() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const auto& screen = Global<Engine::Screen>();
    const double tan = viewer.Tan();
    const auto set = [&](const char* name, const Vector3D& value) {
        material_->SetVector(
            name, {static_cast<float>(value.x), static_cast<float>(value.y), static_cast<float>(value.z), 0});
    };
    set("_Right", viewer.Rotation() * Vector3D::right * (tan * screen.Width() / screen.Height()));
    set("_Up", viewer.Rotation() * Vector3D::up * tan);
    set("_Forward", viewer.Rotation() * Vector3D::forward);
    set("_GalaxyCenter", SkyUtils::RaDecToWorld(17.7611, -28.9362));
    set("_GalaxyPole", SkyUtils::RaDecToWorld(12.8573, 27.1283));
    material_->SetColor("_Color", Darkroom::LightFor(sky));
    material_->SetFloat("_Galaxy", kGalaxyLight * galaxy);
}

}  // namespace Tovu::Sky
