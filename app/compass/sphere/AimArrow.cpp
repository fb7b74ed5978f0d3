/*
 * Puts the arrow one unit before the camera in each update, turns it through the material's
 * `_Angle` towards the place that the calculator gives for the current time, and fades it as that
 * place nears the middle. Box works from the same material values, so it tells where the last
 * update left the arrow. The alpha on the material is the product of the caller's and that of the
 * fade.
 */
#include "app/compass/sphere/AimArrow.h"

#include <algorithm>
#include <cmath>

#include "app/compass/sphere/SkyDirection.h"
#include "app/core/providers/ServiceProvider.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

using MathLib::Vector3D;

void AimArrow::SetAlpha(float value) {
    userAlpha_ = value;
    UpdateAlpha();
}

void AimArrow::UpdateAlpha() {
    Object().Get<Engine::MeshRenderer>()->OwnMaterial()->SetFloat("_Alpha", hideAlpha_ * userAlpha_);
}

std::optional<Engine::Rect> AimArrow::Box() const {
    if (hideAlpha_ <= 0) return std::nullopt;
    const Engine::Material& material = *Object().Get<Engine::MeshRenderer>()->SharedMaterial();
    const Engine::Vector2 screen = Engine::Global<Engine::Screen>().Size();
    // `_Size` and `_Shift` count halves of the longer side: on 1000 by 2000 pixels the unit is
    // 1000, and a size of 0.1 gives a box 200 pixels wide.
    const float unit = std::max(screen.x, screen.y) / 2;
    const float angle = material.GetFloat("_Angle");
    const float half = material.GetFloat("_Size") * unit;
    // Sine goes to x and cosine to y because the angle is measured from up: at 0 the arrow is
    // shifted along y.
    const Engine::Vector2 way = Engine::Vector2{std::sin(angle), std::cos(angle)} * material.GetFloat("_Shift") * unit;
    const Engine::Vector2 corner = screen / 2 + way - Engine::Vector2{half, half};
    return Engine::Rect{corner.x, corner.y, 2 * half, 2 * half};
}

void AimArrow::OnUpdate() {
    if (!calculator || !mainCamera) return;
    const Engine::SceneObject& eye = mainCamera->Object();
    const Vector3D forward = eye.Rotation() * Engine::Vector3{0, 0, 1};
    const Vector3D up = eye.Rotation() * Engine::Vector3{0, 1, 0};
    Object().SetPosition(eye.Position() + Engine::Vector3(forward));

    const Sky::SkyParams now = ServiceProvider::SkyDataProvider()->CurrentParam();
    if (!(now == shown_)) shown_ = now;
    const Sky::PositionData place = calculator->PositionData(shown_);
    // Taken from the camera and not from the middle of the sphere: from outside the two directions
    // differ.
    const Vector3D way = AzimuthAltitudeToDecart(place.Azimuth, place.Altitude) - eye.Position();
    // Without its part along the view, the way lies in the plane of the screen, and its angle to
    // up is the arrow's.
    const Vector3D across = way - forward * Vector3D::Dot(way, forward);
    Engine::Material& material = *Object().Get<Engine::MeshRenderer>()->OwnMaterial();
    material.SetFloat("_Angle", static_cast<float>(Vector3D::SignedAngle(across, up, forward)));

    // Gone while the object is nearer to the middle than the arrow's tip, whole a tenth of the picture farther out.
    const double fromMiddle = Vector3D::Angle(forward, way) * MathLib::MathEx::Rad2Deg;
    // At distance 1 the offset of the tip is the tangent of its angle: 0.2 makes 11.3 degrees.
    // With a field of view of 60 the arrow is then whole from 17.3 degrees on.
    const double tip = std::atan(material.GetFloat("_Size") + material.GetFloat("_Shift")) * MathLib::MathEx::Rad2Deg;
    hideAlpha_ = static_cast<float>(std::clamp((fromMiddle - tip) / (0.1 * mainCamera->FieldOfView()), 0.0, 1.0));
    UpdateAlpha();
}

}  // namespace Tovu::Quenvar
