#pragma once

#include <cmath>
#include <limits>
#include <type_traits>

// The three ways to round that the application uses, each by its name, and the one safe way from floating point to an
// integer.
namespace Engine {

// 2.5 -> 2, 3.5 -> 4.
template <class F>
F RoundHalfToEven(F v) {
    return std::nearbyint(v);
}

// 2.5 -> 3, -2.5 -> -2.
template <class F>
F RoundHalfUp(F v) {
    return std::floor(v + F(0.5));
}

// Toward zero. What does not fit becomes the nearest end of the range, not-a-number becomes 0.
template <class Integer, class F>
Integer Truncate(F v) {
    static_assert(std::is_integral_v<Integer> && std::is_floating_point_v<F>);
    using Limits = std::numeric_limits<Integer>;
    if (std::isnan(v)) return 0;
    // The largest integer may not exist in floating point; the power of two above it does.
    if (v >= std::ldexp(F(1), Limits::digits)) return Limits::max();
    if (v <= static_cast<F>(Limits::min())) return Limits::min();
    return static_cast<Integer>(v);
}

}  // namespace Engine
