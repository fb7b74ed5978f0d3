/*
 * Turns a Picture, a function from a point to its light, into PNG files, and supplies the star
 * glow and the repeatable random numbers that painters share. Write has Draw sample the picture
 * twice, once for each size, and Draw averages the samples of a pixel before it works out the
 * alpha.
 */
#include "tools/objects/Paint.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/render/Image.h"
#include "tools/shared/Text.h"

namespace Objects {
namespace {

constexpr int kSize = 128;
constexpr int kSamples = 3;  // of a pixel, on each side

// Clamps first, because a value outside 0 to 255 would wrap round in the conversion and turn an
// overbright spot dark.
std::uint8_t Byte(float value) {
    return static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
}

Engine::Image Draw(const Picture& picture, int pixels) {
    Engine::Image image{pixels, pixels, 4, {}};
    // The side of 2 is split into pixels * 3 parts: 2 / 384 for 128 pixels. Samples sit in the
    // middle of their parts, from -0.9974 to 0.9974, so the picture stays centred.
    const float step = 2.0f / static_cast<float>(pixels * kSamples);
    for (int y = 0; y < pixels; ++y) {
        for (int x = 0; x < pixels; ++x) {
            Vector3 color;
            float cover = 0;
            for (int i = 0; i < kSamples * kSamples; ++i) {
                const auto at = [&](int pixel, int part) {
                    return (static_cast<float>(pixel * kSamples + part) + 0.5f) * step - 1;
                };
                const Light light = picture({at(x, i % kSamples), at(y, i / kSamples)});
                color += light.color / static_cast<float>(kSamples * kSamples);
                cover += light.cover / static_cast<float>(kSamples * kSamples);
            }
            // Light that adds to the ground becomes a colour that covers as much as it shines.
            const float alpha = std::clamp(std::max({cover, color.x, color.y, color.z}), 0.0f, 1.0f);
            // Colour is stored undimmed by alpha. Light of (0.5, 0.25, 0) without cover gives
            // alpha 0.5 and scale 2, so (1, 0.5, 0) is stored. Where there is neither light nor
            // cover, 0 avoids a division by zero.
            const float scale = alpha > 0 ? 1 / alpha : 0;
            image.pixels.insert(image.pixels.end(),
                                {Byte(color.x * scale), Byte(color.y * scale), Byte(color.z * scale), Byte(alpha)});
        }
    }
    return image;
}

}  // namespace

void Write(const std::string& folder, const std::string& name, const Picture& picture) {
    Tools::WriteFile(folder + "/" + name + ".png", Engine::EncodePng(Draw(picture, kSize)));
    // Drawn again from the picture at 256 pixels, not enlarged, so fine detail is real.
    Tools::WriteFile(folder + "/" + name + "@2x.png", Engine::EncodePng(Draw(picture, 2 * kSize)));
}

Vector3 Glow(Vector2 fromCenter, float radius, Vector3 color) {
    // From here on distances count in star radii, so radius must not be 0. The core is gone at
    // 1.15 and the halo at 6; callers may skip points beyond that.
    const float r = Length(fromCenter) / radius;
    const float core = Step(1.15f, 0.7f, r);
    const float halo = 0.55f / (1 + r * r * 1.6f) * Step(6, 1, r);
    return color * (core + halo) + Vector3{1, 1, 1} * (0.75f * core);
}

float Random(int number) {
    // Unsigned arithmetic wraps without error, so negative numbers work too. Changing a constant
    // moves the stars in every picture that uses them.
    auto hash = static_cast<std::uint32_t>(number) * 2654435761u;
    hash = (hash ^ (hash >> 15)) * 2246822519u;
    hash = (hash ^ (hash >> 13)) * 3266489917u;
    // Keeps 24 bits, which a float holds exactly, so the result stays below 1. Random(0) is
    // exactly 0.
    return static_cast<float>((hash ^ (hash >> 16)) & 0xffffff) / 16777216.0f;
}

}  // namespace Objects
