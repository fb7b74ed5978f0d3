#include "app/timeline/ScaleControl.h"

#include "common/foundation/texts/Localization.h"

namespace Tovu::Quenvar::UI {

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
    static constexpr const char* kKeys[] = {"TIME_SCALE_1d", "TIME_SCALE_1h", "TIME_SCALE_1y"};
    const std::string title = Localization::Localize(kKeys[static_cast<std::size_t>(scale_)]);
    for (const auto& text : titles) text->SetText(title);
}

}  // namespace Tovu::Quenvar::UI
