#pragma once

#include <algorithm>
#include <string>

#include "engine/math/Color.h"
#include "engine/math/Rounding.h"

// Colours as text, the way tags in texts hold them: "ff8000ff" is red, green, blue and coverage.
namespace Tovu::Interface {

// Two digits for a part from 0 to 1.
inline std::string FloatToHex(float value) {
    constexpr const char* SYMBOLS = "0123456789abcdef";
    const int byte = std::clamp(Engine::Truncate<int>(Engine::RoundHalfToEven(value * 255)), 0, 255);
    return {SYMBOLS[byte / 16], SYMBOLS[byte % 16]};
}

inline std::string Hex(const Engine::Color& color) {
    return FloatToHex(color.r) + FloatToHex(color.g) + FloatToHex(color.b) + FloatToHex(color.a);
}

}  // namespace Tovu::Interface
