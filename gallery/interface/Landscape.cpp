/*
 * Paints a picture pixel by pixel, from back to front: an evening sky, the Moon, a far range of
 * hills and a near one. Lengths are measured in picture heights, so the Moon stays round in any
 * format and a wider picture shows more of the scene.
 */
#include "gallery/interface/Landscape.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Color32.h"
#include "engine/render/Texture.h"

namespace Tovu::Interface {
namespace {

using Engine::Color;

// The three waves add up to at most 0.085 either way, so a range at 0.33 stays between 0.245 and
// 0.415 of the height.
float Hills(float x, float height, float step) {
    return height + 0.05f * std::sin(step * x) + 0.025f * std::sin(2.7f * step * x + 1) +
           0.01f * std::sin(7.3f * step * x);
}

}  // namespace

std::shared_ptr<Engine::Texture> MakeLandscape(int width, int height) {
    constexpr Color kNight{0.07f, 0.1f, 0.24f};
    constexpr Color kGlow{0.95f, 0.55f, 0.3f};
    constexpr Color kFar{0.2f, 0.16f, 0.27f};
    constexpr Color kNear{0.1f, 0.09f, 0.17f};
    constexpr Color kMoon{0.98f, 0.95f, 0.85f};
    // The pixels start empty and are appended row by row, so the loops must keep y outside and x
    // inside. Row 0 is the foot of the picture.
    Engine::Image image{width, height, 4, {}};
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // Divided by the height, not the width: a picture of 600 by 400 runs from 0 to 1.5
            // across.
            const float across = static_cast<float>(x) / static_cast<float>(height);
            const float up = static_cast<float>(y) / static_cast<float>(height);
            const float soft = static_cast<float>(height);  // edges are one pixel wide
            // Pure glow up to 0.25, full night from 0.85. Without the max, pow would get a
            // negative base with a fractional exponent and return NaN below 0.25.
            Color color = Mix(kGlow, kNight, std::pow(std::max(up - 0.25f, 0.0f) / 0.6f, 0.7f));
            const float toMoon = std::hypot(across - 0.75f, up - 0.75f) - 0.05f;
            // The distance to the rim, in pixels, becomes the weight: 0.5 on the rim, 1 half a
            // pixel inside, 0 half a pixel outside. Further off it leaves that range, so Mix has
            // to limit it.
            color = Mix(color, kMoon, 0.5f - toMoon * soft);
            color = Mix(color, kFar, 0.5f - (up - Hills(across, 0.33f, 4)) * soft);
            // Painted last, to cover the far range. The shift by 2 and the other step keep the two
            // ridges from running alike.
            color = Mix(color, kNear, 0.5f - (up - Hills(across + 2, 0.2f, 6)) * soft);
            const Engine::Color32 bytes = color;
            image.pixels.insert(image.pixels.end(), {bytes.r, bytes.g, bytes.b, 255});
        }
    }
    return std::make_shared<Engine::Texture>(std::move(image));
}

}  // namespace Tovu::Interface
