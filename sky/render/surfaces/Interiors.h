#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"

namespace Tovu::Sky {

// What a body is made of, from the middle to the ground.
struct Interior {
    struct Layer {
        const char* name;  // "LAYER_" and this is the key of its text
        float radius;      // of its outer edge, in kilometres
        Engine::Color inner;
        Engine::Color outer;
    };

    const char* body;
    // In degrees: where the half that stays ends, and the other one slides away to the west.
    float opensAt;
    bool hasBall;  // the first layer stays whole when the body is cut open
    std::vector<Layer> layers;

    float Radius() const { return layers.back().radius; }
    float CoreRadius() const { return hasBall ? layers.front().radius / Radius() : 0; }
};

std::span<const Interior> AllInteriors();
// Null for a body that cannot be cut open.
const Interior* InteriorOf(std::string_view body);

}  // namespace Tovu::Sky
