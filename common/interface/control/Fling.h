#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// Measures how fast a finger leaves what it drags, and whether it had come to rest there.
class Fling {
public:
    void Begin(Vector2 pos);
    // Each later frame: where the finger is, the step that has brought it there, and the control that it holds or null.
    void Follow(Vector2 pos, Vector2 step, const Control* held);

    // Not before the second frame.
    bool IsKnown() const { return stepTime_ > 0; }
    // The last step of a whole frame, and the time that it took; none for a finger that had come to rest.
    Vector2 Step() const { return HasRested() ? Vector2{} : step_; }
    float Time() const { return HasRested() ? 0 : stepTime_; }

private:
    bool HasRested() const;

    Vector2 step_;
    float stepTime_ = 0;   // 0 before the first one
    float beginTime_ = 0;  // of the frame in which the finger came
    Vector2 restPos_;      // near which the finger stays
    double restTime_ = 0;  // since when
};

}  // namespace Tovu::Interface
