#pragma once

#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/buttons/Button.h"
#include "common/screens/alerts/Alert.h"
#include "common/screens/pickers/TimePickView.h"
#include "sky/model/search/SkyParams.h"

namespace Tovu::Quenvar::UI {

// Asks for a moment, by the clocks of a place.
//
//   auto* alert = dynamic_cast<AlertSetDateTime*>(alerts.ShowCustomAlert("DateTime", AlertSetDateTime::Path,
//   onAnswer)); alert->SetDrumModeChanger(true); alert->SetMode(AlertSetDateTime::DrumMode::DateAndTime);
//   alert->SetJDTimePick(shown);
//   ... alert->JDTimePick().Jd
class AlertSetDateTime : public Interface::Alerts::Alert {
public:
    static constexpr const char* Path = "Templates/Interface/Alert/AlertSetDateTime";
    using DrumMode = Interface::Alerts::TimePickView::DrumMode;

    // --- Of its template

    Engine::Ref<Interface::AnimatedTabControl> tabControl;
    Engine::Ref<Control> drums;  // room for the picker
    Engine::Ref<Interface::Alerts::TimePickView> timePickView;
    Engine::Ref<Interface::ButtonDisabled> timeResetButton;

    // Whether one can choose between date and time.
    void SetDrumModeChanger(bool isOn);
    DrumMode Mode() const { return timePickView->Mode(); }
    void SetMode(DrumMode mode);
    // Whole minutes; the place and its time zone stay as they were set.
    Sky::SkyParams JDTimePick() const;
    void SetJDTimePick(const Sky::SkyParams& param);
    // From now on the drums go by the clocks of another place. What somebody has picked stays on them.
    void SetPlace(const LocationService::Location& place, const AstronomyTimeZoneInfo& timeZone);
    Engine::Subscription placeChanged;  // of who calls this

    std::string ClassName() const override { return "AlertSetDateTime"; }
    void OnCreate() override;
    void OnUpdate() override;

protected:
    void UpdateLayout() override;

private:
    bool IsNow() const;

    Sky::SkyParams params_;
};

void BuildAlertSetDateTime(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI
