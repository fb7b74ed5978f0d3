#pragma once

#include <functional>

#include "app/timeline/ScaleControl.h"
#include "app/timeline/TimeControl.h"
#include "app/timeline/TimeLine.h"
#include "common/interface/buttons/CheckBox.h"
#include "common/interface/buttons/MultistateButton.h"

namespace Tovu::Quenvar::UI {

// The panel at the foot of the main screen that moves the clock of the application: a strip to pull, steps, the way
// back to now, and a bell that reminds of the shown moment.
//
// It has no time of its own; it asks the TimeProvider in each frame.
class TimeMachine : public Interface::Control {
public:
    // With the shown moment: the bell was tapped, while a reminder could still ring and when it no longer can.
    Engine::Event<const SkyParams&> NotificationClicked;
    Engine::Event<const SkyParams&> PastNotificationClicked;
    Engine::Event<> SetTimeButtonClicked;
    std::function<bool(const SkyParams&)> HasNotificationOnTime;
    std::function<void(TimeLineType)> ButtonTimeScaleClicked;
    // How long before its moment a reminder rings, in days.
    float NotificationReminderMin = 0;

    Engine::Ref<Control> background;
    Engine::Ref<TimeLine> timeLine;
    Engine::Ref<Interface::Button> next;
    Engine::Ref<Interface::Button> prev;
    Engine::Ref<Interface::CheckBox> now;
    Engine::Ref<Interface::CheckBox> notification;
    Engine::Ref<Interface::Button> notificationDisable;
    Engine::Ref<Interface::MultistateButton> notificationMultistateButton;
    Engine::Ref<ScaleControl> scale;
    Engine::Ref<TimeControl> time;

    void UpdateTimeLineScale(TimeLineType type);
    // Whether a reminder of that moment can no longer ring.
    bool IsTooLate(double jd) const;

    void OnCreate() override;
    void OnUpdate() override;
    // It is lower on a phone that lies on its side.
    void Layout(const Control* parent) override;
    void OnLayout() override;

private:
    void Step(int direction);
    void ChangeScale();
};

}  // namespace Tovu::Quenvar::UI
