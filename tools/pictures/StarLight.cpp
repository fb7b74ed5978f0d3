#include "tools/pictures/StarLight.h"

#include <cmath>
#include <fstream>

#include "engine/render/Image.h"

namespace Pictures {

void WriteStarLight(const std::string& folder) {
    constexpr int kWidth = 256;
    constexpr float kColor[] = {1, 0.12f, 0.018f};
    Engine::Image image{kWidth, 1, 3, {}};
    for (int x = 0; x < kWidth; ++x) {
        const float brightness = (0.5f + 0.56f * std::pow(static_cast<float>(x) / (kWidth - 1), 0.62f)) / 1.06f;
        for (const float color : kColor) {
            const float light = brightness * std::pow(color, 1.15f - 0.15f * brightness);
            image.pixels.push_back(static_cast<std::uint8_t>(std::pow(light, 1 / 2.2f) * 255 + 0.5f));
        }
    }
    std::ofstream(folder + "/Gradient.png", std::ios::binary) << Engine::EncodePng(image);
}

}  // namespace Pictures
