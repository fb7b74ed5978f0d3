#pragma once

#include "common/interface/control/Control.h"

// What the sliders share: they work along one axis and leave the other alone.
namespace Tovu::Interface {

struct SliderAxis {
    bool horizontal;

    float& operator()(Vector2& v) const { return horizontal ? v.x : v.y; }
    float operator()(const Vector2& v) const { return horizontal ? v.x : v.y; }

    void Anchor(Control& look) const { look.Anchor[horizontal ? 0 : 1] = anchor::MIN_SIDE; }

    // Puts the middle of a thumb there, in points from the start.
    void Place(Control* thumb, float centre) const {
        if (thumb) (*this)(thumb->BorderMin) = centre - (*this)(thumb->DesignSize) / 2;
    }

    // A control's rectangle with half a thumb more at both ends.
    Vector2 TouchSize(const Control& slider, const Control* thumb) const {
        Vector2 size = slider.size();
        if (thumb) (*this)(size) += (*this)(thumb->DesignSize) * slider.PixelScale();
        return size;
    }
};

}  // namespace Tovu::Interface
