/*
 * Joins the buttons, the strip and the clock's texts into one panel. Taps change the shared clock
 * or go on to listeners as events, and OnUpdate reads the clock back in each frame, so the buttons
 * show its state whoever changed it. Layout picks the heights and decides between one row and two.
 * OnLayout then relies on that decision while it spreads the buttons over the width it was given.
 */
#include "app/timeline/TimeMachine.h"

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/device/SafeZones.h"
#include "common/interface/control/LowScreen.h"

namespace Tovu::Quenvar::UI {
namespace {

using Interface::Button;

constexpr float kTimeRow = 46;
constexpr float kLine = 98;  // with the name of the light
constexpr float kButtonRow = 56;
constexpr float kLowLine = 64;
constexpr float kLowButtonRow = 52;
constexpr float kSide = 12;
constexpr float kWidestGap = 64;
constexpr float kGap = 6;
constexpr float kNarrowestGap = 4;
constexpr float kTimeTexts = 340;          // the date and the time in their full size
constexpr float kNarrowestWithTime = 536;  // a row in which they stand beside the buttons, as small as they get

}  // namespace

void TimeMachine::OnCreate() {
    next->OnButtonClick.Add([this](Button&) { Step(1); });
    prev->OnButtonClick.Add([this](Button&) { Step(-1); });
    now->OnButtonClick.Add([](Button&) { ServiceProvider::TimeProvider()->SetNow(true); });
    notification->OnButtonClick.Add([this](Button&) {
        // Ends a glide first, so that the moment handed on is the one that stays on the line.
        timeLine->Stop();
        NotificationClicked(ServiceProvider::SkyDataProvider()->CurrentParam());
    });
    notificationDisable->OnButtonClick.Add(
        [this](Button&) { PastNotificationClicked(ServiceProvider::SkyDataProvider()->CurrentParam()); });
    scale->OnButtonClick.Add([this](Button&) { ChangeScale(); });
    time->PrevButtonClicked.Add([this] { timeLine->MoveToPrevEvent(); });
    time->NextButtonClicked.Add([this] { timeLine->MoveToNextEvent(); });
    time->SetTimeButtonClicked.Add([this] {
        timeLine->Stop();
        SetTimeButtonClicked();
    });
    // Creates the first view. Step and the jumps to events use the current view without a check,
    // so one has to exist before any tap.
    UpdateTimeLineScale(TimeLineType::Day);
}

void TimeMachine::Step(int direction) {
    TimeProvider& clock = *ServiceProvider::TimeProvider();
    clock.SetJd(clock.Jd() + direction * timeLine->CurrentTimeLineView()->SinglePart());
}

void TimeMachine::ChangeScale() {
    // Goes round through the three scales by number: 0, 1, 2 and 0 again.
    const auto type = static_cast<TimeLineType>((static_cast<int>(timeLine->CurrentTimeLine()) + 1) % 3);
    UpdateTimeLineScale(type);
    if (ButtonTimeScaleClicked) ButtonTimeScaleClicked(type);
}

void TimeMachine::UpdateTimeLineScale(TimeLineType type) {
    timeLine->SetCurrentTimeLine(type);
    // The name is taken from the line itself, so button and strip can't disagree.
    scale->SetTimeLineScale(timeLine->CurrentTimeLine());
}

bool TimeMachine::IsTooLate(double jd) const {
    // With a lead of 0.01 days, which is 14.4 minutes, a moment 10 minutes ahead is already too
    // late.
    return ServiceProvider::TimeProvider()->NowJd() > jd - static_cast<double>(NotificationReminderMin);
}

void TimeMachine::OnUpdate() {
    const TimeProvider& clock = *ServiceProvider::TimeProvider();
    // The button is on while there is a way back to take. While the clock runs with the present,
    // it is off and takes no taps.
    now->SetMouseControl(!clock.Now());
    if (now->GetOn() == clock.Now()) now->SetOn(!clock.Now());
    const SkyParams shown = ServiceProvider::SkyDataProvider()->CurrentParam();
    bool isAwaited = false;
    if (HasNotificationOnTime) {
        const bool isOn = HasNotificationOnTime(shown);
        if (notification->GetOn() != isOn) notification->SetOn(isOn);
        // Five minutes before the moment a lead of 15 minutes has passed, yet an existing reminder
        // keeps the bell that can be tapped.
        isAwaited = isOn && clock.Jd() > clock.NowJd();
    }
    // A reminder that is there stays in reach until its moment, however near a new one may be.
    notificationMultistateButton->ChangeState(IsTooLate(clock.Jd()) && !isAwaited ? 1 : 0);
    time->UpdateTime(shown, timeLine->CurrentTimeLine());
}

// Settles the sizes before the base class uses them. The panel is 46 + 98 + 56 = 200 high, on a
// low screen 46 + 64 + 52 = 162, and 64 + 52 = 116 where the texts join the buttons.
void TimeMachine::Layout(const Control* parent) {
    // Windows and halves of screens may be low and narrow.
    const bool isLow = Interface::IsLowScreen(PixelScale());
    // The width comes from the parent, because the panel's own size is only settled by
    // Control::Layout below.
    const bool hasOneRow = isLow && ExpectedSize(parent, true).x >= kNarrowestWithTime;
    const float buttonRow = isLow ? kLowButtonRow : kButtonRow;
    timeLine->designSize.y = isLow ? kLowLine : kLine;
    timeLine->borderMax.y = hasOneRow ? 0 : kTimeRow;
    designSize.y = timeLine->borderMax.y + timeLine->designSize.y + buttonRow;
    time->borderMax.y = hasOneRow ? kLowLine : 0;
    time->designSize.y = hasOneRow ? buttonRow : kTimeRow;
    Control::Layout(parent);
}

void TimeMachine::OnLayout() {
    const Engine::Insets insets = GetInterfaceSafeZoneInsets();
    // The background reaches out under the insets to the edges of the screen, while the controls
    // stay inside. The strip's clipping panel follows it, so the line runs just as far.
    background->borderMin = -Interface::Vector2{insets.left, insets.bottom} / PixelScale();
    background->borderMax.x = -insets.right / PixelScale();
    if (const auto& visible = timeLine->scrollView->clippingPanel) {
        visible->borderMin.x = background->borderMin.x;
        visible->borderMax.x = background->borderMax.x;
    }

    // Icons give way first, then the gaps.
    const struct {
        Control* button;
        float smallest;
    } buttons[] = {{scale.Get(), 64}, {prev.Get(), 44}, {now.Get(), 66}, {next.Get(), 44}};
    const float bell = notificationMultistateButton->designSize.x;
    const float room = Size(true).x - 2 * kSide - bell - 4 * kGap;
    // Layout leaves exactly 0 here when the texts have no row of their own.
    const bool hasOneRow = timeLine->borderMax.y == 0;
    float wish = 0;
    float least = 0;
    for (const auto& [button, smallest] : buttons) {
        wish += button->initialSize.x;
        least += smallest;
    }
    // 0 stands for the smallest buttons and 1 for their full widths. The smallest add up to 218;
    // if the full ones take 260, a room of 239 gives 0.5. In one row the texts claim their full
    // width before the buttons grow.
    const float ease = std::clamp((room - (hasOneRow ? kTimeTexts : 0) - least) / (wish - least), 0.0f, 1.0f);
    // Below 218 even the smallest buttons are too wide, and all of them shrink by the same factor.
    const float shrink = std::min(1.0f, room / least);
    const float sum = (least + (wish - least) * ease) * shrink;
    // In two rows the spare room widens the four gaps: a room of 298 and buttons of 260 give 6 +
    // 38 / 4 = 15.5, and 64 is the limit on wide windows.
    const float gap =
        hasOneRow ? (ease > 0 ? kGap : kNarrowestGap) : std::clamp(kGap + (room - sum) / 4, kGap, kWidestGap);
    // Centres the buttons in their row: 56 - 44 leaves 6 below and above.
    const float bottom = (designSize.y - timeLine->borderMax.y - timeLine->designSize.y - scale->designSize.y) / 2;
    float x = hasOneRow ? kSide : (Size(true).x - sum - bell - 4 * gap) / 2;
    for (const auto& [button, smallest] : buttons) {
        button->designSize.x = WholePixel((smallest + (button->initialSize.x - smallest) * ease) * shrink);
        button->borderMin = {WholePixel(x), bottom};
        x += button->designSize.x + gap;
    }
    notificationMultistateButton->borderMin = {WholePixel(hasOneRow ? Size(true).x - kSide - bell : x), bottom};
    // In one row the texts fill the space from the last gap to the bell. At a width of 536 this is
    // 536 - (12 + 218 + 16) - (12 + 44) = 234.
    time->borderMin.x = hasOneRow ? x : 0;
    time->borderMax.x = hasOneRow ? kSide + bell : 0;
}

}  // namespace Tovu::Quenvar::UI
