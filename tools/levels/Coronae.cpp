/*
 * Paints three ridged coronae into a map that spans the globe, with 180 degrees west at the first
 * column and the south pole at the first row. WithCoronae turns a pixel into longitude and
 * latitude, OnPlane turns those into kilometres about a corona's middle, and At draws height,
 * brightness and cover from noise. Where coronae overlap, the one in which the pixel lies deepest
 * wins. Heights are not kept: the slope between neighbouring columns becomes light, which is mixed
 * into the old pixel by the cover.
 */
#include "tools/levels/Coronae.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/math/Vector.h"
#include "mathlib/Noise3.h"
#include "tools/shared/Angles.h"

namespace {

using Engine::Vector2;
using Engine::Vector3;

constexpr float kRadius = 236;  // of Miranda; all lengths are kilometres

struct Corona {
    float longitude, latitude;  // of its middle, degrees
    float wide, high;           // halves of it
    float corners;              // 2 for an oval, more for a box
    float turn;                 // radians
    float belt;                 // how broad the ridges about its middle are
    bool hasChevron;
};
constexpr Corona kCoronae[] = {{73.7f, -29.1f, 165, 140, 2.6f, 0.2f, 75, false},
                               {257.1f, -22.8f, 150, 125, 3, -0.3f, 84, false},
                               {325.7f, -66.9f, 100, 86, 7, 0.5f, 48, true}};

struct Ground {
    float depth = -1e9f;  // from the edge inwards
    float inside = 0;     // from 0 outside to 1
    float height = 0;
    float light = 0;  // brighter or darker than elsewhere
};

// The limits may also fall, and so does the result then: Smooth(89, 65, 77) has t = -12 / -24 =
// 0.5 and gives 0.5.
float Smooth(float from, float to, float x) {
    const float t = std::clamp((x - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

// From the middle of a corona to the east and to the north.
Vector2 OnPlane(const Corona& corona, float longitude, float latitude) {
    // Whole turns do not matter, as only sine and cosine of this are used: 257.1 degrees serves as
    // well as -102.9.
    const float away = longitude - corona.longitude * kPi / 180;
    const float middle = corona.latitude * kPi / 180;
    const float up = std::sin(middle) * std::sin(latitude) + std::cos(middle) * std::cos(latitude) * std::cos(away);
    const Vector2 way{std::cos(latitude) * std::sin(away),
                      std::cos(middle) * std::sin(latitude) - std::sin(middle) * std::cos(latitude) * std::cos(away)};
    // The length of way is the sine of the angle; it is divided out and the arc along the ground
    // takes its place. In the very middle both are 0, and the lower limit prevents 0 / 0.
    return way * (kRadius * std::acos(std::clamp(up, -1.0f, 1.0f)) / std::max(Length(way), 1e-6f));
}

Ground At(const Corona& corona, const Tovu::MathLib::Noise3& noise, Vector2 at) {
    const float seed = corona.longitude;
    const auto value = [&](float x, float y, float z) { return noise.Value({x, y, z + seed}); };
    at += Vector2{value(at.x / 60, at.y / 60, 0.3f), value(at.x / 60, at.y / 60, 5.3f)} * 16;
    const float x = at.x * std::cos(corona.turn) + at.y * std::sin(corona.turn);
    const float y = at.y * std::cos(corona.turn) - at.x * std::sin(corona.turn);
    // This is 1 on the edge and less inside. In the first corona x = 82.5, y = 0 gives 82.5 / 165
    // = 0.5, and a depth of 0.5 * 140 = 70.
    const float part = std::pow(
        std::pow(std::abs(x) / corona.wide, corona.corners) + std::pow(std::abs(y) / corona.high, corona.corners),
        1 / corona.corners);
    const float depth = (1 - part) * corona.high;
    // Height jumps at this limit, but inside is still 0 there, so the jump stays unseen.
    if (depth < -12) return {};

    // Noise that is drawn out along the edge makes ridges that begin and end.
    const Vector2 way = Vector2{x, y} * (1 / std::max(Length(at), 1e-3f));
    // The direction goes in as a unit vector, not as an angle, so the ridges close around the
    // middle without a seam.
    const auto along = [&](float broad, float length) {
        return noise.Value({depth / broad + seed, way.x * corona.high / length, way.y * corona.high / length});
    };
    const float belt = Smooth(corona.belt + 14, corona.belt - 10, depth);
    const float track = along(6.5f, 70) + 0.6f * along(3.1f, 35);
    const float field = value((x + 0.5f * y) / 7, (y - 0.5f * x) / 55, 3.5f) + 0.8f * value(x / 16, y / 16, 7.5f);
    Ground ground{depth};
    ground.inside = Smooth(-2, 3, depth);
    ground.height = 2.6f * std::lerp(0.6f * field, track, belt) - 2.4f * std::exp(-depth * depth / 30);
    ground.light = std::lerp(0.2f * value(x / 30, y / 30, 1.7f), 0.3f * along(15, 160), belt);
    if (corona.hasChevron) {
        // Zero along a V with its tip at x = 10, y = -18; at x = 30 it passes y = 0. A darker V
        // runs 20 below the bright one.
        const float arm = y + 18 - 0.9f * std::abs(x - 10);
        ground.light += 0.24f * std::exp(-arm * arm / 120) * Smooth(85, 60, std::abs(x)) -
                        0.08f * std::exp(-(arm + 20) * (arm + 20) / 160);
    }
    return ground;
}

}  // namespace

Engine::Image WithCoronae(Engine::Image map) {
    const Tovu::MathLib::Noise3 noise{Engine::Random(8)};
    // Rows use the same step as columns, so the map must be twice as wide as high to reach from
    // pole to pole.
    const float step = 2 * kPi / static_cast<float>(map.width);
    const auto at = [&](int x, int y) {
        const float latitude = (static_cast<float>(y) + 0.5f) * step - kPi / 2;
        const float longitude = (static_cast<float>(x) + 0.5f) * step - kPi;
        Ground all;
        for (const Corona& corona : kCoronae) {
            const Ground ground = At(corona, noise, OnPlane(corona, longitude, latitude));
            if (ground.depth > all.depth) all = ground;
        }
        return all;
    };
    // Light from the west, as on the rest of the map.
    constexpr float kPlain = 140;
    const auto channels = static_cast<std::size_t>(map.channels);
    for (int y = 0; y < map.height; ++y) {
        const float narrow = std::cos((static_cast<float>(y) + 0.5f) * step - kPi / 2);
        // One column west of the first is the same place as the last column, so the slope has no
        // break at the map's edge.
        Ground before = at(-1, y);
        for (int x = 0; x < map.width; ++x) {
            const Ground ground = at(x, y);
            // Columns draw together towards the poles; the limit of 0.2 keeps the slope from
            // growing without bound there.
            const float rise = (ground.height - before.height) / (step * kRadius * std::max(narrow, 0.2f));
            const float shown = kPlain * (1 + ground.light + std::clamp(0.4f * rise, -0.35f, 0.35f));
            before = ground;
            std::uint8_t* pixel = &map.pixels[static_cast<std::size_t>(y * map.width + x) * channels];
            for (std::size_t c = 0; c < channels; ++c) {
                pixel[c] = static_cast<std::uint8_t>(std::lerp(static_cast<float>(pixel[c]), shown, ground.inside));
            }
        }
    }
    return map;
}
