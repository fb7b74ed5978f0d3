#pragma once

#include <optional>
#include <utility>

#include "app/compass/sphere/CompassController.h"

namespace Tovu::Quenvar {

// Takes a sphere to the view that was chosen last. The sphere takes none while it fades, so one follows the other.
class ViewChoice : public Engine::Referable {
public:
    void Choose(bool isInside, bool isTurnedByDevice) { next_ = {isInside, isTurnedByDevice}; }

    // To be called in each frame.
    void Update(CompassController& sphere, float seconds) {
        if (isFading_ || !next_) return;
        const auto [isInside, isTurnedByDevice] = *std::exchange(next_, std::nullopt);
        isFading_ = sphere.SetMode(isInside, isTurnedByDevice, seconds, [self = Engine::Ref(this)] {
            if (self) self->isFading_ = false;
        });
    }

private:
    std::optional<std::pair<bool, bool>> next_;
    bool isFading_ = false;
};

}  // namespace Tovu::Quenvar
