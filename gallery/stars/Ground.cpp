/*
 * Draws one rectangle for the hills and the air, and tells which way is up at a place and time.
 * Show hands the view, the zenith and the north to the material, so it has to be called again
 * whenever one of them changes.
 */
#include "gallery/stars/Ground.h"

#include "astronomy/satellites/elements/SatelliteDate.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/render/bodies/Darkroom.h"
#include "sky/render/stars/NightGlow.h"

namespace Tovu::Sky {

void Ground::OnCreate() {
    auto& renderer = Object().Add<Engine::MeshRenderer>();
    renderer.GetMesh().SetRectangle({2, 2});
    renderer.SetMaterial(material_);
    material_->SetQueue(4000);  // before everything
}

MathLib::Vector3D Ground::Zenith(double jd) const {
    // The local sidereal time is the right ascension overhead, and the latitude its declination.
    // Radians become hours: pi is 180 degrees, or 12 hours.
    const double turn = Astronomy::Satellites::Lmst(jd, longitude * MathLib::MathEx::Deg2Rad);
    return SkyUtils::RaDecToWorld(turn * MathLib::MathEx::Rad2Deg / 15, latitude);
}

void Ground::Show(const MathLib::Vector3D& zenith, float alpha) {
    const Engine::Color air = Darkroom::LightFor({28 / 255.0f, 37 / 255.0f, 46 / 255.0f});
    material_->SetColor("_Color", air.WithAlpha(alpha));
    NightGlow::WriteView(*material_);
    material_->SetVector("_Zenith", NightGlow::ToVector(zenith));
    material_->SetVector("_North", NightGlow::ToVector(SkyUtils::RaDecToWorld(0, 90)));
}

}  // namespace Tovu::Sky
