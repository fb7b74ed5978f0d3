/*
 * Makes the parts of a title bar from templates and, on each layout, sets the borders of the
 * centre so that it keeps clear of both sides. ForceInit records the designed borders of the
 * centre, and OnLayout adds to them the room that each side takes.
 */
#include "common/interface/panels/NavigationBar.h"

#include <algorithm>

#include "common/interface/display/SpriteText.h"

namespace Tovu::Interface {

void NavigationBar::ForceInit() {
    if (isMade_) return;
    isMade_ = true;
    leftControl = Make(leftObject);
    centerControl = Make(centerObject);
    rightControl = Make(rightObject);
    if (centerControl) {
        const auto* text = dynamic_cast<const SpriteText*>(centerControl.Get());
        isCenterText_ = text && text->horizontalAlignment == SpriteText::HorizontalAlignment::Center;
        // OnLayout overwrites the borders, so it has to start from these copies, or the room would
        // add up with every layout.
        centerMinBorder_ = centerControl->borderMin;
        centerMaxBorder_ = centerControl->borderMax;
    }
    Object().SetLayerOfSubtree(Object().Layer());
}

Control* NavigationBar::Make(const Part& part) const {
    return part.build ? Object().Instantiate(part.build, part.name).Get<Control>() : nullptr;
}

float NavigationBar::Room(const Control& part, float border) const {
    // Converts the part's points to the bar's: 50 points at scale 3 take 75 in a bar at scale 2.
    return (part.SufficientSize(true, true).x + border) * part.PixelScale() / PixelScale();
}

void NavigationBar::OnLayout() {
    if (leftControl) {
        leftControl->anchor[0] = Anchor::MinSide;
        leftRoom_ = Room(*leftControl, leftControl->borderMin.x) + leftSpace;
    }
    if (rightControl) {
        rightControl->anchor[0] = Anchor::MaxSide;
        rightRoom_ = Room(*rightControl, rightControl->borderMax.x) + rightSpace;
    }
    if (!centerControl) return;
    centerControl->anchor[0] = Anchor::BothSides;
    float left = leftRoom_ + centerMinBorder_.x;
    float right = rightRoom_ + centerMaxBorder_.x;
    // Equal borders keep the text in the middle: 40 and 100 both become 100.
    if (isCenterText_) left = right = std::max(left, right);
    centerControl->borderMin.x = left;
    centerControl->borderMax.x = right;
}

}  // namespace Tovu::Interface
