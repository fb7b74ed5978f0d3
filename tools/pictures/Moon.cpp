#include "tools/pictures/Moon.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/math/Vector.h"
#include "tools/pictures/Picture.h"

namespace Pictures {
namespace {

using Engine::Vector3;

constexpr int kSize = 96;
constexpr float kRadians = std::numbers::pi_v<float> / 180;

// Round areas of the surface in degrees: positive longitudes are on the right, toward Mare Crisium.
struct Spot {
    float latitude;
    float longitude;
    float radius;
};

// The seas flow together where they meet.
constexpr Spot kSeas[] = {
    {34, -17, 19},                                              // Imbrium
    {28, 17, 11},                                               // Serenitatis
    {9, 30, 13},    {2, 24, 7},                                 // Tranquillitatis
    {17, 59, 8},                                                // Crisium
    {-4, 50, 9},    {-13, 52, 8},                               // Fecunditatis
    {-15, 35, 7},                                               // Nectaris
    {-20, -16, 10},                                             // Nubium
    {-24, -39, 7},                                              // Humorum
    {-9, -23, 9},                                               // Cognitum
    {13, 4, 5},                                                 // Vaporum
    {22, -56, 13},  {8, -52, 13}, {40, -58, 8}, {-2, -40, 11},  // Procellarum
    {57, -32, 5},   {59, -14, 5}, {58, 4, 5},   {55, 22, 5},    // Frigoris
};

// Bright craters with their rays: Tycho, Copernicus, Kepler, Aristarchus.
constexpr Spot kCraters[] = {{-43, -11, 5}, {10, -20, 4}, {8, -38, 2.5f}, {24, -47, 2}};

Vector3 Direction(float latitude, float longitude) {
    const float lat = latitude * kRadians;
    const float lon = longitude * kRadians;
    return {std::cos(lat) * std::sin(lon), std::sin(lat), std::cos(lat) * std::cos(lon)};
}

// Smooth, between -1 and 1, with features of about 1.
float Noise(Vector3 p) {
    return (std::sin(p.x * 2.1f + 1.3f * std::sin(p.y * 1.7f)) + std::sin(p.y * 2.3f + 1.1f * std::sin(p.z * 1.9f)) +
            std::sin(p.z * 2.7f + 1.2f * std::sin(p.x * 1.5f))) /
           3;
}

// 1 in the middle, about a third at the radius, nothing far away.
float Presence(const Spot& spot, Vector3 p) {
    const float distance = std::acos(std::clamp(Dot(p, Direction(spot.latitude, spot.longitude)), -1.0f, 1.0f));
    const float part = distance / kRadians / spot.radius;
    return std::exp(-part * part);
}

float Light(Vector3 p) {
    float sea = 0.10f * Noise(p * 7) + 0.07f * Noise(p * 19);
    for (const Spot& spot : kSeas) sea += Presence(spot, p);
    const float depth = std::clamp((sea - 0.22f) / 0.4f, 0.0f, 1.0f);
    float light = 0.92f + 0.04f * Noise(p * 11) + 0.03f * Noise(p * 29);
    light -= (0.32f + 0.05f * Noise(p * 5)) * depth * depth * (3 - 2 * depth);
    for (const Spot& spot : kCraters)
        light += 0.22f * Presence(spot, p) + 0.06f * Presence({spot.latitude, spot.longitude, spot.radius * 3}, p);
    return std::clamp(light, 0.0f, 1.0f);
}

}  // namespace

void WriteMoon(const std::string& folder) {
    // Once for each pixel of the largest picture.
    constexpr int kPixels = 4 * kSize;
    std::vector<float> lights;
    for (int i = 0; i < kPixels * kPixels; ++i) {
        const float x = (static_cast<float>(i % kPixels) + 0.5f) / kPixels * 2 - 1;
        const float y = 1 - (static_cast<float>(i / kPixels) + 0.5f) / kPixels * 2;
        // The shader cuts the edge, so the surface goes on beyond it.
        lights.push_back(Light(Normalized(Vector3{x, y, std::sqrt(std::max(1 - x * x - y * y, 0.0f))})));
    }
    const auto light = [&](Vector2 place) {  // 0 to 1 over the whole disc
        const int pixel = static_cast<int>(place.y * kPixels) * kPixels + static_cast<int>(place.x * kPixels);
        return lights[static_cast<std::size_t>(pixel)];
    };
    Write(folder, "moonDisc", {kSize, kSize}, [&](Vector2 p) { return Paint{light(p / kSize), 1}; });
    constexpr float kIconSize = 32;
    Write(folder, "fullMoon", {kIconSize, kIconSize}, [&](Vector2 p) {
        const bool isInside = Length(p - Vector2{kIconSize, kIconSize} / 2) < kIconSize / 2;
        return Paint{light(p / kIconSize), isInside ? 1.0f : 0.0f};
    });
}

}  // namespace Pictures
