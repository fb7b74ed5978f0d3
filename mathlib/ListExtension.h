#pragma once

#include <algorithm>
#include <cstddef>
#include <numeric>
#include <utility>
#include <vector>

#include "engine/math/Random.h"

namespace Tovu::MathLib {

// Draws one item after the other, each with a chance in proportion to its weight; items of weight 0 come last, in any
// order. There is one weight, a whole number, for each item. (For equal chances there is std::shuffle.)
template <class T>
void WeightedShuffle(std::vector<T>& list, std::vector<int> weights, Engine::Random& random) {
    double total = std::accumulate(weights.begin(), weights.end(), 0.0);
    if (total < 0) return;
    std::size_t index = 0;
    for (; total >= 1; ++index) {
        double pick = random.NextDouble() * total;
        std::size_t chosen = index;
        while (chosen + 1 < list.size() && pick >= weights[chosen]) pick -= weights[chosen++];
        total -= weights[chosen];
        std::swap(list[index], list[chosen]);
        std::swap(weights[index], weights[chosen]);
    }
    std::shuffle(list.begin() + static_cast<std::ptrdiff_t>(index), list.end(), random);
}

}  // namespace Tovu::MathLib
