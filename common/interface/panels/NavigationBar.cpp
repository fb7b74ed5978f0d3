#include "common/interface/panels/NavigationBar.h"

#include <algorithm>

#include "common/interface/display/SpriteText.h"

namespace Tovu::Interface {

void NavigationBar::ForceInit() {
    if (isMade_) return;
    isMade_ = true;
    LeftControl = Make(leftObject);
    CenterControl = Make(centerObject);
    RightControl = Make(rightObject);
    if (CenterControl) {
        const auto* text = dynamic_cast<const SpriteText*>(CenterControl.Get());
        isCenterText_ = text && text->horizontalAlignment == SpriteText::HorizontalAlignment::Center;
        centerMinBorder_ = CenterControl->BorderMin;
        centerMaxBorder_ = CenterControl->BorderMax;
    }
    Object().SetLayerOfSubtree(Object().Layer());
}

Control* NavigationBar::Make(const Part& part) const {
    return part.build ? Object().Instantiate(part.build, part.name).Get<Control>() : nullptr;
}

float NavigationBar::Room(const Control& part, float border) const {
    return (part.sufficient_size(true, true).x + border) * part.PixelScale() / PixelScale();
}

void NavigationBar::OnLayout() {
    if (LeftControl) {
        LeftControl->Anchor[0] = anchor::MIN_SIDE;
        leftRoom_ = Room(*LeftControl, LeftControl->BorderMin.x) + leftSpace;
    }
    if (RightControl) {
        RightControl->Anchor[0] = anchor::MAX_SIDE;
        rightRoom_ = Room(*RightControl, RightControl->BorderMax.x) + rightSpace;
    }
    if (!CenterControl) return;
    CenterControl->Anchor[0] = anchor::BOTH_SIDE;
    float left = leftRoom_ + centerMinBorder_.x;
    float right = rightRoom_ + centerMaxBorder_.x;
    if (isCenterText_) left = right = std::max(left, right);
    CenterControl->BorderMin.x = left;
    CenterControl->BorderMax.x = right;
}

}  // namespace Tovu::Interface
