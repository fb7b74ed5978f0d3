/*
 * Evens out the contrast of a map, one colour channel after the other. A channel is copied to a
 * plane of floats, its pole caps are filled, and rounds of means give the local level and then the
 * local spread around it. Where the spread is strong, pixels are drawn towards the level. The caps
 * must be filled first, as the means reach into them.
 */
#include "tools/levels/EvenLight.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

using Engine::Image;

constexpr float kCap = 0.027f;  // of the map's height

// One number for each pixel.
using Plane = std::vector<float>;

// The mean of all that is so near. To the left and right the map goes on at its other side.
Plane Mean(const Plane& plane, int width, int reach) {
    const int height = static_cast<int>(plane.size()) / width;
    const auto at = [&](const Plane& from, int x, int y) {
        // Adding the width once is enough for the wrap as long as the reach is below the width.
        // Rows beyond an edge repeat the edge row.
        return from[static_cast<std::size_t>(std::clamp(y, 0, height - 1) * width + (x + width) % width)];
    };
    Plane across, mean;
    for (const bool isAcross : {true, false}) {
        Plane& sums = isAcross ? across : mean;
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                float sum = 0;
                for (int i = -reach; i <= reach; ++i) sum += isAcross ? at(plane, x + i, y) : at(across, x, y + i);
                sums.push_back(sum / static_cast<float>(2 * reach + 1));
            }
        }
    }
    return mean;
}

void FillCaps(Plane& plane, int width) {
    const int height = static_cast<int>(plane.size()) / width;
    const int cap = static_cast<int>(kCap * static_cast<float>(height));
    const auto row = [&](int y) { return plane.begin() + y * width; };
    for (const int edge : {cap, height - 1 - cap}) {
        float mean = 0;
        for (int x = 0; x < width; ++x) mean += row(edge)[x] / static_cast<float>(width);
        for (int i = 0; i < cap; ++i) {
            const float part = static_cast<float>(i) / static_cast<float>(cap);
            for (int x = 0; x < width; ++x) {
                // At height 2048 the cap has 55 rows: row 0 gets the plain mean of row 55, and row
                // 54 nearly that row itself. The edge row is read but not written.
                row(edge == cap ? i : height - 1 - i)[x] = std::lerp(mean, row(edge)[x], part * part);
            }
        }
    }
}

}  // namespace

Image WithEvenLight(Image map) {
    constexpr float kContrast = 17;
    const int reach = map.width / 120;
    const auto channels = static_cast<std::size_t>(map.channels);
    for (std::size_t c = 0; c < channels; ++c) {
        Plane plane;
        for (std::size_t i = c; i < map.pixels.size(); i += channels) plane.push_back(map.pixels[i]);
        FillCaps(plane, map.width);
        const Plane mean = Mean(Mean(plane, map.width, reach), map.width, reach);
        Plane squares;
        for (std::size_t i = 0; i < plane.size(); ++i) squares.push_back((plane[i] - mean[i]) * (plane[i] - mean[i]));
        squares = Mean(Mean(squares, map.width, reach / 2), map.width, reach / 2);
        for (std::size_t i = 0; i < plane.size(); ++i) {
            // Contrast is lowered but never raised: a mean square of 1155 gives 17 / 34, so half
            // of the deviation stays. The 1 keeps the divisor above zero on flat ground.
            const float part = std::min(kContrast / std::sqrt(squares[i] + 1), 1.0f);
            const float value = std::lerp(mean[i], plane[i], part);
            map.pixels[i * channels + c] = static_cast<std::uint8_t>(std::clamp(value + 0.5f, 0.0f, 255.0f));
        }
    }
    return map;
}
