#pragma once

#include <memory>

#include "sky/model/frames/SkyObject.h"

namespace Tovu::Sky {

// The view that tells about one object, as far as the sky behind it goes by it: Global<InfoState>(). Whoever opens such
// a view sets the fields; without one everything shows.
struct InfoState {
    std::shared_ptr<const SkyObject> skyObject;
    std::shared_ptr<const SkyObject> prevSkyObject;  // which the view told about before
    bool isInfoMode = false;
    bool IsAnimating = false;
    float FlyProgress = 0;  // on the way from the one to the other, up to 1
    float infoFade = 1;     // what is left of the others

    // What is left of an object.
    float CommonAnimationAlpha(const SkyObject& object, float othersFade) const;
    // The same by the fades of RenderShared, which take hold with the next question. A probe shows with its planet.
    float AnimationAlpha(const SkyObject& object, double jd);

    // How much wider than a body its view is.
    static double InfoScreenGap();
};

}  // namespace Tovu::Sky
