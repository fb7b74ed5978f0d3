/*
 * Lets one pick a moment on drums that show the clocks of a place, in whole minutes. params_ holds
 * the moment, place and time zone last set, while a pick lives only on the drums until JDTimePick
 * compares the two and works out the answer. SetJDTimePick and SetPlace write params_, and the
 * reset button goes through the first of them with the present time. OnCreate uses the tabs and
 * the reset button, so the builder has to have set them by then.
 */
#include "app/screens/reminders/AlertSetDateTime.h"

#include <algorithm>

#include "astronomy/mechanics/time/AstroDate.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Switches.h"
#include "common/screens/alerts/AlertTemplates.h"

namespace Tovu::Quenvar::UI {
namespace {

using Interface::Anchor;
using Interface::Alerts::PickedTime;
using Localization::Localize;
using Sky::SkyParams;

constexpr float kHeight = 368;
constexpr float kTitle = 56;
constexpr float kSide = 16;
constexpr float kCancelHeight = 68;
constexpr float kBelowDrums = 8;  // to the buttons
constexpr float kReset = 48;
constexpr float kResetTop = 4;
constexpr float kLeastHeight = 288;  // with tabs and no title
constexpr float kLeastTop = 8;

PickedTime ShownTime(const SkyParams& param) {
    const Astronomy::AstroDate date(param.Jd, param.TimeZone);
    return {date.year, date.month, date.day, date.hour, date.minute};
}

// In days, as if no clock was ever changed.
double OnDrums(const PickedTime& time) {
    return Astronomy::AstroDate(time.year, time.month, time.day, time.hour, time.minute, 0, {}).JulianDate();
}

}  // namespace

void AlertSetDateTime::OnCreate() {
    Alert::OnCreate();
    SetTitle(Localize("DATETIME_ALERT_TITLE"));
    SetOkTitle(Localize("DATETIME_ALERT_OK"));
    SetCancelTitle(Localize("DATETIME_ALERT_CANCEL"));
    tabControl->OnElementSelected.Add([this](Interface::TabControl&, Interface::CheckBox& tab) {
        // The first character of a tab's name is the number of its mode. SetMode selects tabs by
        // the same number, so the modes have to stay below 10.
        timePickView->SetMode(static_cast<DrumMode>(tab.Name().front() - '0'));
    });
    timeResetButton->OnButtonClick.Add(
        [this](Interface::Button&) { SetJDTimePick(SkyParams(TimeUtils::GetNowJD(), params_)); });
}

void AlertSetDateTime::SetDrumModeChanger(bool isOn) {
    tabControl->SetActive(isOn);
    UpdateLayout();
}

void AlertSetDateTime::SetMode(DrumMode mode) {
    timePickView->SetMode(mode);
    tabControl->SelectElement(std::to_string(static_cast<int>(mode)), false);
}

void AlertSetDateTime::SetJDTimePick(const SkyParams& param) {
    params_ = param;
    timePickView->timePicker->SetTime(ShownTime(param));
}

void AlertSetDateTime::SetPlace(const LocationService::Location& place, const AstronomyTimeZoneInfo& timeZone) {
    // Has to be asked before params_ changes, while both sides go by the old time zone. With 12:00
    // shown and untouched, a zone two hours ahead moves the drums to 14:00; had somebody turned
    // them to 15:00, they would stay there and mean 15:00 at the new place.
    const bool isPicked = timePickView->timePicker->Time() != ShownTime(params_);
    params_ = {params_.Jd, place, timeZone};
    if (!isPicked) SetJDTimePick(params_);
}

// In the night when the clocks are put back, they show an hour twice. Whoever turns the drums within it, or leaves them
// alone, stays in the same one: the time goes on as far as the drums do, unless the clocks change on the way.
SkyParams AlertSetDateTime::JDTimePick() const {
    const PickedTime time = timePickView->timePicker->Time();
    const double way = OnDrums(time) - OnDrums(ShownTime(params_));
    // Say the clocks go back from 3:00 to 2:00 and params_ is at the second 2:30: drums turned to
    // 2:45 go 15 minutes on, to the second 2:45. From 0:30 to 5:30 the way is five hours, but
    // after these the clocks show 4:30, so the date is worked out from the drums alone.
    const SkyParams picked(TimeUtils::StartOfMinute(params_.Jd, params_.TimeZone) + way, params_);
    if (time == ShownTime(picked)) return picked;
    const Astronomy::AstroDate date(time.year, time.month, time.day, time.hour, time.minute, 0, params_.TimeZone);
    return {date.JulianDate(), params_};
}

bool AlertSetDateTime::IsNow() const {
    // A pick is the start of a minute and so lies a little behind the present: at 12:00:40 a pick
    // of 12:00 gives about -0.67 and counts as now, while 12:01 gives 0.33 and does not.
    const double minutes = (JDTimePick().Jd - TimeUtils::GetNowJD()) / SkyParams::Minute;
    return -1 < minutes && minutes < 0;
}

void AlertSetDateTime::OnUpdate() {
    Alert::OnUpdate();
    if (!timePickView) return;  // it has closed, and is gone
    const auto& picker = *timePickView->timePicker;
    // Whoever taps a drum and then this button does not wait for the drum.
    const bool canReset = !picker.IsFlung() && !picker.IsMoving() && !IsNow();
    if (timeResetButton->Enabled() != canReset) timeResetButton->SetEnabled(canReset);
}

// On a screen that is too low for all, the tabs take the place of the title.
void AlertSetDateTime::UpdateLayout() {
    const bool isLow = boxSize_.y < initialBoxDesignSize_.y;
    const bool hasTabs = tabControl->Object().IsActive();
    titleControl->SetActive(!isLow || !hasTabs);
    // From a height of 288 to one of 304 the gap grows from 8 to 16: at 300 it is 8 + 12 / 2 = 14.
    // Lower and higher boxes get the nearer limit.
    const float lowTop = std::clamp(kLeastTop + (boxSize_.y - kLeastHeight) / 2, kLeastTop, kSide);
    tabControl->borderMax = isLow ? Interface::Vector2{kSide + kReset, lowTop} : Interface::Vector2{kSide, kTitle};
    timeResetButton->borderMax.y = isLow && hasTabs ? lowTop : kResetTop;
    drums->borderMin.y = isLow ? 0 : kBelowDrums;
    timePickView->borderMin.y = kCancelHeight + (isLow ? -kResetTop : hasTabs ? 0 : tabControl->designSize.y);
    ShowBoxSize();
}

void BuildAlertSetDateTime(Engine::SceneObject& object) {
    auto& alert = object.Add<AlertSetDateTime>();
    Interface::Alerts::FillAlert(alert, {.size = {400, kHeight}});
    Engine::SceneObject& content = alert.messageControl->Object();

    alert.drums = &content.AddChild("Drums").Add<Interface::Control>();
    alert.drums->anchor = {Anchor::BothSides, Anchor::BothSides};
    alert.timePickView = alert.drums->Object()
                             .Instantiate(Interface::Alerts::MakeTimePickView(), "Picker")
                             .Get<Interface::Alerts::TimePickView>();
    alert.timePickView->anchor[1] = Anchor::MinSide;
    alert.timePickView->borderMin.x = alert.timePickView->borderMax.x = kSide;

    // No names are given here, yet OnCreate reads the mode out of a tab's name, so the order of
    // the texts has to follow the numbers of DrumMode.
    alert.tabControl = content
                           .Instantiate(Interface::MakeTabs({.texts = {Localize("DATETIME_ALERT_TAB_DATE_AND_TIME"),
                                                                       Localize("DATETIME_ALERT_TAB_ONLY_DATE"),
                                                                       Localize("DATETIME_ALERT_TAB_ONLY_TIME")}}),
                                        "Tabs")
                           .Get<Interface::AnimatedTabControl>();
    alert.tabControl->anchor[1] = Anchor::MaxSide;
    alert.tabControl->borderMin.x = kSide;

    Engine::SceneObject& reset = content.Instantiate(Interface::MakeIconButton({.picture = "now"}), "Reset");
    reset.Find("normal")->GetBelow<Interface::SpriteBase>()->colorTag = "Accent";
    alert.timeResetButton = reset.Get<Interface::ButtonDisabled>();
    alert.timeResetButton->anchor = {Anchor::MaxSide, Anchor::MaxSide};
    alert.timeResetButton->borderMax = {8, kResetTop};
}

}  // namespace Tovu::Quenvar::UI
