/*
 * Shows the ground and the air above it as seen from one place on Earth, by handing colours and
 * directions to the material of a single rectangle. Stand picks the place and switches the object
 * on or off, and Zenith turns that place and a time into the direction straight up. The Show
 * methods only write to the material, so they have to be called again when the sky changes.
 */
#include "gallery/space/Ground.h"

#include "app/core/providers/ServiceProvider.h"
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
    Leave();
}

void Ground::Stand(double lat, double lon) {
    const bool isElsewhere = lat != 0 || lon != 0;
    // Asked before Leave, which ends the standing. 0, 0 means the current place, and asking for it
    // while standing just switches the ground off.
    const bool isHere = !isElsewhere && !IsStanding();
    Leave();
    latitude = lat;
    longitude = lon;
    Object().SetActive(isElsewhere || isHere);
    // A place given by its coordinates stays fixed; only the current one is followed when it
    // changes.
    if (!isHere) return;
    const auto follow = [this](const LocationService::Location& place) {
        latitude = place.Latitude;
        longitude = place.Longitude;
    };
    auto& places = *Quenvar::ServiceProvider::LocationProvider();
    follow(places.CurrentLocation());
    moved_ = places.CurrentLocationChanged.Subscribe(follow);
}

void Ground::Leave() {
    moved_.Cancel();
    Object().SetActive(false);
}

bool Ground::IsStanding() const {
    return Object().IsActive();
}

bool Ground::IsUp(const MathLib::Vector3D& direction, const MathLib::Vector3D& zenith) {
    // 0.06 is the sine of about 3.4 degrees above the horizon. Only direction is normalized here,
    // so zenith must already have length 1.
    return MathLib::Vector3D::Dot(direction.Normalized(), zenith) > 0.06;
}

MathLib::Vector3D Ground::Zenith(double jd) const {
    const double turn = Astronomy::Satellites::Lmst(jd, longitude * MathLib::MathEx::Deg2Rad);
    // The angle goes from radians to hours: a turn of pi is 180 degrees and so 12 hours.
    return SkyUtils::RaDecToWorld(turn * MathLib::MathEx::Rad2Deg / 15, latitude);
}

void Ground::Show(const MathLib::Vector3D& zenith, float alpha, const Air& air) {
    material_->SetColor("_Color", Darkroom::LightFor(air.horizon).WithAlpha(alpha));
    material_->SetColor("_Above", Darkroom::LightFor(air.above));
    material_->SetColor("_Glow", Darkroom::LightFor(air.glow));
    material_->SetFloat("_Depth", air.depth);
    NightGlow::WriteView(*material_);
    material_->SetVector("_Zenith", NightGlow::ToVector(zenith));
    material_->SetVector("_North", NightGlow::ToVector(SkyUtils::RaDecToWorld(0, 90)));
}

void Ground::ShowSun(const MathLib::Vector3D& sun, const Engine::Color& glare) {
    material_->SetVector("_Sun", NightGlow::ToVector(sun));
    material_->SetColor("_Glare", glare);
}

void Ground::ShowMoon(const MathLib::Vector3D& moon, double halo) {
    Engine::Vector4 place = NightGlow::ToVector(moon);
    // The halo travels in the fourth component, next to the direction.
    place.w = static_cast<float>(halo);
    material_->SetVector("_Moon", place);
}

}  // namespace Tovu::Sky
