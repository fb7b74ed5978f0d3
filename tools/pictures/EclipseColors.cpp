/*
 * Blends a table of colours into a strip 256 pixels wide and one high, and writes it as a PNG.
 */
#include "tools/pictures/EclipseColors.h"

#include <cmath>

#include "engine/render/Image.h"
#include "tools/shared/Text.h"

namespace Pictures {
namespace {

// Places must rise from 0 to 1 without repeats: the search below moves only forwards, and the
// blend divides by the gap between neighbours.
constexpr struct {
    float place;
    float light[3];
} kStops[] = {
    {0, {0.05f, 0.01f, 0.004f}},     // dark red
    {0.3f, {0.16f, 0.04f, 0.013f}},  // copper
    {0.51f, {0.50f, 0.21f, 0.09f}},  // orange
    {0.57f, {0.72f, 0.42f, 0.29f}},  // pale
    {0.6f, {0.95f, 0.90f, 0.92f}},   // bluish white: light through the ozone layer
    {1, {1, 1, 1}},
};

}  // namespace

void WriteEclipseColors(const std::string& folder) {
    constexpr int kWidth = 256;
    Engine::Image image{kWidth, 1, 3, {}};
    const auto* stop = kStops;
    for (int x = 0; x < kWidth; ++x) {
        // Reaches exactly 1 at the last pixel, so the search stops at the last pair and does not
        // read past the table.
        const float place = static_cast<float>(x) / (kWidth - 1);
        while (place > stop[1].place) ++stop;
        const float part = (place - stop[0].place) / (stop[1].place - stop[0].place);
        for (int c = 0; c < 3; ++c) {
            const float light = stop[0].light[c] + (stop[1].light[c] - stop[0].light[c]) * part;
            // Blending happens in linear light and the gamma comes last: 0.05 is stored as 65, not
            // 13.
            image.pixels.push_back(static_cast<std::uint8_t>(std::pow(light, 1 / 2.2f) * 255 + 0.5f));
        }
    }
    Tools::WriteFile(folder + "/Earth-shadow.png", Engine::EncodePng(image));
}

}  // namespace Pictures
