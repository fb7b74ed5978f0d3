#include "mathlib/Noise3.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/math/Rounding.h"

namespace Tovu::MathLib {

namespace {

// A coordinate between two corners of the lattice.
struct Place {
    explicit Place(float v) : below(std::floor(v)), corner(Engine::Truncate<int>(below)), offset(v - below) {}
    float Blend() const { return offset * offset * (3 - 2 * offset); }

    float below;
    int corner;
    float offset;
};

}  // namespace

Noise3::Noise3(Engine::Random random) {
    const auto coordinate = [&] { return static_cast<float>(2 * random.NextDouble() - 1); };
    for (Engine::Vector3& gradient : gradients_) {
        gradient.x = coordinate();
        gradient.y = coordinate();
        gradient.z = coordinate();
        gradient = Normalized(gradient);
    }
    std::iota(order_.begin(), order_.end(), std::uint8_t{0});
    std::shuffle(order_.begin(), order_.end(), random);
}

float Noise3::Value(const Engine::Vector3& at) const {
    const Place x(at.x);
    const Place y(at.y);
    const Place z(at.z);
    const auto corner = [&](int dx, int dy, int dz) {
        const int column = order_[(order_[(x.corner + dx) & 255] + y.corner + dy) & 255];
        const Engine::Vector3& gradient = gradients_[(column + z.corner + dz) & 255];
        return Dot(gradient, Engine::Vector3{x.offset - static_cast<float>(dx), y.offset - static_cast<float>(dy),
                                             z.offset - static_cast<float>(dz)});
    };
    const auto blend = [](float t, float a, float b) { return a + (b - a) * t; };
    const auto layer = [&](int dz) {
        return blend(y.Blend(), blend(x.Blend(), corner(0, 0, dz), corner(1, 0, dz)),
                     blend(x.Blend(), corner(0, 1, dz), corner(1, 1, dz)));
    };
    return blend(z.Blend(), layer(0), layer(1));
}

}  // namespace Tovu::MathLib
