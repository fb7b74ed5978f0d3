#pragma once

#include "app/compass/sphere/SkyDirection.h"
#include "app/core/providers/SkyDataProvider.h"
#include "engine/scene/Component.h"

namespace Tovu::Quenvar {

// The light of the shown moment for everything that is drawn around the observer. It follows the clock and the place;
// shaders read it as _SkyZenith, _SkyHorizon, _SkySunSide, _SunDirection and _Daylight.
class SkyLight : public Engine::Component {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;

    static void Show(const AzimuthAltitude& sun);

    void OnUpdate() override;

private:
    SkyParams shown_;
};

}  // namespace Tovu::Quenvar
