#pragma once

#include <functional>

#include "common/interface/buttons/Button.h"
#include "common/screens/pickers/DrumTimePicker.h"

namespace Tovu::Interface::Alerts {

// A picker that shows date and time or only one of them, in the middle of its room.
class TimePickView : public Control {
public:
    enum class DrumMode { DateAndTime, Date, Time };
    using Completion = std::function<void()>;

    Engine::Ref<DrumTimePicker> timePicker;
    Engine::Ref<SpriteText> warningText;  // may be missing, like the button
    Engine::Ref<Button> confirmButton;

    // The button was pressed. Who listens calls the completion in the end; without a listener it runs at once.
    Engine::Event<const PickedTime&, const Completion&> TimeSelected;
    std::function<bool()> settingTime;  // part of the completion

    DrumMode Mode() const { return mode_; }
    void SetMode(DrumMode mode);
    // For a time at which an object cannot be shown.
    const std::string& FormatText();

    void OnCreate() override;
    void OnStart() override;
    void OnLayout() override;

protected:
    // Puts the drums in a row.
    virtual void SetTimeBorder(bool showDate, bool showTime);

private:
    void Confirm();
    void FitWarning();
    // Makes the drums narrower and their labels smaller where the row is too wide for the view.
    void FitDrums();
    // Of a drum with this label, before its letters are made smaller.
    float WidthFor(const std::string& label) const;
    float WidthOfYears() const;

    std::array<float, 6> widths_{};  // of the drums where there is room
    float designedYear_ = 0;
    float fontSize_ = 0;
    DrumMode mode_ = DrumMode::DateAndTime;
    std::string formatText_;
};

// Six drums behind a common frame.
Engine::Template MakeTimePickView();

}  // namespace Tovu::Interface::Alerts
