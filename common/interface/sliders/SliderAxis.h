#pragma once

#include "common/interface/control/Control.h"
#include "engine/base/Global.h"
#include "engine/input/Input.h"

// What the sliders share: they work along one axis and leave the other alone.
namespace Tovu::Interface {

struct SliderAxis {
    bool horizontal;

    float& operator()(Vector2& v) const { return horizontal ? v.x : v.y; }
    float operator()(const Vector2& v) const { return horizontal ? v.x : v.y; }

    void Anchor(Control& look) const { look.anchor[horizontal ? 0 : 1] = Anchor::MinSide; }

    // Puts the middle of a thumb there, in points from the start.
    void Place(Control* thumb, float centre) const {
        if (thumb) (*this)(thumb->borderMin) = centre - (*this)(thumb->designSize) / 2;
    }

    // At the end of a touch: the finger is still down, and scrolls what lies around the slider.
    static bool IsTakenAway() { return Engine::Global<Engine::Input>().IsButtonHeld(0); }

    // The first finger on the screen. When it leaves, another one may still be there, of the hand that holds the phone.
    static int Finger() {
        const auto& touches = Engine::Global<Engine::Input>().Touches();
        return touches.empty() ? 0 : touches.front().id;
    }

    // A control's rectangle with half a thumb more at both ends.
    Vector2 TouchSize(const Control& slider, const Control* thumb) const {
        Vector2 size = slider.Size();
        if (thumb) (*this)(size) += (*this)(thumb->designSize) * slider.PixelScale();
        return size;
    }
};

}  // namespace Tovu::Interface
