/*
 * Draws a strip of narrow rings in which only the coverage varies. Each column stands for a span
 * of kilometres, and adds up how much of it each ring fills, times how much light that ring stops.
 * All rows are alike.
 */
#include "tools/levels/Rings.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kUranus = 25559;  // kilometres
constexpr double kBegin = 1.2345 * kUranus;
constexpr double kEnd = 2.3296 * kUranus;

// French and others 1991, in kilometres.
constexpr struct {
    double radius;
    double width;
    double depth;
} kRings[] = {
    {41837, 2, 0.3}, {42234, 3, 0.5}, {42571, 3, 0.3},  {44718, 7, 0.4}, {45661, 8, 0.35},
    {47176, 2, 0.4}, {47627, 3, 0.7}, {48300, 5, 0.45}, {50024, 2, 0.1}, {51149, 58, 1.6},
};
// Most of them are too narrow to be seen beside their planet: here they are so wide.
constexpr double kLeastWidth = 50;

constexpr double kSineOf24Degrees = 0.407;

}  // namespace

Engine::Image DrawRingsOfUranus(int width) {
    constexpr int kHeight = 8;
    const double pixel = (kEnd - kBegin) / width;
    Engine::Image image{width, kHeight, 4, {}};
    for (int i = 0; i < width * kHeight; ++i) {
        const double from = kBegin + (i % width) * pixel;
        double hidden = 0;
        for (const auto& ring : kRings) {
            const double half = std::max(ring.width, kLeastWidth) / 2;
            // Negative where ring and pixel don't meet, which counts as zero below. A ring
            // narrower than a pixel thus becomes faint instead of getting lost.
            const double part = std::min(from + pixel, ring.radius + half) - std::max(from, ring.radius - half);
            // A depth of 0.3 hides 1 - exp(-0.737), about 0.52, so a column that is filled by such
            // a ring gets a coverage of 133.
            hidden += std::max(part / pixel, 0.0) * (1 - std::exp(-ring.depth / kSineOf24Degrees));
        }
        const auto coverage = static_cast<std::uint8_t>(std::lround(255 * std::min(hidden, 1.0)));
        image.pixels.insert(image.pixels.end(), {128, 128, 128, coverage});
    }
    return image;
}
