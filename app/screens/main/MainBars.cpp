#include "app/screens/main/MainBars.h"

#include <algorithm>

#include "app/legend/LegendTemplate.h"
#include "common/interface/control/LowScreen.h"

namespace Tovu::Quenvar::UI {
namespace {

constexpr float kMargin = 12;  // around hints
constexpr float kGap = 8;
constexpr float kTopBar = 56;
constexpr float kLowTopBar = 44;
constexpr float kSphereMargin = 1.25f;
constexpr float kNumbers = 16;  // of the hours, outside the globe
// Of the globe's radius: how far its ground reaches down, as it is seen at first, and its top to the sides.
constexpr float kGround = 0.62f;
constexpr float kTop = 0.75f;
constexpr float kCalibration = 56;
constexpr Interface::Vector2 kSmallCalibration{92, 44};

// How far something as wide as this gives way to what stands at its right, from the middle between two edges.
float StepAside(float width, float left, float right) {
    return std::max(width / 2 - left, std::min(0.0f, right - width / 2));
}

}  // namespace

void MainBars::OnLayout() {
    isLow_ = Interface::IsLowScreen(PixelScale());
    topBar->designSize.y = isLow_ ? kLowTopBar : kTopBar;
    // A turned screen gives them other sizes, and all that stands between them needs to know.
    if (const Engine::Vector2 size = Size(); size != arrangedSize_) {
        arrangedSize_ = size;
        for (Control* part : {switches.Get(), static_cast<Control*>(topBar.Get()), timeMachine.Get()}) {
            part->Layout(this);
        }
    }
    // The globe may stand in a low bar as it is, but not when it grows into the texts.
    const float grown = isLow_ && !sphere->InsideMode() ? 4 - 4 * static_cast<float>(sphere->Viewer().UserTan()) : 1;
    topBar->background->alpha = std::clamp(grown, legendShade->alpha, 1.0f);
    switches->borderMax.y = topBar->designSize.y + kGap;
    const Room room = BetweenBars();
    PlaceTargetBar(room);
    PlaceCalibration(room);
    PlaceHints(room);
    FitSphere(room);
}

MainBars::Room MainBars::BetweenBars() const {
    const Engine::Vector2 half = Parent()->Size(true) / 2;
    return {.up = half.y - borderMax.y - topBar->designSize.y - kGap,
            .down = half.y - borderMin.y - timeMachine->designSize.y - kGap,
            .left = half.x - borderMin.x,
            .right = half.x - borderMax.x - kLegendTabs - kBesideLegendTabs};
}

// Below the ring, or above it where the time machine stands there.
bool MainBars::IsTargetBarBelow(const Room& room) const {
    return room.down > target->designSize.y / 2 + 1.5f * target->bar->designSize.y;
}

// Beside the tabs of the legend, and on a phone's side beside the switches, too.
void MainBars::PlaceTargetBar(const Room& room) const {
    const Engine::Vector2 bar = target->bar->designSize;
    const float ring = target->designSize.y / 2;
    const float left = room.left - (isLow_ ? switches->borderMin.x + switches->designSize.x + kGap : 0);
    target->PlaceBar(
        {StepAside(bar.x, left, room.right), IsTargetBarBelow(room) ? -(ring + bar.y) : ring + kGap / 4 + bar.y / 2});
}

// Below the switches. Where the bar of the target stands there it is small, and beside the first switch or the ring.
void MainBars::PlaceCalibration(const Room& room) const {
    const float whole = Size(true).x;
    const auto place = [&](float left, float top, Interface::Vector2 size) {
        calibration->designSize.y = size.y;
        calibration->borderMin.x = left;
        calibration->borderMax = {whole - left - size.x, top};
    };
    const float left = switches->borderMin.x;
    const float top = switches->borderMax.y;
    const float end = whole - kLegendTabs - kBesideLegendTabs;
    if (IsTargetBarBelow(room)) {
        place(left, top + switches->designSize.y + kGap, {end - left, kCalibration});
    } else if (isLow_) {
        place(end - kSmallCalibration.x, top + room.up - kSmallCalibration.y / 2, kSmallCalibration);
    } else {
        const float firstSwitch = calibration->compassTabController->compassMode->Size(true).x;
        place(left + firstSwitch + kGap, top, kSmallCalibration);
    }
}

// One above the time machine, and one below the switches. Where the bar of the target stands there, the first one
// serves for both; on a phone's side the other one stands at the end of the top bar, away from its texts. Long ones
// give way to the tabs of the legend.
void MainBars::PlaceHints(const Room& room) const {
    const auto hint = [this](Interface::HintType place) -> Engine::Ref<Interface::Hint>& {
        return hints->hints[static_cast<std::size_t>(place)];
    };
    // Between two borders, half their difference counts.
    const auto aside = [&](const Control& hint) { return 2 * StepAside(hint.designSize.x, room.left, room.right); };
    const auto& bottomHint = hint(Interface::HintType::BottomMainScreen);
    bottomHint->borderMin = {aside(*bottomHint), timeMachine->designSize.y + kMargin};
    hint(Interface::HintType::Top) = isLow_ || IsTargetBarBelow(room) ? topHint : bottomHint;
    if (isLow_) {
        const Control& pin = *topBar->customLocationButton;
        topHint->anchor[0] = Interface::Anchor::MaxSide;
        topHint->borderMax = {pin.borderMax.x + pin.designSize.x, kGap / 2};
        return;
    }
    float top = switches->borderMax.y + switches->designSize.y + kGap;
    if (calibration->IsShown()) top = std::max(top, calibration->borderMax.y + calibration->designSize.y + kGap);
    topHint->anchor[0] = Interface::Anchor::Center;
    topHint->borderMax = {-aside(*topHint), top};
}

// In the middle of the screen, if it fits there: below the switches, or beside them. Small screens move it up, or away
// from the switches, and make it smaller. On a phone's side the time machine may cover what is below its ground, and a
// short title leaves room for it in the top bar.
void MainBars::FitSphere(const Room& room) const {
    const Engine::Vector2 half = Parent()->Size(true) / 2;
    const float shorter = std::min(half.x, half.y);
    const float upToSwitches = room.up - switches->designSize.y - kNumbers;
    const float beside = room.left - switches->borderMin.x - switches->designSize.x - kGap;
    const Control& title = *topBar->currentLocationButton;
    const float besideTitle = (room.left - title.borderMin.x - title.designSize.x) / kTop;
    const float below = isLow_ ? kGround : 1;
    const float underBar = (room.up + room.down) / (1 + below);
    const float inBar = underBar + (topBar->designSize.y - kGap) / (1 + below);
    const float movedAside = std::min((beside + room.right) / 2, (room.up + room.down) / 2);
    const float small =
        std::min(isLow_ ? std::clamp(besideTitle, underBar, inBar) : underBar, std::max(beside, movedAside));
    const float large = (upToSwitches + room.down) / 2;
    const bool isBelow = large >= small;
    const float up = isBelow ? upToSwitches : room.up;
    const float radius = std::max(2 * kGap, std::min(std::max(small, large), shorter / kSphereMargin));
    // Whole, as far as there is room above.
    const float highest = std::min(std::max(0.0f, radius - room.down), up - radius);
    const float lift = std::max(radius * below - room.down, highest);
    const float aside = isBelow ? 0 : std::max(0.0f, radius - beside);
    sphere->SetPlace(shorter / radius, {aside / (2 * half.x), lift / (2 * half.y)});
    sphere->textMargin = (borderMax.x + kLegendTabs + kGap) * PixelScale();
}

}  // namespace Tovu::Quenvar::UI
