/*
 * Blends colours between stops and bakes the result into a narrow texture. ToTexture samples At
 * once for each row, except for a top row that is forced to white.
 */
#include "sky/render/surfaces/Gradient.h"

#include <algorithm>

#include "engine/math/Color32.h"

namespace Tovu::Sky {

Engine::Color Gradient::At(float place) const {
    // Finds the first stop beyond the place, which needs the stops in rising order. As it lies
    // strictly beyond, the division below never meets a zero width, even with two stops at one
    // place.
    const auto next = std::ranges::upper_bound(stops, place, {}, &Stop::place);
    if (stops.empty()) return {};
    if (next == stops.begin()) return next->color;
    if (next == stops.end()) return stops.back().color;
    const Stop& before = *(next - 1);
    const float part = (place - before.place) / (next->place - before.place);
    const auto mix = [part](float a, float b) { return a + (b - a) * part; };
    const Engine::Color& from = before.color;
    const Engine::Color& to = next->color;
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

std::shared_ptr<Engine::Texture> Gradient::ToTexture(bool endsWhite) const {
    constexpr int kSteps = 64;
    Engine::Image image{1, kSteps, 4, {}};
    for (int i = 0; i < kSteps; ++i) {
        const bool isWhite = endsWhite && i == kSteps - 1;
        // The last row samples 63/64, so the gradient's colour at 1 itself is not reached.
        const Engine::Color32 pixel(isWhite ? Engine::Color{} : At(static_cast<float>(i) / kSteps));
        image.pixels.insert(image.pixels.end(), {pixel.r, pixel.g, pixel.b, pixel.a});
    }
    return std::make_shared<Engine::Texture>(std::move(image));
}

}  // namespace Tovu::Sky
