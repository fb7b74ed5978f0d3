#pragma once

namespace Engine {

// Red, green, blue and coverage, each from 0 to 1; not premultiplied.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    friend constexpr bool operator==(const Color&, const Color&) = default;
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    friend constexpr Color operator*(const Color& x, const Color& y) {
        return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a};
    }
    // From `x` at 0 or below to `y` at 1 or above.
    friend constexpr Color Mix(const Color& x, const Color& y, float part) {
        const float t = part < 0 ? 0 : part > 1 ? 1 : part;
        return {x.r + (y.r - x.r) * t, x.g + (y.g - x.g) * t, x.b + (y.b - x.b) * t, x.a + (y.a - x.a) * t};
    }
};

}  // namespace Engine
