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
};

}  // namespace Engine
