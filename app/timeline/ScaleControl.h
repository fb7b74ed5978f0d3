#pragma once

#include "app/timeline/TimeLineView.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"

namespace Tovu::Quenvar::UI {

// A button that names the scale of the time line.
class ScaleControl : public Interface::Button {
public:
    std::vector<Engine::Ref<Interface::SpriteText>> titles;  // one for each look

    TimeLineType TimeLineScale() const { return scale_; }
    void SetTimeLineScale(TimeLineType scale);

    void OnCreate() override;

private:
    void UpdateView();

    TimeLineType scale_ = TimeLineType::Day;
};

}  // namespace Tovu::Quenvar::UI
