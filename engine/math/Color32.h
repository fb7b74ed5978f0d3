#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/math/Color.h"

namespace Engine {

// A colour in four bytes, as meshes and pictures hold it.
struct Color32 {
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;
    std::uint8_t a = 255;

    constexpr Color32() = default;
    constexpr Color32(std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    constexpr Color32(const Color& c) : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}
    constexpr operator Color() const { return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f}; }

    friend constexpr bool operator==(const Color32&, const Color32&) = default;

private:
    static constexpr std::uint8_t Byte(float v) {
        // Written so that not-a-number becomes 0.
        return v > 0 ? static_cast<std::uint8_t>(std::min(v, 1.0f) * 255 + 0.5f) : std::uint8_t{0};
    }
};

}  // namespace Engine
