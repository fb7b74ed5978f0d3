/*
 * Splits a control's width into a row of columns by writing each child's anchors, borders and
 * design size. Portions set by a caller stay as they are; without them OnLayout makes equal ones,
 * and makes them again when the number of children changes.
 */
#include "common/interface/control/PortionsControl.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Tovu::Interface {

void PortionsControl::SetPortions(std::vector<float> portions) {
    portions_ = std::move(portions);
    isAutomatic_ = false;
}

void PortionsControl::SetEqualPortions(int count) {
    SetPortions(std::vector<float>(static_cast<std::size_t>(std::max(0, count)), 1 / static_cast<float>(count)));
}

void PortionsControl::OnLayout() {
    const auto count = static_cast<std::size_t>(Object().ChildCount());
    if (portions_.empty() || (isAutomatic_ && portions_.size() != count)) {
        SetEqualPortions(Object().ChildCount());
        // SetEqualPortions clears the flag by way of SetPortions, so it has to be set afterwards.
        isAutomatic_ = true;
    }
    if (portions_.size() != count) return;

    const Vector2 whole = Size(true);
    float offset = 0;
    for (const Child& child : Children()) {
        Control& control = *child.control;
        if (count == 1) {
            control.anchor = {Anchor::BothSides, Anchor::BothSides};
            control.borderMin = control.borderMax = {};
            return;
        }
        const int index = child.object->IndexInParent();
        const float portion = portions_[static_cast<std::size_t>(index)];
        const bool isLast = index + 1 == Object().ChildCount();
        // Widths are cut to whole points and the last child takes the rest: three equal ones in
        // 100 get 33, 33 and 34.
        const float width =
            isLast ? std::trunc(whole.x) - offset : std::trunc(portion < 1 ? whole.x * portion : portion);
        control.anchor = {Anchor::MinSide, Anchor::BothSides};
        control.borderMin = {offset, 0};
        control.borderMax = {whole.x - (offset + width), 0};
        control.designSize = {width, whole.y};
        offset += width;
    }
}

}  // namespace Tovu::Interface
