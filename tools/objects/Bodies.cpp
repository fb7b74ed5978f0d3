/*
 * Makes functions that paint a body point by point: each takes a place around the middle (0, 0)
 * and gives a Light, a colour with how much it covers. Star, comet and meteors are sums of glows
 * that fade with distance. Planet and rock find the spot of a solid that faces the viewer and
 * shade it by kSunlight, while the satellite is laid from flat parts, the nearest last. The
 * functions change nothing they hold, so the order of the points does not matter. A planet's map
 * is read once, when its picture is made.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <stdexcept>

#include "engine/render/Image.h"
#include "tools/objects/Paint.h"
#include "tools/shared/Angles.h"
#include "tools/shared/Shape.h"
#include "tools/shared/Text.h"

namespace Objects {
namespace {

// Turns x towards y: (1, 0) by a quarter turn becomes (0, 1). To draw something that is itself
// turned, the callers turn the point the other way.
Vector2 Turned(Vector2 p, float angle) {
    const float c = std::cos(angle), s = std::sin(angle);
    return {p.x * c - p.y * s, p.x * s + p.y * c};
}

// Longitude and latitude of an equirectangular map, with its sides joined.
Vector3 Sample(const Engine::Image& map, Vector3 at) {
    // The middle of the map faces the viewer: (0, 0, 1) gives u = 0.5. At the far side u can reach
    // 1, and the remainder below leads back to column 0.
    const float u = std::atan2(at.x, at.z) / (2 * kPi) + 0.5f;
    const float v = std::asin(std::clamp(at.y, -1.0f, 1.0f)) / kPi + 0.5f;
    const int x = static_cast<int>(u * static_cast<float>(map.width)) % map.width;
    // At the upper pole v is 1, which would be one row too far.
    const int y = std::min(static_cast<int>(v * static_cast<float>(map.height)), map.height - 1);
    const std::uint8_t* pixel = map.At(x, y);
    return Vector3{static_cast<float>(pixel[0]), static_cast<float>(pixel[1]), static_cast<float>(pixel[2])} / 255;
}

// Of the planet's radius; the brightness of each part of the rings.
float Ring(float radius) {
    constexpr std::array<std::array<float, 3>, 4> parts{
        {{1.28f, 1.58f, 0.25f}, {1.58f, 2.02f, 0.95f}, {2.02f, 2.11f, 0.08f}, {2.11f, 2.35f, 0.6f}}};
    for (const auto& [inner, outer, light] : parts) {
        // The inner edge belongs to a part and the outer does not, so 1.58 counts for the second
        // part alone. The sine draws fine grooves, between 0.8 and 1 of the brightness.
        if (radius >= inner && radius < outer) return light * (0.9f + 0.1f * std::sin(radius * 90));
    }
    return 0;
}

float Cover(const Pictures::Shape& shape, Vector2 p) {
    return Step(0.008f, -0.008f, shape(p));
}

}  // namespace

Picture Star(Vector3 color) {
    // From the glow a grey ring is taken away, strongest between the radii 0.14 and 0.15 and gone
    // at the centre and from 0.23 outwards.
    return [=](Vector2 p) {
        Vector3 light = Glow(p, 0.2f, color) -
                        Vector3{0.5f, 0.5f, 0.5f} * Step(0.23f, 0.15f, Length(p)) * (1 - Step(0.14f, 0, Length(p)));
        // Spikes, as telescopes draw them.
        for (const float along : {std::abs(p.x), std::abs(p.y)}) {
            // The other one of the two distances: for (0.3, -0.1) the spike along x has 0.4 - 0.3
            // = 0.1 across, and the one along y has 0.3.
            const float across = std::abs(p.x) + std::abs(p.y) - along;
            light += color * (0.5f * std::exp(-across * 70) * Step(0.95f, 0.1f, along));
        }
        return Light{light * Step(1, 0.7f, Length(p))};
    };
}

Picture Planet(const std::string& mapPath, float tilt, bool hasRings) {
    // Shared, so that copies of the picture do not copy the map. A file that cannot be decoded
    // throws here and not while painting.
    const auto map = std::make_shared<Engine::Image>(Engine::DecodeImage(Tools::ReadFile(mapPath)).value());
    if (map->channels < 3) throw std::runtime_error("no colours in " + mapPath);
    // Leaves room for the rings, which reach 2.35 radii: 0.4 * 2.35 = 0.94, just inside the edge
    // at 1.
    const float radius = hasRings ? 0.4f : 0.88f;
    return [=](Vector2 point) {
        const Vector2 p = Turned(point, tilt) / radius;
        Light light;
        const float r = Length(p);
        const float z = std::sqrt(std::max(0.0f, 1 - r * r));
        if (r < 1) {
            // The map turns with the planet but the Sun does not, so the point is turned back
            // before it meets the light.
            const float day = std::max(0.0f, Dot(Vector3{Turned(p, -tilt), z}, kSunlight));
            light = {Sample(*map, {p.x, p.y, z}) * (std::pow(day, 0.75f) * 1.25f), Step(0, 0.1f, day)};
        }
        if (hasRings) {
            constexpr float openness = 0.32f;
            // A circle seen aslant is flat, and dividing by the openness makes it round again: (0,
            // -0.5) lies at 0.5 / 0.32 = 1.56 radii, in the first part. The same place above the
            // middle is hidden by the globe.
            const float ring = Ring(Length(Vector2{p.x, p.y / openness}));
            const bool isBehind = p.y > 0 && r < 1;
            if (ring > 0 && !isBehind) {
                const Vector3 color = Vector3{0.86f, 0.78f, 0.64f} * ring;
                light = {light.color * (1 - ring) + color, std::max(light.cover, ring)};
            }
        }
        return light;
    };
}

Picture Rock(float roughness) {
    return [=](Vector2 p) {
        // Steps inward along the view until the ground is met.
        const auto height = [&](Vector3 at) {
            const Vector3 direction = at / Length(at);
            return 0.74f + roughness * (0.24f * Clouds(direction * 1.3f, 4) - 0.16f * direction.y * direction.y);
        };
        // Starts in front of the rock, so the first hit is the side that the viewer sees. A point
        // that meets no ground stays empty.
        for (float z = 0.95f; z > -0.3f; z -= 0.01f) {
            const Vector3 at{p, z};
            if (Length(at) >= height(at)) continue;
            constexpr float small = 0.02f;
            // Length less height is zero on the ground and grows outwards, so its change along the
            // three axes points away from the ground. It need not be divided by the step, as the
            // length is taken out below.
            const auto slope = [&](Vector3 step) {
                return (Length(at + step) - height(at + step)) - (Length(at - step) - height(at - step));
            };
            const Vector3 normal{slope({small, 0, 0}), slope({0, small, 0}), slope({0, 0, small})};
            const float day = std::max(0.0f, Dot(normal, kSunlight) / Length(normal));
            const float ground = 0.62f + 0.16f * Clouds(at * 7.0f, 4);
            const float cover =
                Step(-0.2f, 0.1f, Dot(at, kSunlight) / Length(at));  // the night side is lost in the dark
            return Light{Vector3{1, 0.95f, 0.88f} * (ground * (0.03f + day) * cover), cover};
        }
        return Light();
    };
}

Picture Comet() {
    return [](Vector2 p) {
        const Vector2 head{0.5f, -0.5f};
        const Vector2 q = Turned(p - head, -kPi * 0.25f);  // the tails lie along y
        // Held at zero before the head, so that the tails do not widen again on that side.
        const float along = std::max(q.y, 0.0f);
        const float ion = std::exp(-std::pow(q.x / (0.02f + 0.05f * along), 2.0f)) * Step(1.55f, 0, along) *
                          Step(-0.05f, 0.05f, q.y) * (0.75f + 0.3f * Clouds({q.x * 30, q.y * 2, 0}, 3));
        // The middle of the dust is where this is zero, which bends away with the square of the
        // distance: 0.16 aside at a distance of 1. The ion tail stays straight.
        const float bend = q.x + 0.16f * along * along;
        const float dust = std::exp(-std::pow(bend / (0.05f + 0.2f * along), 2.0f)) * Step(1.4f, 0, along) *
                           Step(-0.06f, 0.06f, q.y) * (0.9f + 0.25f * Clouds({bend * 14, q.y * 1.5f, 4}, 3));
        Vector3 light = Vector3{0.45f, 0.68f, 1} * (0.5f * ion) + Vector3{1, 0.9f, 0.72f} * (0.5f * dust);
        light += Glow(p - head, 0.075f, {0.55f, 0.95f, 0.78f});
        return Light{light};
    };
}

Picture Meteors() {
    return [](Vector2 p) {
        const Vector2 radiant{0.55f, 0.7f};
        Vector3 light = Glow(p - radiant, 0.02f, {0.5f, 0.6f, 0.8f}) * 0.6f;
        for (int i = 0; i < 9; ++i) {
            // Nine equal shares of an arc of 0.9 half turns, with a shift inside each share so
            // that they do not look regular. The numbers added to i below keep the arguments for
            // angle, start and length from meeting.
            const float angle = kPi * (0.74f + 0.9f * (static_cast<float>(i) + 0.7f * Random(i)) / 9);
            const float from = 0.3f + 0.35f * Random(i + 20);
            const float length = 0.35f + 0.55f * Random(i + 40);
            const Vector2 q = Turned(p - radiant, -angle);  // the path lies along x
            // From 0 at the end near the radiant to 1 at the head. Light and width grow with it,
            // and the last 0.06 fades so that the head is not cut off.
            const float t = (q.x - from) / length;
            if (t < 0 || t > 1) continue;
            const float width = 0.006f + 0.012f * t;
            light += Vector3{0.75f + 0.25f * t, 0.95f, 1 - 0.25f * t} *
                     (std::exp(-std::pow(q.y / width, 2.0f)) * t * Step(1, 0.94f, t) * 1.2f);
        }
        return Light{light};
    };
}

Picture Satellite() {
    return [](Vector2 point) {
        const Vector2 p = Turned(point, 0.5f);
        // Mirrored, so that one box makes both wings.
        const Vector2 panel{std::abs(p.x), p.y};
        Light light;
        if (const float wing = Cover(Pictures::Box({0.3f, -0.2f}, {0.92f, 0.2f}, 0.01f), panel); wing > 0) {
            // The distance to the nearest line of the grid. Lines are 0.124 apart from 0.3 on, and
            // 5 * 0.124 = 0.62 ends just at 0.92; across, they lie at -0.2, 0 and 0.2.
            const float cell =
                std::min(std::abs(std::remainder(panel.x - 0.3f, 0.124f)), std::abs(std::remainder(panel.y, 0.2f)));
            const float shine = 0.75f + 0.6f * Step(0.35f, 0, std::abs(p.y - 0.5f * p.x));
            light += {Vector3{0.16f, 0.27f, 0.58f} * (wing * shine * (cell < 0.008f ? 1.7f : 1)), wing};
        }
        const float arm = Cover(Pictures::Box({-0.32f, -0.025f}, {0.32f, 0.025f}, 0), p);
        light += {Vector3{0.6f, 0.62f, 0.66f} * (arm * (1 - light.cover)), arm};
        // From here on a part hides what was drawn before it by as much as it covers, so the order
        // counts: the body lies over arm and wings, the dish over the body.
        if (const float body = Cover(Pictures::Box({-0.17f, -0.3f}, {0.17f, 0.3f}, 0.03f), p); body > 0) {
            const float foil = 0.8f + 0.25f * Clouds({p.x * 9, p.y * 9, 2}, 3) - 0.9f * p.x;
            light = {light.color * (1 - body) + Vector3{0.95f, 0.76f, 0.42f} * (foil * body),
                     std::max(body, light.cover)};
        }
        const float dish = Cover(Pictures::Disc({0, 0.42f}, 0.15f), p);
        light = {light.color * (1 - dish) + Vector3{0.9f, 0.92f, 0.95f} * (dish * (0.85f - p.x)),
                 std::max(dish, light.cover)};
        return light;
    };
}

}  // namespace Objects
