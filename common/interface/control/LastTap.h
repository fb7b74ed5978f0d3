#pragma once

#include "common/interface/control/Control.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// Knows what quick hands mean. A second tap means what the first one has hit. When that has gone or moved away, it does
// not mean what lay below; and nobody has read yet what has come over it. Nor does a tap mean anything here while
// another application comes to the front.
class LastTap {
public:
    LastTap();

    // Null when no control was hit.
    void Remember(Control* control, Vector2 pos);
    // Something else has been touched since.
    void Forget() { time_ = kLongAgo; }
    // This control takes no touches any more. When it has gone from the screen, it is another one once it shows again,
    // as the rows that a list uses again are.
    void Drop(const Control& control);

    // Whether somebody may still tap there. Then each frame tells what lies there now.
    bool IsRecent() const;
    Vector2 Position() const { return position_; }
    void Watch(Control* under);

    // Whether a tap there would mean this control, or none.
    bool Allows(const Control* control, Vector2 pos) const;

private:
    static constexpr double kLongAgo = -1e9;

    Engine::Ref<Control> control_;
    Vector2 position_;
    double time_ = kLongAgo;
    Engine::Ref<Control> under_;   // what lies there now
    double underTime_ = kLongAgo;  // since when

    Engine::Subscription leaving_;
    double leavingTime_ = kLongAgo;  // in real time
};

}  // namespace Tovu::Interface
