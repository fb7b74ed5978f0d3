#include "engine/host/SystemScreen.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <thread>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/base/Utf8.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/host/Panels.h"
#include "engine/host/Window.h"
#include "engine/math/Rect.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLayout.h"

namespace Engine {
namespace {

constexpr Color kShade{0, 0, 0, 0.6f};
constexpr Color kCard{0.17f, 0.18f, 0.21f, 1};
constexpr Color kText{0.93f, 0.93f, 0.95f, 1};
constexpr Color kChoice{0.55f, 0.75f, 1, 1};
constexpr double kSecondsShown = 7;
constexpr double kSecondsToSee = 0.4;
constexpr float kTremble = 16;  // how far a finger may move that taps
constexpr std::chrono::hours kNewsAge{24};
constexpr std::chrono::minutes kIdle{1};
constexpr float kFrameTime = 1 / 60.0f;

// Pixels of a length that looks the same on every screen, 160 to the inch.
float Pixels(float length) {
    const float density = Global<Screen>().Density();
    return std::round(length * (density > 0 ? density : 160) / 160);
}

TextStyle StyleOf(float size, float width, bool bold = false) {
    return {.font = &Global<Fonts>().Default(),
            .pixelSize = static_cast<int>(Pixels(size)),
            .bold = bold,
            .width = width,
            .wraps = true};
}

// As much of a text as that height has room for.
std::string Shorten(const std::string& text, const TextStyle& style, float height) {
    const auto fits = [&](const std::string& part) { return TextLayout(part, style).Size().y <= height; };
    if (fits(text)) return text;
    const std::u32string characters = ToCodePoints(text);
    const auto begin = [&](std::size_t count) { return ToUtf8(characters.substr(0, count)) + "…"; };
    std::size_t enough = 0;
    for (std::size_t tooMany = characters.size(); tooMany - enough > 1;) {
        const std::size_t middle = (enough + tooMany) / 2;
        (fits(begin(middle)) ? enough : tooMany) = middle;
    }
    return begin(enough);
}

// From pixels of the screen to the place on a panel.
Vector2 ToPanel(Vector2 position) {
    return position - Global<Screen>().Size() / 2;
}

// The application may have taken it back, and whoever comes back after days is not held up by what has long passed.
bool IsNews(const ScheduledNotification& notification) {
    const std::vector<ScheduledNotification>& shown = Global<SimulatedDevice>().ShownNotifications();
    return Global<Clock>().Utc() - notification.time < kNewsAge &&
           std::ranges::count(shown, notification.id, &ScheduledNotification::id) > 0;
}

}  // namespace

SystemScreen::SystemScreen(Window& window, std::function<void()> followWindow)
    : window_(window), followWindow_(std::move(followWindow)), lastUse_(Global<Clock>().Utc()) {
    // What nobody had seen when the last run ended.
    std::ranges::copy_if(Global<SimulatedDevice>().ShownNotifications(), std::back_inserter(notifications_), IsNews);
    arrived_ = Global<DeviceServices>().notifications.Arrived.Subscribe([this] {
        notifications_.push_back(Global<SimulatedDevice>().ShownNotifications().back());
        if (!banner_) ShowNotification();
        if (!window_.IsInFront()) window_.CallAttention();
    });
    frameBegins_ = Global<Scene>().FrameBegins.Subscribe([this] { FollowNotification(); });
    screenChanged_ = Global<Screen>().Changed.Subscribe([this] {
        if (banner_) DrawNotification();
    });
}

SystemScreen::~SystemScreen() = default;

SystemScreen::Dialog SystemScreen::DrawDialog(const std::string& text, const std::vector<std::string>& choices) {
    SceneObject& panel = AddPanel("Dialog", 2000);
    const float margin = Pixels(24);
    const float line = Pixels(48);
    const float width = std::min(Global<Screen>().Size().x - 2 * margin, Pixels(320));
    const TextStyle style = StyleOf(16, width - 2 * margin);
    const float rest = 2.5f * margin + line * static_cast<float>(choices.size());
    // The choices stay on the screen.
    const std::string shown = Shorten(text, style, Global<Screen>().SafeArea().height - rest);
    const float height = TextLayout(shown, style).Size().y + rest;
    const Rect card{-width / 2, -std::round(height / 2), width, height};
    AddCard(panel,
            {-Global<Screen>().Size().x / 2, -Global<Screen>().Size().y / 2, Global<Screen>().Size().x,
             Global<Screen>().Size().y},
            0, kShade);
    AddCard(panel, card, Pixels(16), kCard);
    const Vector2 corner{card.x + margin, card.Top() - margin};
    AddText(panel, shown, style, corner, kText);
    Dialog dialog{&panel, {}};
    for (std::size_t i = 0; i < choices.size(); ++i) {
        const float bottom = card.y + margin / 2 + line * static_cast<float>(choices.size() - 1 - i);
        dialog.choices.push_back({card.x, bottom, width, line});
        AddText(panel, choices[i], StyleOf(16, 0, true), {corner.x, bottom + line - Pixels(14)}, kChoice);
    }
    return dialog;
}

int SystemScreen::Ask(const std::string& text, const std::vector<std::string>& choices) {
    Dialog dialog = DrawDialog(text, choices);
    const Subscription screenChanged = Global<Screen>().Changed.Subscribe([&] {
        dialog.panel->Destroy();
        dialog = DrawDialog(text, choices);
    });
    const auto choiceAt = [&](Vector2 position) {
        const auto isHit = [&](const Rect& place) { return place.Contains(ToPanel(position)); };
        const auto hit = std::ranges::find_if(dialog.choices, isHit);
        return hit == dialog.choices.end() ? -1 : static_cast<int>(hit - dialog.choices.begin());
    };
    Input& input = Global<Input>();
    const double seenFrom = Global<Clock>().RealTime() + kSecondsToSee;
    std::optional<Touch> finger;  // the last one that came down with the question in sight
    int chosen = -1;
    while (true) {
        window_.ReadEvents(input);
        followWindow_();
        Global<SimulatedDevice>().ShowDueNotifications();
        input.NextFrame(kFrameTime);
        for (const Touch& touch : input.Touches()) {
            // The second of two quick taps was meant for the button that the dialog covers now.
            if (touch.phase == TouchPhase::Began && Global<Clock>().RealTime() > seenFrom) finger = touch;
            if (touch.phase != TouchPhase::Ended || !finger || finger->id != touch.id) continue;
            // Who slides off a choice takes it back.
            const int lifted = choiceAt(touch.position);
            if (lifted == choiceAt(finger->position)) chosen = lifted;
        }
        if (chosen >= 0 || input.WasReleased(Key::Escape) || window_.WantsToClose()) break;
        if (Global<Graphics>().DrawFrame()) {
            window_.Present();
        } else {
            std::this_thread::sleep_for(std::chrono::duration<float>(kFrameTime));
        }
    }
    input.TakeAll();
    Global<Clock>().ForgetStandstill();
    lastUse_ = Global<Clock>().Utc();
    dialog.panel->Destroy();
    return chosen;
}

// Whoever has touched nothing for a while may have left, and the screen may be locked or dark.
bool SystemScreen::IsWatched() {
    const Input& input = Global<Input>();
    const bool isMoved = std::exchange(pointer_, input.Pointer()) != input.Pointer();
    const bool isTouched = !input.Touches().empty() || !input.TakenTouches().empty();
    const Clock::TimePoint now = Global<Clock>().Utc();
    if (isMoved || isTouched || input.IsAnyKey() || input.Wheel() != 0) lastUse_ = now;
    return window_.IsInFront() && now - lastUse_ < kIdle;
}

void SystemScreen::ShowNotification() {
    const double now = Global<Clock>().RunningTime();
    seenFrom_ = now + kSecondsToSee;
    hideTime_ = now + kSecondsShown;
    DrawNotification();
}

void SystemScreen::DrawNotification() {
    if (banner_) banner_->Destroy();
    banner_ = &AddPanel("Notification", 1000);
    const Vector2 padding{Pixels(16), Pixels(12)};
    const Rect safe = Global<Screen>().SafeArea();
    const float margin = Pixels(8);
    const float width = std::min(safe.width - 2 * margin, Pixels(420));
    const TextStyle titleStyle = StyleOf(15, width - 2 * padding.x, true);
    const TextStyle textStyle = StyleOf(14, width - 2 * padding.x);
    // However long they are, most of the application stays in sight.
    const std::string title = Shorten(notifications_.front().title, titleStyle, safe.height / 4);
    const std::string text = Shorten(notifications_.front().text, textStyle, safe.height / 4);
    const float titleHeight = TextLayout(title, titleStyle).Size().y;
    const float textHeight = TextLayout(text, textStyle).Size().y;
    const float height = std::max(Pixels(72), titleHeight + textHeight + 2 * padding.y);
    const Vector2 corner = ToPanel({safe.Center().x - width / 2, safe.Top() - margin - height});
    bannerPlace_ = {corner.x, corner.y, width, height};
    AddCard(*banner_, bannerPlace_, Pixels(16), kCard);
    const Vector2 begin{corner.x + padding.x, bannerPlace_.Top() - padding.y};
    AddText(*banner_, title, titleStyle, begin, kText);
    AddText(*banner_, text, textStyle, begin - Vector2{0, titleHeight}, kText);
}

void SystemScreen::FollowNotification() {
    const bool isWatched = IsWatched();
    if (!banner_ && !notifications_.empty()) ShowNotification();
    if (!banner_) return;
    const double now = Global<Clock>().RunningTime();
    if (!isWatched) hideTime_ = now + kSecondsShown;
    const bool isNews = IsNews(notifications_.front());
    Input& input = Global<Input>();
    for (const Touch& touch : input.Touches()) {
        if (now <= seenFrom_ || !isNews) break;  // it means what lies below
        if (touch.phase != TouchPhase::Began || !bannerPlace_.Contains(ToPanel(touch.position))) continue;
        finger_ = touch;
        input.TakeAway(touch.id);
        break;
    }
    const auto isOnIt = [this](const Touch& touch) { return finger_ && touch.id == finger_->id; };
    const auto finger = std::ranges::find_if(input.TakenTouches(), isOnIt);
    const bool isHeld = finger != input.TakenTouches().end();
    if (!isHeld) finger_.reset();
    bool isOver = !isNews || (!isHeld && now > hideTime_);
    if (isNews && isHeld && finger->phase == TouchPhase::Ended) {
        // Who drags it pushes it away.
        const bool isTap = Length(finger->position - finger_->position) < Pixels(kTremble);
        if (isTap) Global<SimulatedDevice>().TapNotification(notifications_.front().id);
        isOver = true;
    }
    if (!isOver) return;
    if (IsNews(notifications_.front())) Global<DeviceServices>().notifications.Cancel(notifications_.front().id);
    finger_.reset();
    banner_->Destroy();
    banner_ = nullptr;
    notifications_.pop_front();
    std::erase_if(notifications_, std::not_fn(IsNews));
    if (!notifications_.empty()) ShowNotification();
}

}  // namespace Engine
