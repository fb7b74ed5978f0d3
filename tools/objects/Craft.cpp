/*
 * Draws a packed model once into a square grid of lights and gives back a picture that merely
 * looks them up. The corners are turned to the view, fitted to the grid and filled triangle by
 * triangle, where the greatest depth wins, as z leads towards the viewer after Turned. Places and
 * normals must both go through Turned, or the light would not fit the shape. The grid is finished
 * before the picture is returned and is shared by its copies.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <numbers>
#include <stdexcept>
#include <vector>

#include "engine/assets/MeshFile.h"
#include "engine/files/ResourceArchive.h"
#include "engine/math/Quaternion.h"
#include "tools/objects/Paint.h"
#include "tools/shared/Text.h"

namespace Objects {
namespace {

using Engine::Quaternion;

constexpr int kGrid = 768;  // points on each side, as many as the finest picture asks for

// From above, and a little aside. In the scene z leads away from the viewer, in a picture towards him.
Vector3 Turned(const Vector3& v) {
    // Satellites are built for a surface that turns them by 90 radians.
    static const Quaternion turn = Quaternion::AngleAxis(15, {0, 0, 1}) * Quaternion::Euler(-60, 20, 0) *
                                   Quaternion::AngleAxis(90 * 180 / std::numbers::pi_v<float>, {0, 1, 0});
    // The rightmost turn acts first. Its 90 radians are about 5156.6 degrees, which is 14 whole
    // turns and 116.6 degrees.
    const Vector3 turned = turn * v;
    return {turned.x, turned.y, -turned.z};
}

Vector3 Power(const Vector3& v, float exponent) {
    return {std::pow(v.x, exponent), std::pow(v.y, exponent), std::pow(v.z, exponent)};
}

// Materials are those of the shader "Space/Craft": alpha is how rough they are, and metals are below the middle.
Vector3 Shine(const Vector3& normal, const Engine::Color32& stuff, float openness) {
    const Vector3 color{static_cast<float>(stuff.r), static_cast<float>(stuff.g), static_cast<float>(stuff.b)};
    const Vector3 middle = kSunlight + Vector3{0, 0, 1};
    // Brightest where the normal lies halfway between the Sun and the viewer, and for metals
    // alone.
    const float gloss = stuff.a < 128 ? std::pow(std::max(0.0f, Dot(normal, middle) / Length(middle)), 20.0f) : 0;
    const float light = 1.1f * std::max(0.0f, Dot(normal, kSunlight)) + 0.2f * openness + gloss;
    // Light is multiplied on the linear scale, so the colour is brought there with 2.2 and back
    // afterwards.
    return Power(Power(color / 255, 2.2f) * light, 1 / 2.2f);
}

// Twice the area, negative on the other side.
float Area(const Vector3& a, const Vector3& b, const Vector3& c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

}  // namespace

Picture Craft(const std::string& archive) {
    const auto files = Engine::ResourceArchive::Open(Tools::ReadFile(archive));
    const std::string* content = files ? files->Find("Craft") : nullptr;
    const auto mesh = content ? Engine::DecodeMesh(*content) : nullptr;
    // A file that is no archive, an archive without this entry and a mesh that cannot be decoded
    // all end here.
    if (!mesh) throw std::runtime_error("no model in " + archive);

    std::vector<Vector3> places;
    for (const Vector3& place : mesh->Positions()) places.push_back(Turned(place));
    const auto [left, right] = std::ranges::minmax(places, {}, &Vector3::x);
    const auto [low, high] = std::ranges::minmax(places, {}, &Vector3::y);
    const Vector3 middle{(left.x + right.x) / 2, (low.y + high.y) / 2, 0};
    // The longer side gets 0.94 * 768 = 722 points, which leaves 23 free at each end. This also
    // keeps the loops below inside the grid.
    const float scale = 0.94f * kGrid / std::max(right.x - left.x, high.y - low.y);
    for (Vector3& place : places) place = (place - middle) * scale + Vector3{kGrid / 2, kGrid / 2, 0};

    const auto lights = std::make_shared<std::vector<Light>>(kGrid * kGrid);
    std::vector<float> nearest(lights->size(), -kGrid);
    const auto& corners = mesh->Triangles();
    for (std::size_t i = 0; i < corners.size(); i += 3) {
        const Vector3 &a = places[corners[i]], &b = places[corners[i + 1]], &c = places[corners[i + 2]];
        const float area = Area(a, b, c);
        // Seen from its edge, it would show nothing and bring a division by zero.
        if (area == 0) continue;
        for (int y = static_cast<int>(std::min({a.y, b.y, c.y})); static_cast<float>(y) < std::max({a.y, b.y, c.y});
             ++y) {
            for (int x = static_cast<int>(std::min({a.x, b.x, c.x})); static_cast<float>(x) < std::max({a.x, b.x, c.x});
                 ++x) {
                const Vector3 p{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f, 0};
                // The share of each corner, 1 at the corner itself and 0 on the opposite side.
                // Dividing by the signed area makes the shares positive inside whichever way the
                // triangle turns.
                const std::array<float, 3> parts{Area(b, c, p) / area, Area(c, a, p) / area, Area(a, b, p) / area};
                const float depth = parts[0] * a.z + parts[1] * b.z + parts[2] * c.z;
                const auto at = static_cast<std::size_t>(y * kGrid + x);
                // A negative share means outside. At equal depth the triangle that came first
                // stays.
                if (std::ranges::min(parts) < 0 || depth <= nearest[at]) continue;
                nearest[at] = depth;
                Vector3 normal;
                float openness = 0;
                for (std::size_t k = 0; k < 3; ++k) {
                    // Normal and openness blend between the corners, while the colour is that of
                    // the first. A blended normal is shorter than 1, so its length is taken out
                    // before shading.
                    normal += mesh->Normals()[corners[i + k]] * parts[k];
                    openness += mesh->Uv()[corners[i + k]].y * parts[k];
                }
                (*lights)[at] = {Shine(Turned(normal / Length(normal)), mesh->Colors()[corners[i]], openness), 1};
            }
        }
    }
    return [lights](Vector2 p) {
        // From -1 to 1 onto 0 to 767: the middle gives 384, and 1 would give 768 and is held at
        // the last point.
        const auto at = [](float place) { return std::clamp(static_cast<int>((place + 1) / 2 * kGrid), 0, kGrid - 1); };
        return (*lights)[static_cast<std::size_t>(at(p.y) * kGrid + at(p.x))];
    };
}

}  // namespace Objects
