/*
 * Builds a cloud as a list of square pieces, four vertices for each star, gas or dust piece. The
 * kinds differ only in the numbers that they pass to Add, and Finish joins the corners into
 * triangles in the order of adding.
 */
#include "tools/deepsky/Cloud.h"

#include <cmath>
#include <numbers>

#include "tools/shared/Clouds.h"

namespace DeepSky {

using Pictures::Step;

// Even steps in height cut a sphere into bands of equal area, so the directions don't crowd at the
// poles.
Vector3 Cloud::Direction() {
    const float height = Between(-1, 1);
    const float angle = Between(0, 2 * std::numbers::pi_v<float>);
    const float across = std::sqrt(1 - height * height);
    return {across * std::cos(angle), height, across * std::sin(angle)};
}

float Cloud::Shape(float away) {
    return std::exp(-2.5f * away * away) * Step(1, 0.6f, away);
}

// Negative light marks a piece as dust.
void Cloud::AddDust(const Vector3& place, float width, float cover) {
    Add(place, {0.06f, 0.036f, 0.02f}, 1, width, -cover);
}

void Cloud::AddBall(float radius, float flatness, float light) {
    // Ten layers, from 0.06 to about 7.1 radii.
    for (float width = 0.06f * radius; width < 9 * radius; width *= 1.7f) {
        const float here = 0.12f * light / std::pow(0.15f + width / radius, 1.6f);
        AddGas({}, Mix(kOldStars, kDiscStars, Step(0, 6 * radius, width)), width, here, flatness);
    }
}

void Cloud::Add(const Vector3& place, const Color& color, float flatness, float width, float light) {
    // The four corners share one place; spreading them is left to the shader.
    places_.insert(places_.end(), 4, place);
    colors_.insert(colors_.end(), 4, color.WithAlpha(flatness));
    values_.insert(values_.end(), 4, {width, light});
}

std::shared_ptr<Engine::Mesh> Cloud::Finish() const {
    std::vector<std::uint32_t> triangles;
    for (std::uint32_t v = 0; v < places_.size(); v += 4) {
        triangles.insert(triangles.end(), {v, v + 1, v + 2, v + 2, v + 1, v + 3});
    }
    auto mesh = std::make_shared<Engine::Mesh>();
    mesh->SetPositions(places_);
    mesh->SetColors(colors_);
    mesh->SetUv(values_);
    mesh->SetTriangles(triangles);
    return mesh;
}

}  // namespace DeepSky
