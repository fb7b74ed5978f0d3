/*
 * Makes the picture and the meshes for a body that is cut open. The picture has the distance from
 * the middle across and the latitude upwards, with colours from the layers and a light that varies
 * with noise. The meshes are the two halves, with ground, face and sometimes a core as separate
 * parts. Both take their sizes from the same interior.
 */
#include "tools/levels/Interiors.h"

#include <algorithm>
#include <cmath>

#include "mathlib/Noise3.h"
#include "sky/render/surfaces/Shapes.h"
#include "tools/shared/Angles.h"

using Engine::Color;
using Engine::Vector3;
using Tovu::Sky::Interior;

namespace {

// Slow currents that rise and sink, finer towards the ground.
float Currents(const Tovu::MathLib::Noise3& noise, float radius, float angle) {
    // The angle becomes a place on a circle, which keeps the noise smooth along it.
    const Vector3 around{std::cos(angle) * 6, std::sin(angle) * 6, radius * 2.5f};
    const Vector3 small{std::cos(angle) * 22, std::sin(angle) * 22, radius * 9};
    // Near the middle all angles meet in one point, where this noise would make a fan of streaks.
    // So it fades out within the inner quarter; the last term uses places in the cut itself and
    // needs no fading.
    return std::min(4 * radius, 1.0f) * (noise.Value(around) + 0.5f * noise.Value(small + Vector3{5, 9, 3})) +
           0.3f * noise.Value(Vector3{radius * std::cos(angle), radius * std::sin(angle), 0} * 60);
}

}  // namespace

Engine::Image DrawInterior(const Interior& interior) {
    constexpr int kWidth = 1024;
    constexpr int kHeight = 512;
    const Tovu::MathLib::Noise3 noise{Engine::Random(11)};
    Engine::Image image{kWidth, kHeight, 3, {}};
    for (int y = 0; y < kHeight; ++y) {
        const float angle = ((static_cast<float>(y) + 0.5f) / kHeight - 0.5f) * kPi;
        for (int x = 0; x < kWidth; ++x) {
            const float radius = (static_cast<float>(x) + 0.5f) / kWidth;
            const float at = radius * interior.Radius();
            const auto& layers = interior.layers;
            // The first layer that reaches out to this place, so the layers have to be sorted from
            // the inside out, and there must be one at least. Rounding may lead past the
            // outermost, which then counts.
            auto layer = std::ranges::find_if(layers, [&](const Interior::Layer& l) { return at <= l.radius; });
            if (layer == layers.end()) --layer;
            const float begin = layer == layers.begin() ? 0 : (layer - 1)->radius;
            // With layers up to 0.4 and 1, a place at 0.7 is halfway through the second. Each
            // layer needs some thickness, as it is the divisor.
            const float part = std::clamp((at - begin) / (layer->radius - begin), 0.0f, 1.0f);
            const float light = 1 + 0.11f * Currents(noise, radius, angle);
            const Color color = Mix(layer->inner, layer->outer, part);
            for (const float value : {color.r, color.g, color.b}) {
                image.pixels.push_back(static_cast<std::uint8_t>(std::clamp(value * light, 0.0f, 1.0f) * 255 + 0.5f));
            }
        }
    }
    return image;
}

std::shared_ptr<Engine::Mesh> MakeHalf(const Interior& interior, bool stays) {
    constexpr float kMargin = 0.03f;
    const float angle = interior.opensAt * kPi / 180;
    const Vector3 along{std::cos(angle), 0, std::sin(angle)};
    // Both are at right angles to the cut's direction and opposite to each other, so the two
    // halves face each other.
    const Vector3 out = stays ? Vector3{along.z, 0, -along.x} : Vector3{-along.z, 0, along.x};

    std::vector<Vector3> places;
    std::vector<Engine::Vector2> uv;
    std::vector<std::vector<std::uint32_t>> parts;
    const auto add = [&](std::span<const Vector3> positions, std::span<const std::uint32_t> triangles) {
        const auto first = static_cast<std::uint32_t>(places.size());
        places.insert(places.end(), positions.begin(), positions.end());
        // Only the new corners are filled. All of them get one and the same place in the picture,
        // at the core's radius.
        uv.resize(places.size(), {interior.CoreRadius(), 0});
        // The order of the calls is the order of the parts: ground, face, then core. A half
        // without a ball has just two.
        auto& part = parts.emplace_back();
        for (const std::uint32_t corner : triangles) part.push_back(first + corner);
    };

    // The ground closes behind the face, so that the half is a body of its own.
    const auto globe = Tovu::Sky::MakeGlobe(32);
    std::vector<Vector3> ground = globe->Positions();
    for (Vector3& place : ground) place = place - out * std::max(Dot(place, out) - kMargin, 0.0f);
    add(ground, globe->Triangles());

    const Vector3 up{0, 1 + kMargin, 0};
    const Vector3 inner = along * -kMargin;
    const Vector3 outer = along * (1 + kMargin);
    add(std::vector{inner - up, inner + up, outer - up, outer + up}, std::vector<std::uint32_t>{0, 1, 2, 2, 1, 3});

    if (stays && interior.hasBall) {
        std::vector<Vector3> core = globe->Positions();
        // Slightly larger than the core itself: a radius of 0.5 becomes 0.515.
        for (Vector3& place : core) place = place * (interior.CoreRadius() * (1 + kMargin));
        add(core, globe->Triangles());
    }
    auto mesh = std::make_shared<Engine::Mesh>();
    mesh->SetPositions(places);
    mesh->SetNormals(std::vector(places.size(), out));
    mesh->SetUv(uv);
    mesh->SetParts(parts);
    return mesh;
}
