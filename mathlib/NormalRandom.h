#pragma once

#include <cmath>
#include <random>

#include "engine/math/Random.h"

namespace Tovu::MathLib {

// Normally distributed random numbers around 0.
class NormalRandom {
public:
    NormalRandom() = default;
    explicit NormalRandom(std::uint32_t seed) : random_(seed) {}

    double Next(double variance) { return std::sqrt(variance) * normal_(random_); }

private:
    Engine::Random random_;
    std::normal_distribution<double> normal_;
};

}  // namespace Tovu::MathLib
