#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// Fills a page and puts its children below each other, as high as each one is.
class Column : public Control {
public:
    float gap = 12;

    Column() { anchor = {Anchor::BothSides, Anchor::BothSides}; }

    void OnLayout() override {
        float y = 0;
        for (int i = 0; i < Object().ChildCount(); ++i) {
            Control* child = GetComponent(*Object().Child(i));
            child->anchor[1] = Anchor::MaxSide;
            child->borderMax.y = y;
            y += child->designSize.y + gap;
        }
    }
};

}  // namespace Tovu::Interface
