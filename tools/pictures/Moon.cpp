#include "tools/pictures/Moon.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <random>
#include <utility>
#include <vector>

#include "engine/math/Vector.h"
#include "tools/pictures/Picture.h"
#include "tools/shared/Angles.h"

namespace Pictures {
namespace {

using Engine::Vector3;

constexpr int kSize = 96;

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

// Between -1 and 1, with features of about 1.
float Noise(Vector3 p) {
    const auto corner = [](int x, int y, int z) {
        std::uint32_t hash = static_cast<std::uint32_t>(x) * 73856093u ^ static_cast<std::uint32_t>(y) * 19349663u ^
                             static_cast<std::uint32_t>(z) * 83492791u;
        hash = (hash ^ (hash >> 13)) * 1274126177u;
        return static_cast<float>((hash ^ (hash >> 16)) & 0xffff) / 32767.5f - 1;
    };
    const Vector3 cell{std::floor(p.x), std::floor(p.y), std::floor(p.z)};
    const auto ease = [](float t) { return t * t * (3 - 2 * t); };
    const float x = ease(p.x - cell.x), y = ease(p.y - cell.y), z = ease(p.z - cell.z);
    float sum = 0;
    for (int i = 0; i < 8; ++i) {
        const int dx = i & 1, dy = i >> 1 & 1, dz = i >> 2;
        sum += (dx ? x : 1 - x) * (dy ? y : 1 - y) * (dz ? z : 1 - z) *
               corner(static_cast<int>(cell.x) + dx, static_cast<int>(cell.y) + dy, static_cast<int>(cell.z) + dz);
    }
    return sum;
}

// Rough at all sizes, like ground.
float Ground(Vector3 p) {
    float sum = 0;
    for (float size = 1; size > 0.05f; size /= 2) sum += size * Noise(p / size);
    return sum / 2;
}

float Degrees(Vector3 a, Vector3 b) {
    return std::acos(std::clamp(Dot(a, b), -1.0f, 1.0f)) / kRadians;
}

// 1 in the middle, about a third at the radius, nothing far away.
float Presence(const Spot& spot, Vector3 p) {
    const float part = Degrees(p, Direction(spot.latitude, spot.longitude)) / spot.radius;
    return std::exp(-part * part);
}

// Small ones everywhere, as many of half the size as the sky has thrown: four times.
std::vector<std::pair<Vector3, float>> SmallCraters() {
    std::mt19937 random(1969);
    const auto any = [&] { return static_cast<float>(random() >> 8) / (1 << 24); };
    std::vector<std::pair<Vector3, float>> craters;
    for (int i = 0; i < 1500; ++i) {
        const float latitude = std::asin(2 * any() - 1) / kRadians;
        const float longitude = 180 * any() - 90;
        craters.emplace_back(Direction(latitude, longitude), 0.5f / std::sqrt(0.015f + any()));
    }
    return craters;
}

// A dark floor in a bright wall.
float SmallCraterLight(Vector3 p) {
    static const auto craters = SmallCraters();
    float light = 0;
    for (const auto& [middle, radius] : craters) {
        if (Dot(p, middle) < 0.98f) continue;
        const float part = Degrees(p, middle) / radius;
        const float wall = (part - 1) / 0.25f;
        light += 0.045f * std::exp(-wall * wall) - 0.05f * std::exp(-std::pow(part / 0.7f, 4.0f));
    }
    return light;
}

// What flew out of the youngest craters lies around them in lines.
float Rays(const Spot& crater, Vector3 p) {
    const Vector3 middle = Direction(crater.latitude, crater.longitude);
    const float distance = Degrees(p, middle) / crater.radius;
    const Vector3 away = Normalized(p - middle * Dot(p, middle));
    const float line = std::max(0.0f, Noise(away * 6) + 0.4f * Noise(away * 17));
    return line * std::exp(-distance / 4) * std::min(1.0f, distance);
}

float Light(Vector3 p) {
    // Their shores are as rough as the ground.
    const Vector3 shore{Ground(p * 4), Ground(p * 4 + Vector3{9, 0, 0}), Ground(p * 4 + Vector3{0, 9, 0})};
    float sea = 0.20f * Ground(p * 9);
    for (const Spot& spot : kSeas) sea += Presence(spot, Normalized(p + shore * 0.14f));
    const float depth = std::clamp((sea - 0.32f) / 0.20f, 0.0f, 1.0f);
    const float isSea = depth * depth * (3 - 2 * depth);
    float light = 0.84f + 0.16f * Ground(p * 9) + SmallCraterLight(p) * (1 - 0.6f * isSea);
    light -= (0.27f + 0.10f * Ground(p * 3)) * isSea;
    for (const Spot& spot : kCraters) light += 0.14f * Presence(spot, p) + 0.16f * Rays(spot, p);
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
