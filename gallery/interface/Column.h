#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// Fills a page and puts its children below each other, as high as each one is.
class Column : public Control {
public:
    float gap = 12;

    Column() { Anchor = {anchor::BOTH_SIDE, anchor::BOTH_SIDE}; }

    void OnLayout() override {
        float y = 0;
        for (int i = 0; i < Object().ChildCount(); ++i) {
            Control* child = GetComponent(*Object().Child(i));
            child->Anchor[1] = anchor::MAX_SIDE;
            child->BorderMax.y = y;
            y += child->DesignSize.y + gap;
        }
    }
};

}  // namespace Tovu::Interface
