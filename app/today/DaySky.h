#pragma once

#include <array>
#include <vector>

#include "app/core/calculators/PositionDataCalculator.h"
#include "engine/math/Color.h"
#include "engine/render/Image.h"

// The sky of a whole day in one picture. Places in time are parts of the day, from 0 to 1; heights are parts of the
// picture, from its lower edge.
namespace Tovu::Quenvar::DaySky {

// How the altitude of a body changes.
struct Curve {
    Engine::Color color;
    std::vector<float> altitudes;  // degrees, evenly from the beginning to the end of the day

    void Follow(const BasicPositionDataCalculator& body, const SkyParams& day, double length);
    float At(float time) const;
};
using Curves = std::array<Curve, 3>;

float HeightOf(float altitude);

// The first curve is that of the Sun, which lights the sky.
Engine::Image Paint(const Curves& curves, int width, int height, float lineWidth);

}  // namespace Tovu::Quenvar::DaySky
