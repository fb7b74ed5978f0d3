#pragma once

namespace Tovu::Sky {

// What the objects of the sky and the drawings of them go by together: Global<RenderShared>().
struct RenderShared {
    // No drawn path takes longer, in days, or is larger, in Earth radii.
    static constexpr double MaxPeriod = 1e7;
    static constexpr double MaxSize = 1e8;
    // From the scale of a constellation's figure to its radius in the scene.
    static constexpr float MagicScaleMultiplier = 10;

    // How much of the bodies and of the stars is left while the information about an object is open.
    float surfaceFade = 1;
    float starFade = 1;
};

}  // namespace Tovu::Sky
