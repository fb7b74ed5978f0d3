#pragma once

#include <optional>

#include "app/timeline/decorations/TimeLineView.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"

namespace Tovu::Quenvar::UI {

// The clock in words: year, day and time in one row between two arrows. The part that the time line moves has a colour
// of its own.
class TimeControl : public Interface::Control {
public:
    Engine::Event<> PrevButtonClicked;
    Engine::Event<> NextButtonClicked;
    Engine::Event<> SetTimeButtonClicked;

    Engine::Ref<Interface::Button> prev;
    Engine::Ref<Interface::Button> next;
    Engine::Ref<Interface::Button> setTimeButton;  // lies over the texts
    Engine::Ref<Interface::SpriteText> hour;
    Engine::Ref<Interface::SpriteText> day;
    Engine::Ref<Interface::SpriteText> year;
    float border = 10;  // the widest gap between an arrow and the texts

    void UpdateTime(const SkyParams& param, TimeLineType scale);

    void OnCreate() override;
    void OnLayout() override;

private:
    // What the texts show: the same minute of the same place needs no new ones.
    struct Shown {
        double minute;
        SkyParams param;
        TimeLineType scale;
    };
    std::optional<Shown> shown_;
    float fittedWidth_ = -1;
    bool fittedTo12Hours_ = false;
    std::string fittedYear_;
};

}  // namespace Tovu::Quenvar::UI
