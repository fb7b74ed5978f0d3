/*
 * Shows a comet's coma as a sprite and drives two CometMesh strips, its dust and gas tails.
 * OnUpdate fades tailAlpha_ and switches the tails on and off. UpdateTransformation derives size,
 * length and direction from the places of sun, comet and viewer; it leaves scaleCorrection_ for
 * the next OnUpdate and comaWidth_ for UpdateMaterial.
 */
#include "sky/render/travellers/CometTailSurface.h"

#include <algorithm>
#include <cmath>

#include "common/foundation/device/PixelScale.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/MathEx.h"
#include "mathlib/QuaternionD.h"
#include "sky/model/bodies/CometSolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/VisualState.h"
#include "sky/render/bodies/BaseBody.h"

namespace Tovu::Sky {

using Engine::Global;
using MathLib::QuaternionD;

namespace {

constexpr double kLongest = 20;  // in widths of the coma
constexpr float kWidest = 10;
constexpr float kReach = 6;  // of the shader "Space/Coma", in radii of the coma

}  // namespace

MathLib::Vector3D CometTailSurface::Place(double jd) const {
    return Solar().GetPosition(jd, Vector3D::zero);
}

void CometTailSurface::OnUpdate() {
    SpriteSurface::OnUpdate();
    auto& info = Global<InfoState>();
    const auto most = static_cast<float>(scaleCorrection_ * opacity * info.AnimationAlpha(Solar(), Jd()));
    const auto& comet = static_cast<const CometSolarObject&>(Solar());
    const bool shows = comet.MayTailBeVisible(Jd()) && !info.IsAnimating && !info.isInfoMode;
    // A lower ceiling takes hold at once; the remaining way to the target is left to GoTo.
    tailAlpha_ = std::min(tailAlpha_, most);
    MathLib::MathEx::GoTo(tailAlpha_, shows ? most : 0, static_cast<float>(Global<Engine::Clock>().FrameTime()));
    SetAlpha(dustTail.Get(), dustColor, tailAlpha_);
    SetAlpha(gasTail.Get(), gasColor, tailAlpha_);
}

// This sprite is the coma, not the nucleus.
void CometTailSurface::UpdateMaterial() {
    SpriteSurface::UpdateMaterial();
    Material()->SetFloat("_Scale", comaWidth_);
    Material()->SetFloat("_Light", tailAlpha_);
}

void CometTailSurface::SetAlpha(CometMesh* tail, const Engine::Color& color, float value) {
    if (!tail) return;
    const float alpha = std::clamp(value, 0.0f, 1.0f);
    // At zero the whole object goes off, and its colour can wait until it is shown again.
    if (tail->Object().IsActive() != (alpha > 0)) tail->Object().SetActive(alpha > 0);
    if (alpha == 0) return;
    const Engine::Color shown = color * Global<VisualState>().GetColorByKey("object", "");
    tail->Renderer().SharedMaterial()->SetColor("_Color", shown.WithAlpha(alpha));
}

void CometTailSurface::UpdateTransformation(const Engine::Matrix4x4& mvp1) {
    BaseSurface::UpdateTransformation(mvp1);
    // Off from the start, so that each early return below leaves the coma hidden.
    Renderer().SetEnabled(false);
    if (tailAlpha_ == 0 || !dustTail || !gasTail) return;
    const double jd = Jd();
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const INavigator& navigator = *SkyCoreBase::Navigator();
    const Vector3D fromSun = Place(jd);
    const auto& comet = static_cast<const CometSolarObject&>(Solar());
    const auto coma = comet.GetComaParameters(jd, navigator, fromSun.Magnitude());
    // Stored before the test, so OnUpdate learns the new scale even when there is no coma. The
    // test also guards the division by the diameter.
    scaleCorrection_ = coma.scale;
    if (coma.diameter == 0) return;

    // A tail 50 times as long as the coma is wide is cut to 20.
    const auto length = static_cast<float>(std::min(coma.tailLength / coma.diameter, kLongest));
    const Vector3D away = fromSun.Normalized();
    // Only the direction counts, so the short way since a hundredth of a day before is enough.
    const Vector3D motion = (fromSun - Place(jd - 0.01)).Normalized();
    const Vector3D toComet = Body().Provider().Position() - viewer.Position();
    const Vector3D view = toComet.Normalized();
    // To which side the dust stays behind, and how much of that one sees.
    const double side = std::clamp(Vector3D::Dot(Vector3D::Cross(away, motion), view) * 5, -1.0, 1.0);
    dustTail->xscale = std::min(length, kWidest);
    // Includes the gas tail's width, to bring the dust's end out beside it: length 8, gas width 3
    // and side 0.5 give 5.5.
    dustTail->xshift = static_cast<float>(side) * (length + gasTail->xscale);

    Engine::Material& dust = *dustTail->Renderer().SharedMaterial();
    dust.SetFloat("_Side", static_cast<float>(side));
    dust.SetVector("_Shape", {dustTail->Length(), dustTail->xscale, dustTail->xshift, 0});
    // Half the coma's apparent size; the next line multiplies it by half the view's height to get
    // the radius on the screen. The lower bound of 1 there keeps the reach at 6 or more, however
    // small the coma.
    comaWidth_ = static_cast<float>(coma.diameter / toComet.Magnitude() / viewer.Tan() / 2);
    HideBeyondScreen(mvp1, kReach * std::max(comaWidth_ * viewer.Height() / 2 / PixelScale(1), 1.0f));

    // The strip leads along its own y axis, so away goes in as the upward direction and the flat
    // side faces the viewer.
    const QuaternionD along = QuaternionD::LookRotation(view, away);
    // The dust tail is turned further about the line of sight, by at most 0.1 to either side; the
    // gas tail points straight away from the sun.
    const std::pair<CometMesh*, QuaternionD> tails[] = {
        {dustTail.Get(), QuaternionD::AngleAxis(side * -0.1, view) * along}, {gasTail.Get(), along}};
    // The strip is 1 wide at its start, so this scale makes it as wide as the coma there.
    const auto size = static_cast<float>(coma.diameter);
    for (const auto& [tail, turn] : tails) {
        tail->yscale = length;
        tail->Object().SetLocalScale({size, size, size});
        tail->Object().SetRotation(viewer.AstroToScene(turn, true));
    }
}

}  // namespace Tovu::Sky
