#pragma once

#include <functional>
#include <string_view>

#include "engine/base/Event.h"
#include "engine/math/Color.h"

namespace Tovu::Sky {

// How the sky is to be drawn: Global<VisualState>(). The host of the 3D sky says so before it draws; what it leaves out
// is off and white.
struct VisualState {
    using Flag = std::function<bool()>;
    static bool Off() { return false; }

    Flag SupportStarTwinkle = Off;
    Flag SupportStarTrails = Off;
    Flag SupportSunEffect = Off;
    // Whether the details of the selected object are loaded ahead.
    Flag SupportPreloadSelectedObject = Off;

    // By the keys of the style in use: the second one stands in where there is no colour for the first.
    std::function<Engine::Color(std::string_view key, std::string_view fallbackKey)> GetColorByKey =
        [](std::string_view, std::string_view) { return Engine::Color(); };
    Engine::Event<> OnStyleChanged;
};

}  // namespace Tovu::Sky
