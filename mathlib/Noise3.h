#pragma once

#include <array>
#include <cstdint>

#include "engine/math/Random.h"
#include "engine/math/Vector.h"

namespace Tovu::MathLib {

// Smooth noise in space after Ken Perlin: about -1 to 1, 0 at each point with whole coordinates, repeated every 256.
class Noise3 {
public:
    explicit Noise3(Engine::Random random = {});

    float Value(const Engine::Vector3& at) const;

private:
    std::array<Engine::Vector3, 256> gradients_;
    std::array<std::uint8_t, 256> order_;
};

}  // namespace Tovu::MathLib
