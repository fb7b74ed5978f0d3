/*
 * Keeps the sight one unit before the camera and writes the camera's azimuth and altitude, in
 * whole degrees, into its two labels. Start gives the sight and the labels their colours and
 * places; each update then derives the numbers from the camera's rotation alone.
 */
#include "app/compass/sphere/AimSight.h"

#include <string>

#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/QuaternionD.h"

namespace Tovu::Quenvar {

void AimSight::SetAlpha(float value) {
    Object().Get<Engine::MeshRenderer>()->OwnMaterial()->SetFloat("_Alpha", value);
    for (Caption* label : labels) label->SetAlpha(value);
}

void AimSight::OnStart() {
    const auto& styles = Engine::Global<Interface::Styles>();
    Object().Get<Engine::MeshRenderer>()->OwnMaterial()->SetColor("_Color", styles.ColorByKey("CompassAimSight"));
    // Both labels must be set by now. The camera may still be missing: updates do nothing until it
    // is there.
    for (std::size_t i = 0; i < labels.size(); ++i) {
        if (mainCamera) labels[i]->Set(*mainCamera);
        Engine::Material& material = *labels[i]->Object().Get<Engine::MeshRenderer>()->OwnMaterial();
        material.SetFloat("_OffsetX", labelPos[i].x);
        material.SetFloat("_OffsetY", labelPos[i].y);
        material.SetColor("_Color", styles.ColorByKey("CompassAimSightLabels"));
    }
}

void AimSight::OnUpdate() {
    if (!mainCamera) return;
    const Engine::SceneObject& eye = mainCamera->Object();
    Object().SetPosition(eye.Position() + eye.Rotation() * Engine::Vector3{0, 0, 1});
    const MathLib::Vector3D angles = MathLib::QuaternionD(eye.Rotation()).EulerAngles();
    // West of north the yaw is negative: -90 becomes 270.
    const double azimuth = angles.y < 0 ? angles.y + 360 : angles.y;
    const auto show = [](Caption& label, double degrees) {
        // The fraction is dropped, so 359.9 shows as 359 and not as 360.
        label.SetText(std::to_string(Engine::Truncate<int>(degrees)) + "\u00b0");
    };
    show(*labels[0], azimuth);
    // The pitch grows downwards, the altitude upwards, hence the sign.
    show(*labels[1], -angles.x);
}

}  // namespace Tovu::Quenvar
