#pragma once

#include "app/timeline/decorations/TimeLineView.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"

namespace Tovu::Quenvar::UI {

// A button that names the scale of the time line, and counts the scales that it goes through.
class ScaleControl : public Interface::Button {
public:
    // For each look its title, and a dot for each scale.
    struct Look {
        Engine::Ref<Interface::SpriteText> title;
        std::array<Engine::Ref<Control>, kTimeLineTypeNames.size()> dots;
    };
    std::vector<Look> looks;

    TimeLineType TimeLineScale() const { return scale_; }
    void SetTimeLineScale(TimeLineType scale);

    void OnCreate() override;

private:
    void UpdateView();

    TimeLineType scale_ = TimeLineType::Day;
};

}  // namespace Tovu::Quenvar::UI
