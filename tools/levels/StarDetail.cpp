/*
 * Draws a grey map of a whole sphere, twice as wide as high, from noise taken at points on the
 * unit sphere, so the left and right edges meet without a seam. The noise is bent twice by other
 * noise before the threads are drawn. Equal seeds give equal maps.
 */
#include "tools/levels/StarDetail.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "mathlib/Noise3.h"

using Engine::Vector3;

Engine::Image DrawStarDetail(int width, std::uint32_t seed) {
    const Tovu::MathLib::Noise3 noise{Engine::Random(seed)};
    // The offsets keep the three parts unrelated; without them each bend would go along one
    // diagonal.
    const auto bend = [&](const Vector3& at) {
        return Vector3{noise.Value(at), noise.Value(at + Vector3{17, 3, 5}), noise.Value(at + Vector3{7, 31, 11})};
    };
    const int height = width / 2;
    Engine::Image image{width, height, 1, {}};
    for (int y = 0; y < height; ++y) {
        const float latitude =
            ((static_cast<float>(y) + 0.5f) / static_cast<float>(height) - 0.5f) * std::numbers::pi_v<float>;
        for (int x = 0; x < width; ++x) {
            const float longitude =
                (static_cast<float>(x) + 0.5f) / static_cast<float>(width) * 2 * std::numbers::pi_v<float>;
            const Vector3 place{std::cos(latitude) * std::cos(longitude), std::sin(latitude),
                                std::cos(latitude) * std::sin(longitude)};
            const Vector3 slow = bend(place * 5);
            const Vector3 along = place * 9 + slow * 2 + bend(place * 12 + slow * 1.5f) * 1.3f;
            // The absolute value folds the noise at zero, which leaves sharp dark creases between
            // the bright threads.
            const float threads = std::abs(noise.Value(along * 2)) + 0.7f * std::abs(noise.Value(along * 4.3f));
            const float value = 0.36f + 0.4f * threads + 0.1f * noise.Value(place * 60);
            image.pixels.push_back(static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f));
        }
    }
    return image;
}
