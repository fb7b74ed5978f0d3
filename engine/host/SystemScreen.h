#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/base/Event.h"
#include "engine/device/NotificationCenter.h"
#include "engine/input/Input.h"
#include "engine/math/Rect.h"

namespace Engine {

// What the phone's own system shows above the application: its dialogs, and notifications that arrive.
class SystemScreen {
public:
    // What follows the window is asked while the application stands still.
    SystemScreen(Window& window, std::function<void()> followWindow);
    ~SystemScreen();
    SystemScreen(const SystemScreen&) = delete;

    // The application stands still until the person has chosen: the index of a choice, -1 for none of them.
    int Ask(const std::string& text, const std::vector<std::string>& choices);

private:
    struct Dialog {
        SceneObject* panel;
        std::vector<Rect> choices;  // where they are on it
    };
    static Dialog DrawDialog(const std::string& text, const std::vector<std::string>& choices);

    // Whether somebody may be looking.
    bool IsWatched();
    void ShowNotification();
    void DrawNotification();
    void FollowNotification();

    Window& window_;
    std::function<void()> followWindow_;
    SceneObject* banner_ = nullptr;
    Rect bannerPlace_;                                 // on its panel
    std::deque<ScheduledNotification> notifications_;  // the banner shows the first one, the others follow
    std::optional<Touch> finger_;                      // on the banner, as it came down
    double seenFrom_ = 0;
    double hideTime_ = 0;
    Vector2 pointer_;
    Clock::TimePoint lastUse_;
    Subscription arrived_;
    Subscription frameBegins_;
    Subscription screenChanged_;
};

}  // namespace Engine
