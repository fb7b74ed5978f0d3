#pragma once

#include "common/interface/control/ClippingPanel.h"

namespace Tovu::Interface {

// A clipping panel whose content fades out towards its edges. The widths are in design points.
class FadeClippingPanel : public ClippingPanel {
public:
    float topFade = 0;
    float bottomFade = 0;
    float leftFade = 0;
    float rightFade = 0;

    Engine::FadeWidths Fade() const override {
        const float scale = PixelScale();
        return {leftFade * scale, bottomFade * scale, rightFade * scale, topFade * scale};
    }
};

}  // namespace Tovu::Interface
