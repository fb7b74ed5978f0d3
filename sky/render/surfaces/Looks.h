#pragma once

#include <string_view>

#include "engine/math/Color.h"
#include "engine/render/Material.h"

namespace Tovu::Sky {

// How the ground or the clouds of a globe take the Sun's light.
struct Look {
    const char* tag = "";
    float exposure = 1.3f;  // what a white surface under the Sun is in the picture
    Engine::Color tint;
    float softness = 0.004f;  // of the line between day and night
    // Light goes with the cosines towards the Sun and towards the eye, each to such a power. Dust without air is
    // another thing: it has no darker edge when the Sun stands behind the eye.
    bool isDust = true;
    float sunPower = 1;
    float eyePower = 0;
    float contrast = 1;  // of the map: below 1 its small clouds are fainter
    float relief = 0;    // of the heights on the map, in radii
    // The air at the edge: its colour, and how strong it is.
    Engine::Color air{0, 0, 0, 0};

    void Apply(Engine::Material& material) const;
};

// That of bare rock for a body without an entry.
const Look& LookOf(std::string_view tag);

}  // namespace Tovu::Sky
