/*
 * Converts measured values into what the scene draws: colours, brightness factors, distances and
 * sizes in pixels. A colour index becomes a place in a table that is filled once from a few knots,
 * and later calls only look it up. The other functions keep no state and depend on their arguments
 * alone.
 */
#include "sky/model/fixed/StarAppearance.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>

#include "engine/math/Rounding.h"
#include "mathlib/MathEx.h"

namespace Tovu::Sky::SkyUtils {

using Engine::Color;
using MathLib::MathEx::Clamp;
using MathLib::MathEx::Clamp01;

namespace {

constexpr int kColorCount = 128;

// Linear between these places of the table.
struct Knot {
    int index;
    double r, g, b;
};
// Places must start at 0, rise strictly and end at kColorCount - 1. The table's loop relies on
// this to divide by a width above zero and to stay within the knots.
constexpr Knot kKnots[] = {{0, 0.602745, 0.713725, 1},  {5, 0.613529, 0.721569, 1},  {6, 0.63549, 0.737255, 1},
                           {11, 0.713333, 0.799347, 1}, {16, 0.798196, 0.858824, 1}, {21, 0.868627, 0.905882, 1},
                           {26, 0.948627, 0.960784, 1}, {29, 0.996078, 0.996078, 1}, {30, 1, 1, 1},
                           {41, 1, 0.996078, 0.992157}, {68, 1, 0.862745, 0.705882}, {87, 1, 0.784319, 0.517647},
                           {127, 1, 0.772549, 0.647059}};

const std::array<Color, kColorCount>& ColorTableBV() {
    // Built at the first call and kept for good, so references to its colours stay valid.
    static const auto table = [] {
        std::array<Color, kColorCount> colors;
        const Knot* from = kKnots;
        for (int i = 0; i < kColorCount; ++i) {
            // One step is enough, since knots lie at least one place apart. A place that equals a
            // knot still belongs to the segment that ends there.
            if (i > from[1].index) ++from;
            const Knot &a = from[0], &b = from[1];
            const double t = static_cast<double>(i - a.index) / (b.index - a.index);
            const auto between = [t](double x, double y) { return static_cast<float>(x + (y - x) * t); };
            colors[i] = {between(a.r, b.r), between(a.g, b.g), between(a.b, b.b), 1};
        }
        return colors;
    }();
    return table;
}

constexpr std::array<float, 9> kBortleScale{2.45f, 1.55f, 1.0f, 0.63f, 0.40f, 0.24f, 0.23f, 0.145f, 0.09f};
constexpr float kMaxScale = 4, kLargeScale = 6;

}  // namespace

std::uint8_t ColorIndexFromBV(float bv) {
    // Spreads indices from -0.5 to 3.5 over the table and holds others at its ends. An index of 0
    // gives 15.875, hence place 15.
    return Engine::Truncate<std::uint8_t>(Clamp((bv + 0.5f) * 127 * 0.25f, 0, 127));
}

const Color& ColorFromBV(float bv) {
    return ColorTableBV()[ColorIndexFromBV(bv)];
}

float TemperatureFromBV(float bv) {
    // Ballesteros' formula: an index of 0.65 gives about 5780 kelvin.
    return 4600 * (1 / (0.92f * bv + 1.7f) + 1 / (0.92f * bv + 0.62f));
}

Color HSV2Color(float hue, float saturation, float value) {
    if (saturation == 0) return {value, value, value, value};
    // Hue is in degrees, 60 to a sector, and f is the way through it. A full, bright hue of 90 is
    // in sector 1 with f at 0.5, which gives red 0.5, green 1 and blue 0.
    const float sector = std::floor(hue / 60);
    const float f = hue / 60 - sector;
    const float p = (1 - saturation) * value;
    const float q = (1 - f * saturation) * value;
    const float t = (1 - (1 - f) * saturation) * value;
    switch (Engine::Truncate<int>(sector)) {
        case 0:
            return {value, t, p, 1};
        case 1:
            return {q, value, p, 1};
        case 2:
            return {p, value, t, 1};
        case 3:
            return {p, q, value, 1};
        case 4:
            return {t, p, value, 1};
        default:
            return {value, p, q, 1};
    }
}

float BortleInScale(float lightPollution) {
    const float x = Clamp01(lightPollution) * 8;
    const auto i = Engine::Truncate<std::size_t>(x);
    const float t = x - static_cast<float>(i);
    // At full pollution i is 8, the last entry, which has no neighbour to blend with. The result
    // is relative to the darkest sky: 0 gives 1, and 0.5 gives 0.40 / 2.45, about 0.16.
    const float value =
        i + 1 < kBortleScale.size() ? (1 - t) * kBortleScale[i] + t * kBortleScale[i + 1] : kBortleScale[i];
    return value / kBortleScale[0];
}

double Star3DDistance(double distanceInParsec) {
    constexpr double perParsec = 5e7, farthest = 1e12;
    // A distance of 0 stands for an unknown one and goes to the far limit, which known stars reach
    // at 20000 parsecs.
    return distanceInParsec == 0 ? farthest : std::min(distanceInParsec * perParsec, farthest);
}

float GetSmallScaleKoef(float scale) {
    return Clamp01(scale / kMaxScale);
}

// Takes over where the small one is full: a scale of 5 gives 1 there and 0.5 here.
float GetBigScaleKoef(float scale) {
    return Clamp01((scale - kMaxScale) / (kLargeScale - kMaxScale));
}

// With a height of 1000 and a tangent of 0.5, a radius of 1 at distance 100 takes 20 pixels.
// RadiusByPixelSize is the inverse, so the two must change together.
float PixelSizeByRadius(double cameraHeight, double cameraTan, double radius, double distance) {
    return static_cast<float>(radius / distance * cameraHeight / cameraTan);
}

float RadiusByPixelSize(float cameraHeight, double cameraTan, double distance, double pixelSize) {
    return static_cast<float>(cameraTan * pixelSize / cameraHeight * distance);
}

}  // namespace Tovu::Sky::SkyUtils
