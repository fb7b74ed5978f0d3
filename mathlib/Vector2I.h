/*
 * Arithmetic on pairs of 32-bit integers, computed in 64 bits and cut back by Wrapped.
 */
#pragma once

#include <cstdint>

#include "engine/math/Rounding.h"
#include "engine/math/Vector.h"

namespace Tovu::MathLib {

// Two whole numbers. Sums and products wrap around at 32 bits.
struct Vector2I {
    std::int32_t x = 0;
    std::int32_t y = 0;

    static const Vector2I zero;
    static const Vector2I one;
    static const Vector2I up;
    static const Vector2I down;
    static const Vector2I left;
    static const Vector2I right;

    constexpr Vector2I() = default;
    constexpr Vector2I(std::int32_t x, std::int32_t y) : x(x), y(y) {}
    // Toward zero.
    explicit Vector2I(Engine::Vector2 v)
        : x(Engine::Truncate<std::int32_t>(v.x)), y(Engine::Truncate<std::int32_t>(v.y)) {}
    // The z component is dropped.
    explicit Vector2I(const Engine::Vector3& v) : Vector2I(v.XY()) {}

    // A float holds whole numbers exactly only up to 2^24: 16777217 becomes 16777216.
    constexpr operator Engine::Vector2() const { return {static_cast<float>(x), static_cast<float>(y)}; }

    friend constexpr bool operator==(const Vector2I&, const Vector2I&) = default;
    // The smallest 32-bit value has no positive counterpart and comes back unchanged.
    constexpr Vector2I operator-() const { return Wrapped(-Wide(x), -Wide(y)); }
    friend constexpr Vector2I operator+(Vector2I a, Vector2I b) { return Wrapped(Wide(a.x) + b.x, Wide(a.y) + b.y); }
    friend constexpr Vector2I operator-(Vector2I a, Vector2I b) { return Wrapped(Wide(a.x) - b.x, Wide(a.y) - b.y); }
    friend constexpr Vector2I operator*(Vector2I a, std::int32_t k) { return Wrapped(Wide(a.x) * k, Wide(a.y) * k); }
    friend constexpr Vector2I operator*(std::int32_t k, Vector2I a) { return a * k; }
    static constexpr Vector2I Scale(Vector2I a, Vector2I b) { return Wrapped(Wide(a.x) * b.x, Wide(a.y) * b.y); }

private:
    using Wide = std::int64_t;
    // Signed overflow in 32 bits would be undefined. Sums and products of two 32-bit numbers
    // always fit into 64, and the narrowing keeps the low 32 bits: 2147483647 + 1 gives
    // -2147483648.
    static constexpr Vector2I Wrapped(Wide x, Wide y) {
        return {static_cast<std::int32_t>(x), static_cast<std::int32_t>(y)};
    }
};

// The constants are defined out here because the type is still incomplete inside its own body,
// where a constexpr member of it is not possible.
inline constexpr Vector2I Vector2I::zero{0, 0};
inline constexpr Vector2I Vector2I::one{1, 1};
inline constexpr Vector2I Vector2I::up{0, 1};
inline constexpr Vector2I Vector2I::down{0, -1};
inline constexpr Vector2I Vector2I::left{-1, 0};
inline constexpr Vector2I Vector2I::right{1, 0};

}  // namespace Tovu::MathLib
