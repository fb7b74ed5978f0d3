#pragma once

#include <memory>
#include <vector>

#include "engine/math/Color.h"
#include "engine/render/Texture.h"

namespace Tovu::Sky {

// Colours along a line from 0 to 1, in rising order; beyond the ends they stay.
struct Gradient {
    struct Stop {
        float place;
        Engine::Color color;
    };
    std::vector<Stop> stops;

    // Black up to the half, then less and less: a shadow without air.
    static Gradient Darkness() { return {{{0, {0, 0, 0, 1}}, {0.5f, {0, 0, 0, 1}}, {1, {}}}}; }

    Engine::Color At(float place) const;
    // One pixel wide and 64 high, from 0 at the bottom; the top one may be white whatever the gradient says.
    std::shared_ptr<Engine::Texture> ToTexture(bool endsWhite = false) const;
};

}  // namespace Tovu::Sky
