/*
 * Passes each question about how to draw on to the SkyHost at the moment of the call and keeps no
 * answer, so a changed style shows in the next call.
 */
#pragma once

#include <string_view>

#include "engine/base/Event.h"
#include "sky/model/frames/SkyHost.h"

namespace Tovu::Sky {

// How the sky is to be drawn, as its host says: Global<VisualState>().
struct VisualState {
    static bool SupportStarTwinkle() { return SkyHost::Ask(&SkyHost::SupportStarTwinkle); }
    static bool SupportStarTrails() { return SkyHost::Ask(&SkyHost::SupportStarTrails); }
    static bool SupportSunEffect() { return SkyHost::Ask(&SkyHost::SupportSunEffect); }
    static bool SupportPreloadSelectedObject() { return SkyHost::Ask(&SkyHost::SupportPreloadSelectedObject); }
    static Engine::Color GetColorByKey(std::string_view key, std::string_view fallbackKey) {
        return SkyHost::Ask(&SkyHost::GetColorByKey, key, fallbackKey);
    }
    // Belongs to the instance, unlike the static questions above: whoever raises it and whoever
    // listens must use the same one.
    Engine::Event<> OnStyleChanged;
};

}  // namespace Tovu::Sky
