#include "tools/pictures/ShareGround.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

#include "engine/math/Vector.h"
#include "engine/render/Image.h"
#include "tools/shared/Text.h"

namespace Pictures {
namespace {

using Engine::Vector3;

constexpr int kPixels = 1024;
constexpr float kRadius = 880;
constexpr float kCenterX = 296;
constexpr float kTop = 790;  // of the globe, from the picture's upper edge
constexpr float kTilt = 17 * std::numbers::pi_v<float> / 180;
constexpr float kDegrees = 180 / std::numbers::pi_v<float>;

// Of 255, like every colour of the interface.
constexpr Vector3 kZenith{10, 14, 26};
constexpr Vector3 kBlue{24, 40, 104};
constexpr Vector3 kAfterglow{196, 128, 132};
constexpr Vector3 kRimWarm{255, 214, 206};
constexpr Vector3 kRimCool{92, 118, 232};
constexpr Vector3 kLand{13, 17, 27};
constexpr Vector3 kGrid{150, 166, 200};

// Degrees on the globe, seen from a little above its pole's side. The point lies within a circle of 1.
struct Place {
    float latitude;
    float longitude;
};
Place PlaceAt(float x, float y) {
    const float z = std::sqrt(std::max(1 - x * x - y * y, 0.0f));
    const float height = y * std::cos(kTilt) + z * std::sin(kTilt);
    const float depth = z * std::cos(kTilt) - y * std::sin(kTilt);
    return {std::asin(std::clamp(height, -1.0f, 1.0f)) * kDegrees, std::atan2(x, depth) * kDegrees};
}

// How strongly a line shows that runs through each multiple of the step: equally thin wherever it runs.
float Line(float degrees, float step, float degreesPerPixel) {
    const float distance = std::abs(degrees - step * std::round(degrees / step)) / std::max(degreesPerPixel, 1e-6f);
    return std::clamp(1.2f - distance, 0.0f, 1.0f);
}

float Network(float x, float y) {
    constexpr float kPixel = 1 / kRadius;
    const Place here = PlaceAt(x, y);
    const Place right = PlaceAt(x + kPixel, y);
    const Place below = PlaceAt(x, y - kPixel);
    const auto turn = [](float degrees) { return std::remainder(degrees, 360.0f); };
    const float parallel =
        Line(here.latitude, 10, std::hypot(right.latitude - here.latitude, below.latitude - here.latitude));
    const float meridian = Line(
        here.longitude, 30, std::hypot(turn(right.longitude - here.longitude), turn(below.longitude - here.longitude)));
    return std::max(parallel, here.latitude < 80 ? meridian : 0);
}

Vector3 Color(float x, float y) {
    const float dx = x - kCenterX;
    const float dy = kTop + kRadius - y;
    const float distance = std::hypot(dx, dy) - kRadius;
    const float side = std::atan2(dx, dy) * kDegrees;  // from the top of the globe, where the light is
    const float warmth = std::exp(-side * side / (17 * 17));

    const float above = std::max(distance, 0.0f);
    Vector3 sky = Mix(kZenith, kBlue, 0.72f * std::exp(-above / 420) * (0.35f + 0.65f * (1 - warmth)));
    sky = Mix(sky, kAfterglow, warmth * (0.62f * std::exp(-above / 95) + 0.16f * std::exp(-above / 260)));
    const Vector3 rim = Mix(kRimCool, kRimWarm, warmth * 1.15f);
    sky = Mix(sky, rim, 0.45f * std::exp(-above / 10));

    const float inside = std::max(-distance, 0.0f);
    Vector3 ground = Mix(kLand, kGrid, 0.15f * Network(dx / kRadius, dy / kRadius));
    ground = Mix(ground, rim, 0.16f * std::exp(-inside / 26));

    const Vector3 color = Mix(ground, sky, distance + 0.5f);
    return Mix(color, rim, std::exp(-distance * distance / 3.2f));
}

// A step of noise in place of bands: the same for the same pixel.
float Grain(std::uint32_t x, std::uint32_t y) {
    std::uint32_t h = x * 374761393u + y * 668265263u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return static_cast<float>((h ^ (h >> 16)) & 0xffff) / 65536.0f;
}

}  // namespace

void WriteShareGround(const std::string& folder) {
    Engine::Image image{kPixels, kPixels, 3, {}};
    for (int row = 0; row < kPixels; ++row) {
        for (int x = 0; x < kPixels; ++x) {
            const int y = kPixels - 1 - row;
            const Vector3 color = Color(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
            const float grain = Grain(static_cast<std::uint32_t>(x), static_cast<std::uint32_t>(y));
            for (const float channel : {color.x, color.y, color.z}) {
                image.pixels.push_back(static_cast<std::uint8_t>(std::clamp(channel + grain, 0.0f, 255.0f)));
            }
        }
    }
    Tools::WriteFile(folder + "/shareGround@1.png", Engine::EncodePng(image));
}

}  // namespace Pictures
