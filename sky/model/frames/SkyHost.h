#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "sky/Sky.h"

namespace Tovu::Sky {

// What the model and its pictures ask of whoever shows the sky in 3D:
//
//   SkyHost host;
//   host.GetViewer = [this] { return &viewer; };
//
// Of several hosts, the one made last among those that know the answer gives it, until it is gone. Where nobody knows
// it there is no viewer, nothing is selected, and what can be left out is off. Hosts come and go on the main thread,
// while no other one asks.
class SkyHost {
public:
    using Flag = std::function<bool()>;

    SkyHost() : previous_(std::exchange(last_, this)) {}
    ~SkyHost() {
        SkyHost** next = &last_;
        while (*next != this) next = &(*next)->previous_;
        *next = previous_;
    }
    SkyHost(const SkyHost&) = delete;
    SkyHost& operator=(const SkyHost&) = delete;

    std::function<const IViewer*()> GetViewer;
    std::function<const INavigator*()> GetNavigator;
    std::function<const SkyObject*()> GetSelectedObject;
    std::function<double()> GetAngleForCaptions;
    // Whether every body is drawn by a matrix of its own, see SkyCoreBase::UpdateMatrix.
    Flag GetProjectionHighQuality;

    std::function<void(BaseSurface&)> OnSurfaceEnabled;
    std::function<void(BaseSurface&)> OnSurfaceDisabled;
    // Whenever a surface of any body has shown or hidden.
    std::function<void(BaseBody&, const std::string&)> OnSurfaceChanged;

    // Those that may cast shadows on their planet.
    std::function<std::vector<const SolarObject*>(const SolarObject& planet)> GetMoons;
    // How small a body is ever drawn, in pixels; nothing for the usual size.
    std::function<std::optional<float>(const SolarObject&)> GetMinAllowablePixelSize;
    // How much light something lays over the Sun, whose glow gives way to it.
    std::function<float()> GetSunIntensity;
    // Whether something stands between two places of the scene.
    std::function<bool(const Engine::Vector3& eye, const Engine::Vector3& star)> IsHidden;

    Flag SupportStarTwinkle;
    Flag SupportStarTrails;
    Flag SupportSunEffect;
    // Whether the details of the selected object are loaded ahead.
    Flag SupportPreloadSelectedObject;
    // By the keys of the style in use: the second one stands in where there is no colour for the first. White without.
    std::function<Engine::Color(std::string_view key, std::string_view fallbackKey)> GetColorByKey;

    template <class R, class... Parameters, class... Arguments>
    static R Ask(std::function<R(Parameters...)> SkyHost::*question, Arguments&&... arguments) {
        for (const SkyHost* host = last_; host; host = host->previous_) {
            if (host->*question) return (host->*question)(std::forward<Arguments>(arguments)...);
        }
        return R();
    }

private:
    static inline SkyHost* last_ = nullptr;
    SkyHost* previous_;
};

}  // namespace Tovu::Sky
