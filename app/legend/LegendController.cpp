#include "app/legend/LegendController.h"

#include <algorithm>
#include <utility>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/device/SafeZones.h"
#include "common/interface/control/MouseManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/Scene.h"

namespace Tovu::Quenvar::UI {
namespace {

using Engine::Global;
using Interface::MouseManager;
using Legend::LegendListItem;
using MathLib::Curve;

constexpr float kRipple = 1 / 30.0f;  // seconds from card to card
constexpr float kSlide = 0.5f;
constexpr float kExpand = 0.5f;
constexpr float kTableTime = 28 / 30.0f;
constexpr float kWayForTable = 5 / 7.0f;  // the part of that time in which the legend leaves
constexpr int kBackRow = 5;

constexpr float kDarkSky = 12;    // stays free beside the open cards
constexpr float kWidest = 440;    // a line is read from end to end
constexpr int kLinesInFrame = 2;  // of the day, which take a search each

}  // namespace

void LegendController::OnCreate() {
    provider_.Create(Object());
    legend->SetProvider(provider_);
    for (const auto& item : provider_.Items()) {
        item->TableRequested.Add([this](TableKind kind) { OpenTable(kind); });
        item->LayerSwitched.Add([this](TableKind kind, bool on) {
            if (compass_) compass_->SetKind(kind, on);
        });
        if (!item->IsOfMoment())
            linesOfDay_.insert(linesOfDay_.end(), item->dataStrings.begin(), item->dataStrings.end());
    }
    Outdate();
}

void LegendController::OnStart() {
    compass_ = Global<Engine::Scene>().Find<CompassManager>();
    TimeProvider& time = *ServiceProvider::TimeProvider();
    subscriptions_.push_back(time.TimeChanged.Subscribe([this](double) { isMomentOutdated_ = true; }));
    subscriptions_.push_back(time.ShownDayChanged.Subscribe([this] { outdatedLines_ = linesOfDay_.size(); }));
    subscriptions_.push_back(
        ServiceProvider::LocationProvider()->CurrentLocationChanged.Subscribe([this](const auto&) { Outdate(); }));
}

// Meanwhile the person may have chosen other clocks.
void LegendController::OnPause(bool paused) {
    if (!paused) Outdate();
}

// --- The room between the bars

LegendController::Room LegendController::CurrentRoom() const {
    const float scale = PixelScale();
    const float screen = Global<Engine::Screen>().Size().x;
    const Engine::Insets insets = GetInterfaceSafeZoneInsets();
    const float toLeftEdge = (screen - Size().x) / 2 + Position().x;
    const float toRightEdge = (screen - Size().x) / 2 - Position().x;
    Room room{.width = screen / scale,
              .height = Size(true).y,
              .left = std::max(insets.left, toLeftEdge) / scale,
              .right = std::max(insets.right, toRightEdge) / scale,
              .edge = toRightEdge / scale};
    if (topBar) room.top = topBar->designSize.y + topBar->borderMax.y;
    if (bottomBar) room.bottom = bottomBar->designSize.y + bottomBar->borderMin.y;
    return room;
}

void LegendController::OnLayout() {
    if (CurrentRoom() != room_) Measure();
}

// Whatever the screen has become, the cards begin tucked away.
void LegendController::Measure() {
    room_ = CurrentRoom();
    legend->designSize.x = room_.width;
    legend->borderMax.y = room_.top;
    legend->borderMin.y = room_.bottom;
    const float height = room_.height - room_.top - room_.bottom - legend->minInset - legend->maxInset;
    const LegendListItem::Room room{.width = std::min(room_.width - room_.left - kDarkSky, kWidest + room_.right),
                                    .compact = WholePixel(height / static_cast<float>(provider_.Items().size())),
                                    .rightInset = room_.right};
    for (auto* animation : {&vAnimation_, &hAnimation_}) {
        animation->OnFinish.Assign([] {});
        animation->StartAnimation(0, 0, Curve::Linear, 0);
    }
    LockWhileMoving();
    provider_.UnfixItem();
    for (const auto& item : provider_.Items()) item->SetRoom(room);
}

// --- The cards

void LegendController::MoveToLeft(int startRow) {
    StartMove(true, startRow);
}

void LegendController::MoveToRight(int startRow) {
    StartMove(false, startRow);
}

void LegendController::StartMove(bool toLeft, int startRow) {
    if (IsAnimating()) return;
    LockInput(true);
    const int count = provider_.ItemCount(0);
    const float time = static_cast<float>(std::max(startRow, count - startRow)) * kRipple + kSlide;
    for (int i = 0; i < count; ++i) {
        const float begin = static_cast<float>(std::abs(i - startRow)) * kRipple / time;
        provider_.Items()[static_cast<std::size_t>(i)]->PrepareForHAnimation(toLeft, begin, begin + kSlide / time);
    }
    // Low cards are only a stage on the way.
    hAnimation_.OnFinish.Assign([this, toLeft, startRow] {
        if (toLeft && vAnimation_.Current() == 0) {
            Expand(startRow);
        } else if (!toLeft && vAnimation_.Current() == 1) {
            Collapse();
        } else {
            LockWhileMoving();
        }
    });
    hAnimation_.StartAnimation(toLeft ? 1 : 0, toLeft ? 0 : 1, Curve::Linear, time);
}

void LegendController::Expand(int fixedRow) {
    provider_.FixItem(fixedRow);
    vAnimation_.OnFinish.Assign([this] {
        provider_.UnfixItem();
        LockWhileMoving();
    });
    vAnimation_.StartAnimation(1, 0, Curve::Linear, kExpand);
}

void LegendController::Collapse() {
    vAnimation_.OnFinish.Assign([this] { LockWhileMoving(); });
    vAnimation_.StartAnimation(0, 1, Curve::Linear, kExpand);
    LockWhileMoving();
}

void LegendController::OpenTable(TableKind kind) {
    TableOpened(kind);
    MoveTable(1);
}

void LegendController::CloseTable() {
    MoveTable(0);
}

void LegendController::Hide() {
    if (tableAnimation_.Target() == 1) CloseTable();
    if (IsShown()) MoveToRight(kBackRow);
}

void LegendController::MoveTable(float target) {
    LockInput(true);
    tableAnimation_.OnFinish.Assign([this] { LockWhileMoving(); });
    tableAnimation_.StartAnimation(target, 1 - target, Curve::Linear, kTableTime);
}

bool LegendController::OnBackButtonPressed() {
    if (!IsShown()) return false;
    if (Global<MouseManager>().Active()) MoveToRight(kBackRow);
    return true;
}

// The cards and a table may move at the same time. Nobody has to wait for cards that only become low at the edge.
void LegendController::LockWhileMoving() {
    const bool isCollapsing = hAnimation_.Target() == 0 && !hAnimation_.Processing();
    LockInput((IsAnimating() && !isCollapsing) || tableAnimation_.Processing());
}

void LegendController::LockInput(bool locked) {
    if (hasLockedInput_ == locked) return;
    hasLockedInput_ = locked;
    Global<MouseManager>().SetActive(!locked);
}

// --- The frame

void LegendController::OnUpdate() {
    const float time = Global<Engine::Clock>().FrameTime();
    for (auto* animation : {&vAnimation_, &hAnimation_}) {
        if (animation->Processing()) animation->Update(time);
    }
    if (tableAnimation_.Processing()) TableMoved(tableAnimation_.Update(time));
    for (int i = 0; i < provider_.ItemCount(0); ++i) {
        const auto& item = provider_.Items()[static_cast<std::size_t>(i)];
        if (compass_) item->SetOn(compass_->IsKindEnabled(item->kind));
        const auto wish = item->TakeWish();
        if (wish == LegendListItem::Wish::None) continue;
        Global<MouseManager>().ResetHorizontalResponder();
        wish == LegendListItem::Wish::Open ? MoveToLeft(i) : MoveToRight(i);
    }
    AnimateView();
    RefreshValues();
}

void LegendController::AnimateView() {
    const float high = vAnimation_.Current();
    const float open = hAnimation_.Current();
    const bool opens = hAnimation_.Target() == 1;
    for (const auto& item : provider_.Items()) {
        item->SetSizeProgress(high);
        item->SetMouseControl(!vAnimation_.Processing());
        item->MoveAlong(opens ? open : 1 - open);
    }
    // A finger that lets a tab go moves the cards too, but the sky stays light.
    const float dark = high == 1 && opens ? 1 : high == 0 && !opens ? 0 : open;
    legend->SetMouseControl(high == 1 && open == 1);

    // Behind a table it stays dark, also when a turned screen has tucked the cards away.
    const float table = tableAnimation_.Current();
    background->alpha = std::max(dark, table);
    const float leaves = MathLib::ProgressCurveValue(std::min(table, kWayForTable) / kWayForTable, Curve::InCubic);
    legend->borderMax.x = leaves * room_.width - room_.edge;
}

void LegendController::Outdate() {
    isMomentOutdated_ = true;
    outdatedLines_ = linesOfDay_.size();
}

// The values of the day come a few in each frame, while the cards still slide. All have their turn, also while the year
// passes by and each frame shows another day.
void LegendController::RefreshValues() {
    if (!IsShown()) return;
    if (std::exchange(isMomentOutdated_, false)) {
        for (const auto& item : provider_.Items()) {
            if (item->IsOfMoment()) item->Refresh();
        }
    }
    for (int i = 0; i < kLinesInFrame && outdatedLines_ > 0; ++i, --outdatedLines_) {
        linesOfDay_[nextLine_]->UpdateValueText();
        nextLine_ = (nextLine_ + 1) % linesOfDay_.size();
    }
}

}  // namespace Tovu::Quenvar::UI
