#pragma once

#include "mathlib/AnimatedEntity.h"
#include "sky/render/bodies/BaseSurface.h"

namespace Tovu::Sky {

// A surface that fades in and out; the body waits for the end of either.
class FadingSurface : public BaseSurface {
public:
    float animationTime = 0.3f;

    void Show() override;
    void Hide() override;

protected:
    // From 0 to 1. Each call goes on by the time of a frame.
    float UpdateFade();

    MathLib::AnimatedFloat fade_;
};

}  // namespace Tovu::Sky
