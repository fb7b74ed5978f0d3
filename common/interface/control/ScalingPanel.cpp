#include "common/interface/control/ScalingPanel.h"

namespace Tovu::Interface {

Vector2 ScalingPanel::Size(bool inPoints) const {
    const Vector2 covered{size_.x * scale_.x, size_.y * scale_.y};
    return inPoints ? covered / PixelScale() : covered;
}

void ScalingPanel::OnLayout() {
    if (initialSize.x == 0 && initialSize.y == 0) return;
    const Vector2 design = initialSize * PixelScale();
    // A side that was designed without a length follows the other one.
    const float across = design.x > 0 && size_.x > 0 ? size_.x / design.x : size_.y / design.y;
    const float along = design.y > 0 && size_.y > 0 ? size_.y / design.y : across;
    scale_ = {across, along};
    Object().SetLocalScale({across, along, 1});
    size_ = design;
}

}  // namespace Tovu::Interface
