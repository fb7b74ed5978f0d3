#pragma once

#include "common/interface/display/SpriteBase.h"

namespace Tovu::Interface {

// A soft shadow that a box throws on what lies behind it. It reaches as far around its parent as it is soft.
class Shadow : public Sprite {
public:
    float blur = 18;    // how far it reaches
    float drop = 0;     // how much lower than the box it lies
    float radius = 12;  // of the box's corners
    float strength = 0.35f;
    bool isBelowBar = false;  // falls from its own upper edge, instead of lying around a box

    void OnCreate() override;
    void OnLayout() override;
};

}  // namespace Tovu::Interface
