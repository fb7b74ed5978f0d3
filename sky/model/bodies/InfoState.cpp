/*
 * Works out the alpha of an object while the view flies from the previous selection to the new
 * one. AnimationAlpha also stores the fade for solar bodies and stars in infoFade, and the next
 * call starts from that value.
 */
#include "sky/model/frames/InfoState.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {

float InfoState::CommonAnimationAlpha(const SkyObject& object, float othersFade) const {
    // In info mode, a FlyProgress of 0.3 gives the new object 0.3 and the previous one 0.7.
    if (&object == skyObject.get()) return isInfoMode ? FlyProgress : 1;
    if (&object == prevSkyObject.get() && isInfoMode) return 1 - FlyProgress;
    return othersFade;
}

float InfoState::AnimationAlpha(const SkyObject& object, double jd) {
    // Read before infoFade is replaced, since the object itself is still judged by the old value.
    const float fade = infoFade;
    const auto* body = dynamic_cast<const SolarObject*>(&object);
    if (body) infoFade = Engine::Global<RenderShared>().surfaceFade;
    if (object.type() == SkyObjectType::Star) infoFade = Engine::Global<RenderShared>().starFade;

    float alpha = CommonAnimationAlpha(object, fade);
    const SolarObject* parent = body && object.type() == SkyObjectType::Mission ? body->Parent(jd) : nullptr;
    if (!parent) return alpha;
    // A spacecraft shows at least as strongly as its selected parent.
    if (parent == skyObject.get()) alpha = std::max(alpha, CommonAnimationAlpha(*parent, infoFade));
    if (parent == prevSkyObject.get()) alpha = std::max(alpha, CommonAnimationAlpha(*parent, fade));
    return alpha;
}

double InfoState::InfoScreenGap() {
    return SkyUtils::FramingRatio();
}

}  // namespace Tovu::Sky
