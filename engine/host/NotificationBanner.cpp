/*
 * Keeps a queue of the simulated device's notifications and draws the first as a card at the top
 * of the safe area. Arrivals extend the queue, a change of the screen redraws the card, and the
 * beginning of each frame runs Follow, which shows, taps, drags away or times out the card. Its
 * time runs out only while somebody seems to be watching.
 */
#include "engine/host/NotificationBanner.h"

#include <algorithm>
#include <functional>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/host/Panels.h"
#include "engine/host/Window.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLayout.h"

namespace Engine {
namespace {

constexpr double kSecondsShown = 7;
constexpr float kTremble = 16;  // how far a finger may move that taps
constexpr std::chrono::hours kNewsAge{24};
constexpr std::chrono::minutes kIdle{1};

// The application may have taken it back, and whoever comes back after days is not held up by what has long passed.
bool IsNews(const ScheduledNotification& notification) {
    // One that was taken back is missing from this list, so its id is counted here, not in the
    // banner's own copies.
    const std::vector<ScheduledNotification>& shown = Global<SimulatedDevice>().ShownNotifications();
    return Global<Clock>().Utc() - notification.time < kNewsAge &&
           std::ranges::count(shown, notification.id, &ScheduledNotification::id) > 0;
}

}  // namespace

NotificationBanner::NotificationBanner(Window& window) : window_(window) {
    // Starts the idle minute now. Arrivals are subscribed to only after the old ones are copied,
    // so the queue begins with those.
    NoticePerson();
    // What nobody had seen when the last run ended.
    std::ranges::copy_if(Global<SimulatedDevice>().ShownNotifications(), std::back_inserter(notifications_), IsNews);
    arrived_ = Global<DeviceServices>().notifications.Arrived.Subscribe([this] {
        // Counts on the newcomer being the last in the device's list when the event comes.
        notifications_.push_back(Global<SimulatedDevice>().ShownNotifications().back());
        if (!panel_) Show();
        if (!window_.IsInFront()) window_.CallAttention();
    });
    frameBegins_ = Global<Scene>().FrameBegins.Subscribe([this] { Follow(); });
    screenChanged_ = Global<Screen>().Changed.Subscribe([this] {
        // Draw and not Show, so that turning the screen does not give the card new time.
        if (panel_) Draw();
    });
}

void NotificationBanner::NoticePerson() {
    lastUse_ = Global<Clock>().Utc();
}

// Whoever has touched nothing for a while may have left, and the screen may be locked or dark.
bool NotificationBanner::IsWatched() {
    const Input& input = Global<Input>();
    // Stores the new position and compares the old one in one step, so this has to run every frame
    // to notice movement.
    const bool isMoved = std::exchange(pointer_, input.Pointer()) != input.Pointer();
    // The finger on the card has been taken from the ordinary touches, yet it proves that somebody
    // is there.
    const bool isTouched = !input.Touches().empty() || !input.TakenTouches().empty();
    const Clock::TimePoint now = Global<Clock>().Utc();
    if (isMoved || isTouched || input.IsAnyKey() || input.Wheel() != 0) lastUse_ = now;
    return window_.IsInFront() && now - lastUse_ < kIdle;
}

void NotificationBanner::Show() {
    const double now = Global<Clock>().RunningTime();
    // Two times from one moment: touches count for the card only after the first, and it may go
    // after the second. Shown at 100 s, it goes after 107 s if watched throughout.
    seenFrom_ = now + kSecondsToSee;
    hideTime_ = now + kSecondsShown;
    Draw();
}

void NotificationBanner::Draw() {
    // The card is built anew each time from the front of the queue, which must not be empty.
    if (panel_) panel_->Destroy();
    panel_ = &AddPanel("Notification", 1000);
    const Vector2 padding{Pixels(16), Pixels(12)};
    const Rect safe = Global<Screen>().SafeArea();
    const float margin = Pixels(8);
    // Narrow screens give their whole safe width less the margins, wide ones stop at the fixed
    // limit.
    const float width = std::min(safe.width - 2 * margin, Pixels(420));
    const TextStyle titleStyle = SystemText(15, width - 2 * padding.x, true);
    const TextStyle textStyle = SystemText(14, width - 2 * padding.x);
    // However long they are, most of the application stays in sight.
    const std::string title = Shorten(notifications_.front().title, titleStyle, safe.height / 4);
    const std::string text = Shorten(notifications_.front().text, textStyle, safe.height / 4);
    const float titleHeight = TextLayout(title, titleStyle).Size().y;
    const float textHeight = TextLayout(text, textStyle).Size().y;
    const float height = std::max(Pixels(72), titleHeight + textHeight + 2 * padding.y);
    // The lower left corner, as y grows upwards. It is kept in the panel's coordinates, so touches
    // must go through ToPanel before they are compared with it.
    const Vector2 corner = ToPanel({safe.Center().x - width / 2, safe.Top() - margin - height});
    place_ = {corner.x, corner.y, width, height};
    AddCard(*panel_, place_, Pixels(16), kCardColor);
    const Vector2 begin{corner.x + padding.x, place_.Top() - padding.y};
    AddText(*panel_, title, titleStyle, begin, kCardText);
    AddText(*panel_, text, textStyle, begin - Vector2{0, titleHeight}, kCardText);
}

void NotificationBanner::Follow() {
    // Asked before any return, so that use is noted even while no card shows.
    const bool isWatched = IsWatched();
    if (!panel_ && !notifications_.empty()) Show();
    if (!panel_) return;
    const double now = Global<Clock>().RunningTime();
    // Pushed ahead while nobody watches: whoever returns still has the full seven seconds.
    if (!isWatched) hideTime_ = now + kSecondsShown;
    const bool isNews = IsNews(notifications_.front());
    Input& input = Global<Input>();
    for (const Touch& touch : input.Touches()) {
        if (now <= seenFrom_ || !isNews) break;  // it means what lies below
        if (touch.phase != TouchPhase::Began || !place_.Contains(ToPanel(touch.position))) continue;
        // A copy from the moment it came down. Its position is what the drag is measured from.
        finger_ = touch;
        // From here on the finger is found among the taken touches, where the search below looks
        // for it.
        input.TakeAway(touch.id);
        break;
    }
    const auto isOnIt = [this](const Touch& touch) { return finger_ && touch.id == finger_->id; };
    const auto finger = std::ranges::find_if(input.TakenTouches(), isOnIt);
    const bool isHeld = finger != input.TakenTouches().end();
    if (!isHeld) finger_.reset();
    // A held finger keeps the card beyond its time, but a notification that is no longer news goes
    // at once.
    bool isOver = !isNews || (!isHeld && now > hideTime_);
    if (isNews && isHeld && finger->phase == TouchPhase::Ended) {
        // Who drags it pushes it away.
        const bool isTap = Length(finger->position - finger_->position) < Pixels(kTremble);
        if (isTap) Global<SimulatedDevice>().TapNotification(notifications_.front().id);
        isOver = true;
    }
    if (!isOver) return;
    // Asked again, because the tap may have changed the device's list.
    if (IsNews(notifications_.front())) Global<DeviceServices>().notifications.Cancel(notifications_.front().id);
    finger_.reset();
    panel_->Destroy();
    // The null pointer tells the other methods that no card shows.
    panel_ = nullptr;
    notifications_.pop_front();
    // Those waiting may have been taken back or grown too old meanwhile. They go before the next
    // one is shown.
    std::erase_if(notifications_, std::not_fn(IsNews));
    if (!notifications_.empty()) Show();
}

}  // namespace Engine
