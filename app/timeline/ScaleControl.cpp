/*
 * Writes the name of the current scale into the button and lights its dot. A change of scale and
 * the button's creation both go through UpdateView, which treats its looks alike.
 */
#include "app/timeline/ScaleControl.h"

#include "common/foundation/texts/Localization.h"

namespace Tovu::Quenvar::UI {

namespace {

constexpr float kOtherScale = 0.3f;  // how strongly its dot shows

}  // namespace

void ScaleControl::OnCreate() {
    Button::OnCreate();
    UpdateView();
}

void ScaleControl::SetTimeLineScale(TimeLineType scale) {
    if (scale_ == scale) return;
    scale_ = scale;
    UpdateView();
}

void ScaleControl::UpdateView() {
    // The scale's number picks the key, so this order has to follow that of TimeLineType.
    static constexpr const char* kKeys[] = {"TIME_SCALE_1d", "TIME_SCALE_1h", "TIME_SCALE_1y"};
    const std::string title = Localization::Localize(kKeys[static_cast<std::size_t>(scale_)]);
    for (const Look& look : looks) {
        look.title->SetText(title);
        for (std::size_t i = 0; i < look.dots.size(); ++i) {
            look.dots[i]->alpha = i == static_cast<std::size_t>(scale_) ? 1 : kOtherScale;
        }
    }
}

}  // namespace Tovu::Quenvar::UI
