#pragma once

#include <array>

#include "common/interface/display/SpriteText.h"
#include "common/screens/pickers/TextDrum.h"

namespace Tovu::Interface::Alerts {

struct PickedTime {
    int year = 2000;  // 0 and less before our era
    int month = 1;
    int day = 1;
    int hour = 0;  // to 23, also with a clock of twelve hours
    int minute = 0;

    friend bool operator==(const PickedTime&, const PickedTime&) = default;
};

// A date and a time on six drums. Days that a month lacks turn back by themselves.
class DrumTimePicker : public Control {
public:
    Engine::Ref<TextDrum> year;
    Engine::Ref<TextDrum> month;
    Engine::Ref<TextDrum> day;
    Engine::Ref<TextDrum> hour;
    Engine::Ref<TextDrum> minute;
    Engine::Ref<TextDrum> am;
    Engine::Ref<SpriteText> colon;
    bool amPm = false;  // twelve hours, and a drum for the half of the day
    int maxYear = 8999;

    // A drum has come to rest.
    Engine::Event<> TimeChanged;

    // What has been chosen, also while the drums are still on their way there.
    PickedTime Time() const;
    void SetTime(const PickedTime& time);

    bool IsAnimating() const;
    bool IsFlung() const;
    bool IsMoving() const;
    void Stop();
    void StopScrolling();
    bool IsBadDay() const;

    void OnCreate() override;
    void OnUpdate() override;
    void OnLayout() override;
    void OnPause(bool paused) override;

    static int AmIndexByHourIndex(int hourIndex);

private:
    std::array<TextDrum*, 5> TimeDrums() const;
    void SetLabels();
    void FollowDrums();
    // Whether the day does not exist; turns the drum that must give way, the day's in this direction.
    bool CheckDay(int yearIndex, int monthIndex, int dayIndex, int direction, bool scroll) const;
    bool IsBadDay(int direction, bool scroll) const;

    int half_ = 0;  // of the day, as the hours have it
    bool showsAmPm_ = false;
};

}  // namespace Tovu::Interface::Alerts
