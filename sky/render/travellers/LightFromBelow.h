#pragma once

#include "engine/math/Color.h"
#include "mathlib/Vector3D.h"
#include "sky/Sky.h"

namespace Tovu::Sky {

// What comes to a craft from the ground and the clouds of the body that it is at.
struct LightFromBelow {
    LightFromBelow(const SolarObject& craft, const SolarObject& body, double jd);

    MathLib::Vector3D direction;  // towards the body
    float part;                   // of the sky around the craft that the body fills
    float day;                    // how much of what lies below is lit
    Engine::Color color;
};

}  // namespace Tovu::Sky
