#include "common/foundation/device/PixelScale.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <atomic>

#include "common/foundation/device/Device.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/Screen.h"

namespace Tovu {
namespace {

float ShortSide() {
    const auto& screen = Engine::Global<Engine::Screen>();
    return static_cast<float>(std::min(screen.Width(), screen.Height()));
}

// Three quarters follow the density, one quarter the size of the screen.
float SmallScale(float dpi) {
    return dpi == 0 ? 1 : dpi / 132 * 3 * 0.25f + ShortSide() / 768 * 0.25f;
}

// A point is 0.375 cm / 24 on a screen with a short side of 4.987 cm, and grows with it.
float BigScale(float dpi) {
    if (dpi == 0) return 1.5f;
    const float centimetres = ShortSide() / dpi * 2.54f;
    return dpi * ((centimetres - 4.987f) * 0.024512308f + 0.375f) / 2.54f / 24;
}

float Nearest(const std::vector<float>& supported, float scale) {
    float nearest = supported.front();
    float best = scale;
    for (const float candidate : supported) {
        const float ratio = std::max(candidate, scale) / std::min(candidate, scale);
        if (ratio < best) {
            nearest = candidate;
            best = ratio;
        }
    }
    return nearest;
}

struct Scales {
    std::vector<float> supported{1, 1.5f, 2, 3, 4};
    // Other threads read them, for the bodies that they make, and never find one missing.
    std::array<std::atomic<float>, 2> exact{};
    std::array<std::atomic<float>, 2> rounded{};

    Scales() { Renew(); }

    void Renew() {
        const float dpi = Engine::Global<Device>().Dpi();
        exact[0] = std::min(SmallScale(dpi), BigScale(dpi));
        exact[1] = BigScale(dpi);
        for (std::size_t i = 0; i < rounded.size(); ++i) {
            rounded[i] = Nearest(supported, exact[i]);
            Engine::Log::Info(fmt::format("roundedPixelScale({}):{}", i, rounded[i].load()));
        }
    }
};

}  // namespace

float NotRoundedPixelScale(int scaleClass) {
    return Engine::Global<Scales>().exact.at(static_cast<std::size_t>(scaleClass));
}

float PixelScale(int scaleClass) {
    return Engine::Global<Scales>().rounded.at(static_cast<std::size_t>(scaleClass));
}

void ResetPixelScale() {
    Engine::Global<Scales>().Renew();
}

void SetSupportedScales(std::vector<float> supported) {
    Scales& scales = Engine::Global<Scales>();
    scales.supported = std::move(supported);
    scales.Renew();
}

}  // namespace Tovu
