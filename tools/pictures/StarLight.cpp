/*
 * Computes two small pictures of light pixel by pixel, a coloured strip of 256 by 1 and a grey
 * square of 128 by 128, and writes each as a PNG into the given folder.
 */
#include "tools/pictures/StarLight.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Image.h"
#include "tools/shared/Text.h"

namespace Pictures {

void WriteStarLight(const std::string& folder) {
    constexpr int kWidth = 256;
    constexpr float kColor[] = {1, 0.12f, 0.018f};
    Engine::Image image{kWidth, 1, 3, {}};
    for (int x = 0; x < kWidth; ++x) {
        const float brightness = (0.5f + 0.56f * std::pow(static_cast<float>(x) / (kWidth - 1), 0.62f)) / 1.06f;
        for (const float color : kColor) {
            // At the right brightness and exponent are both 1, which leaves kColor as it is. At
            // the left brightness is 0.5 / 1.06, about 0.47, and the exponent of 1.08 takes green
            // from 0.12 to 0.10 before the dimming, while red stays 1.
            const float light = brightness * std::pow(color, 1.15f - 0.15f * brightness);
            image.pixels.push_back(static_cast<std::uint8_t>(std::pow(light, 1 / 2.2f) * 255 + 0.5f));
        }
    }
    Tools::WriteFile(folder + "/Gradient.png", Engine::EncodePng(image));
}

void WriteFlare(const std::string& folder) {
    constexpr int kSide = 128;
    Engine::Image image{kSide, kSide, 1, {}};
    const auto along = [](int i) { return (static_cast<float>(i) + 0.5f) / kSide * 2 - 1; };
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) {
            const float away = std::hypot(along(x), along(y));
            // Corners lie up to 1.4 from the middle. Without the limit at 0 the square below would
            // make them bright again.
            const float end = std::max(1 - away, 0.0f);
            const float light = end * end * (0.6f * std::exp(-away * 6) + 0.4f * std::exp(-away * 1.5f));
            image.pixels.push_back(static_cast<std::uint8_t>(std::sqrt(light) * 255 + 0.5f));
        }
    }
    Tools::WriteFile(folder + "/Flare.png", Engine::EncodePng(image));
}

}  // namespace Pictures
