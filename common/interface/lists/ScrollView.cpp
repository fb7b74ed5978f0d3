/*
 * Keeps a single empty item as long as the content, so that the list's scrolling yields a mere
 * position.
 */
#include "common/interface/lists/ScrollView.h"

#include <cmath>

#include <fmt/format.h>

namespace Tovu::Interface {

ScrollView::ScrollView() {
    scrollFriction = 4;
    discreteMagnet = false;
}

void ScrollView::SetContentSize(float size) {
    if (contentSize_ == size) return;
    contentSize_ = size;
    SimpleResetContent();
}

void ScrollView::SetDisplacement(double displacement) {
    if (!item_) return;
    CalculateOffsets();  // a new length would move the place with it
    const double jump = displacement - position_;
    // During a glide, a jump of up to half the view only replaces position_; any other goes
    // through Shift.
    if (!IsGliding() || std::abs(jump) > VisibleSize() / 2) {
        Shift(jump);
    } else {
        position_ = displacement;
    }
}

Control* ScrollView::CreateItem(int section, int index) {
    if (!item_) item_ = &Object().AddChild(fmt::format("Item {} {}", section, index)).Add<Control>();
    return item_.Get();
}

}  // namespace Tovu::Interface
