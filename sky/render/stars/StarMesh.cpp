/*
 * Keeps the material of one star mesh up to date. SetAlpha stores the alpha and switches the
 * object on or off with it; OnUpdate then writes alpha, radii, magnitude limit, colour and
 * twinkling time into the material each frame.
 */
#include "sky/render/stars/StarMesh.h"

#include <cmath>

#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/VisualState.h"
#include "sky/render/bodies/Pace.h"
#include "sky/render/stars/StarsScript.h"

namespace Tovu::Sky {

using Engine::Global;

void StarMesh::SetAlpha(float alpha) {
    // Stored before anything else, because the OnUpdate below already reads it.
    alpha_ = alpha;
    const bool shows = alpha > 0;
    if (Object().IsActive() == shows) return;
    Object().SetActive(shows);
    if (shows) OnUpdate();  // it is drawn before its next frame
}

void StarMesh::OnCreate() {
    Object().GetOrAdd<Engine::MeshRenderer>().SetMaterial(material);
}

// The bright stars stay with a constellation that somebody reads about.
float StarMesh::Fade() const {
    float& fade = Global<RenderShared>().starFade;
    const auto& info = Global<InfoState>();
    const bool isBright = Name() == "Stars0" || Name() == "Stars1";
    if (fade < 1 && isBright && info.skyObject && info.skyObject->type() == SkyObjectType::Constellation) {
        fade = info.infoFade;
    }
    return fade;
}

void StarMesh::OnUpdate() {
    material->SetFloat("_Alpha", alpha_ * Fade());
    material->SetFloat("_MinRadius", StarsScript::MinRadius());
    material->SetFloat("_MaxRadius", StarsScript::MaxRadius());
    material->SetFloat("_Limit", limit);
    material->SetColor("_Color", Global<VisualState>().GetColorByKey("object", ""));
    // To and fro between 1 and 11, so that the twinkling never jumps.
    const double time = std::abs(std::fmod(2 * SteadyTime(Pace::Fluent), 20) - 10) + 1;
    material->SetFloat("_IntTime", static_cast<float>(std::floor(time)));
    material->SetFloat("_FracTime", static_cast<float>(time - std::floor(time)));
    // Comes last, so that it can replace what was set above.
    if (SetAdditionalParams) SetAdditionalParams(*this);
}

}  // namespace Tovu::Sky
