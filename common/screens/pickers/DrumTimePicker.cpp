#include "common/screens/pickers/DrumTimePicker.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>

#include "common/foundation/texts/DateTimeFormatter.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Global.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"

namespace Tovu::Interface::Alerts {
namespace {

constexpr int kMonths = 12;
constexpr int kDays = 31;
constexpr int kHours = 24;
constexpr int kMinutes = 60;
constexpr int kHalfDay = 12;

// Drums count on without end; this is the place within one round.
constexpr int Within(int index, int round) {
    return (index % round + round) % round;
}
constexpr int MonthOf(int index) {
    return Within(index - 1, kMonths) + 1;
}
constexpr int DayOf(int index) {
    return Within(index - 1, kDays) + 1;
}

int DaysInMonth(int year, int month) {
    constexpr int kLastOfOldCalendar = 1582;  // until then each fourth year has a leap day
    year = year < kLastOfOldCalendar ? 4 + Within(year, 4) : std::min(year, 9999);
    const std::chrono::year_month_day_last last{std::chrono::year(year),
                                                std::chrono::month(static_cast<unsigned>(month)) / std::chrono::last};
    return static_cast<int>(static_cast<unsigned>(last.day()));
}

std::string HourLabel(int index, bool amPm) {
    const int hour = Within(index, kHours);
    const int half = hour % kHalfDay;
    return fmt::format("{:02}", amPm ? (half == 0 ? kHalfDay : half) : hour);
}

std::string HalfOfDay(int index) {
    constexpr const char* kKeys[] = {"COMMON_HOUR_AM", "COMMON_HOUR_PM"};
    return index == 0 || index == 1 ? Localization::Common(kKeys[index]) : std::string();
}

bool Is12HourFormat() {
    return !Engine::Global<Engine::DeviceServices>().facts.uses24HourClock;
}

}  // namespace

void DrumTimePicker::OnCreate() {
    Control::OnCreate();
    amPm = Is12HourFormat();
    am->Object().SetActive(amPm);
    showsAmPm_ = amPm;
    SetLabels();
    FollowDrums();
}

void DrumTimePicker::OnPause(bool paused) {
    if (!paused) amPm = Is12HourFormat() && hour->Object().IsActive();
}

void DrumTimePicker::SetLabels() {
    year->getString = Formatters::DateTimeFormatter::FormatYear;
    month->getString = [](int index) { return Formatters::DateTimeFormatter::FormatMonthName(MonthOf(index), false); };
    day->getString = [](int index) { return std::to_string(DayOf(index)); };
    hour->getString = [this](int index) { return HourLabel(index, amPm); };
    minute->getString = [](int index) { return fmt::format("{:02}", Within(index, kMinutes)); };
    am->getString = HalfOfDay;
}

void DrumTimePicker::FollowDrums() {
    // What passes while a drum turns is no date that somebody has chosen. The last one to rest decides.
    const auto followDate = [this](int direction) {
        const auto rests = [](const auto& drum) { return !drum->IsScrolling() && !drum->IsMoving(); };
        if (rests(year) && rests(month) && rests(day)) IsBadDay(direction, true);
        if (!day->IsScrolling()) TimeChanged();
    };
    for (const auto& drum : {year, month}) drum->OnIndexChanged.Add([=](int, int) { followDate(0); });
    day->OnIndexChanged.Add([=](int index, int previous) { followDate(index - previous); });
    for (const auto& drum : {hour, minute, am}) drum->OnIndexChanged.Add([this](int, int) { TimeChanged(); });
}

// The half of the day that a finger has chosen counts at once, whatever is touched before its drum has come to rest.
// And hours that pass noon take it along while they still turn: nobody shall read "12 PM" and get midnight.
void DrumTimePicker::OnUpdate() {
    if (am->IsMoving()) return;
    const int index = hour->TargetIndex();
    const int half = AmIndexByHourIndex(index);
    const int chosen = am->TargetIndex();
    if (chosen != half_) {
        half_ = chosen;
        if (half != chosen) hour->SetCurrentIndex(index + (chosen == 1 ? kHalfDay : -kHalfDay));
    } else if (half != half_) {
        half_ = half;
        am->ScrollToIndex(half);
    }
}

int DrumTimePicker::AmIndexByHourIndex(int hourIndex) {
    return Within(hourIndex, kHours) >= kHalfDay ? 1 : 0;
}

PickedTime DrumTimePicker::Time() const {
    PickedTime time{year->TargetIndex(), MonthOf(month->TargetIndex()), DayOf(day->TargetIndex()),
                    Within(hour->TargetIndex(), kHours), Within(minute->TargetIndex(), kMinutes)};
    // The drum does not know yet that it must turn on or back from a day that the month does not have.
    if (const int length = DaysInMonth(time.year, time.month); time.day > length) {
        const int before = day->RestIndex();
        time.day = before < day->TargetIndex() && DayOf(before) <= length ? 1 : length;
    }
    return time;
}

void DrumTimePicker::SetTime(const PickedTime& time) {
    year->SetCurrentIndex(time.year);
    month->SetCurrentIndex(time.month);
    day->SetCurrentIndex(time.day);
    hour->SetCurrentIndex(time.hour);
    minute->SetCurrentIndex(time.minute);
    half_ = AmIndexByHourIndex(time.hour);
    am->SetCurrentIndex(half_);
}

bool DrumTimePicker::IsBadDay() const {
    return IsBadDay(0, false);
}

bool DrumTimePicker::IsBadDay(int direction, bool scroll) const {
    return CheckDay(year->CurrentIndex(), month->CurrentIndex(), day->CurrentIndex(), direction, scroll);
}

bool DrumTimePicker::CheckDay(int yearIndex, int monthIndex, int dayIndex, int direction, bool scroll) const {
    if (std::abs(yearIndex) > maxYear) {
        if (scroll) year->ScrollToIndex(std::clamp(yearIndex, -maxYear, maxYear));
        return true;
    }
    const int length = DaysInMonth(yearIndex, MonthOf(monthIndex));
    const int dayOfMonth = DayOf(dayIndex);
    if (dayOfMonth <= length) return false;
    // Who turns on goes on to the first day, everybody else back to the last one.
    if (scroll) day->ScrollToIndex(dayIndex - dayOfMonth + (direction >= 1 ? kDays + 1 : length));
    return true;
}

std::array<TextDrum*, 5> DrumTimePicker::TimeDrums() const {
    return {year.Get(), month.Get(), day.Get(), hour.Get(), minute.Get()};
}

bool DrumTimePicker::IsAnimating() const {
    return std::ranges::any_of(TimeDrums(), &TextDrum::IsScrolling);
}

bool DrumTimePicker::IsFlung() const {
    return std::ranges::any_of(TimeDrums(), &TextDrum::IsFlung);
}

bool DrumTimePicker::IsMoving() const {
    return std::ranges::any_of(TimeDrums(), &TextDrum::IsMoving);
}

void DrumTimePicker::Stop() {
    for (TextDrum* drum : TimeDrums()) drum->Stop();
    am->Stop();
}

void DrumTimePicker::StopScrolling() {
    for (TextDrum* drum : TimeDrums()) drum->StopScrolling();
    am->StopScrolling();
}

void DrumTimePicker::OnLayout() {
    if (showsAmPm_ == amPm) return;
    showsAmPm_ = amPm;
    hour->Invalidate();
    am->Object().SetActive(amPm);
}

}  // namespace Tovu::Interface::Alerts
