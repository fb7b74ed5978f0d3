/*
 * Runs one fade value up for Show and down for Hide, and reports the end of either to the body.
 * The value moves on as UpdateFade is called.
 */
#include "sky/render/surfaces/FadingSurface.h"

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

using MathLib::Curve;

void FadingSurface::Show() {
    if (Object().IsActive() && !fade_.Processing()) return OnShowDone();
    Object().SetActive(true);
    fade_.OnFinish.Assign([this] { OnShowDone(); });
    // Starting from the current value lets a Show in the middle of a Hide turn back without a
    // jump.
    fade_.StartAnimation(1, fade_.Current(), Curve::NonLinear, animationTime);
}

void FadingSurface::Hide() {
    if (!Object().IsActive() && !fade_.Processing()) return OnHideDone();
    fade_.OnFinish.Assign([this] { OnHideDone(); });
    fade_.StartAnimation(0, fade_.Current(), Curve::NonLinear, animationTime);
}

float FadingSurface::UpdateFade() {
    return fade_.Processing() ? fade_.Update(Engine::Global<Engine::Clock>().FrameTime()) : fade_.Current();
}

}  // namespace Tovu::Sky
