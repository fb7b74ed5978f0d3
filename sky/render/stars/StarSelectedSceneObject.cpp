/*
 * Draws the marker on the selected star as a single square. SetCurrentStar rebuilds the square and
 * notes the time when the selection changes, and OnUpdate passes the seconds since then to the
 * shader. Without a star the renderer is off.
 */
#include "sky/render/stars/StarSelectedSceneObject.h"

#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/VisualState.h"
#include "sky/render/stars/StarsScript.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Vector2;
using Engine::Vector3;

void StarSelectedSceneObject::OnCreate() {
    Object().GetOrAdd<Engine::MeshRenderer>().SetMaterial(material);
    // A star may have been set before this; then its square is ready and must stay enabled.
    if (!currentStar_) UpdateMesh(nullptr);
}

void StarSelectedSceneObject::SetCurrentStar(const Star* star) {
    const std::optional<int> id = star ? std::optional(star->id) : std::nullopt;
    // Naming the same star again changes nothing, so its animation runs on, even when the Star
    // object is another one.
    if (id == currentStar_) return;
    currentStar_ = id;
    selectionTime_ = Global<Engine::Clock>().RunningTime();
    UpdateMesh(star);
}

void StarSelectedSceneObject::UpdateMesh(const Star* star) {
    auto& renderer = Object().GetOrAdd<Engine::MeshRenderer>();
    renderer.SetEnabled(star);
    if (!star) return;
    // Corners reach as far as the star is drawn, in its mesh's scale.
    const float reach = star->IsInSmallChain() ? 1 : star->MagnitudeIndex() / 2;
    const Vector2 corners[] = {{-reach, -reach}, {-reach, reach}, {reach, -reach}, {reach, reach}};
    const std::uint32_t triangles[] = {0, 1, 2, 2, 1, 3};
    renderer.GetMesh().SetPositions(std::vector<Vector3>(4, Vector3(star->Direction())));
    renderer.GetMesh().SetUv2(corners);
    renderer.GetMesh().SetTriangles(triangles);
}

void StarSelectedSceneObject::OnUpdate() {
    if (!currentStar_) return;
    const float fade = Global<InfoState>().infoFade;
    const Engine::Color color = Global<VisualState>().GetColorByKey("object", "");
    material->SetFloat("_Alpha", 1);
    material->SetFloat("_Scale", scale * 1.2f);
    material->SetColor("_Color", color * Engine::Color{fade, fade, fade, fade});
    // Subtracted as doubles first, so that the float stays precise after a long run.
    material->SetFloat("_AnimationTime", static_cast<float>(Global<Engine::Clock>().RunningTime() - selectionTime_));
    material->SetFloat("_MaxRadius", StarsScript::MaxRadius());
}

}  // namespace Tovu::Sky
