#pragma once

#include <deque>
#include <optional>

#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/base/Event.h"
#include "engine/device/NotificationCenter.h"
#include "engine/input/Input.h"
#include "engine/math/Rect.h"

namespace Engine {

// Shows the phone's notifications above the application, one after the other, and each until somebody was there to see
// it. A tap opens the application with it, a drag pushes it away.
class NotificationBanner {
public:
    explicit NotificationBanner(Window& window);
    NotificationBanner(const NotificationBanner&) = delete;

    // Somebody is there, of whom the application's frames know nothing.
    void NoticePerson();

private:
    // Whether somebody may be looking.
    bool IsWatched();
    void Show();
    void Draw();
    void Follow();

    Window& window_;
    std::deque<ScheduledNotification> notifications_;  // the first one shows, the others follow
    SceneObject* panel_ = nullptr;
    Rect place_;                   // on its panel
    std::optional<Touch> finger_;  // on it, as it came down
    double seenFrom_ = 0;
    double hideTime_ = 0;
    Vector2 pointer_;
    Clock::TimePoint lastUse_;
    Subscription arrived_;
    Subscription frameBegins_;
    Subscription screenChanged_;
};

}  // namespace Engine
