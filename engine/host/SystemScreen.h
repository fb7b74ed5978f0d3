#pragma once

#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/device/NotificationCenter.h"
#include "engine/math/Rect.h"

namespace Engine {

// What the phone's own system shows above the application: its dialogs, and notifications that arrive.
class SystemScreen {
public:
    explicit SystemScreen(Window& window);
    ~SystemScreen();
    SystemScreen(const SystemScreen&) = delete;

    // The application stands still until the person has chosen: the index of a choice, -1 for none of them.
    int Ask(const std::string& text, const std::vector<std::string>& choices);

private:
    void ShowNotification();
    void DrawNotification();
    void FollowNotification();

    Window& window_;
    SceneObject* banner_ = nullptr;
    Rect bannerPlace_;                    // on its panel
    ScheduledNotification notification_;  // the one that the banner shows
    double hideTime_ = 0;
    Subscription arrived_;
    Subscription frameBegins_;
    Subscription screenChanged_;
};

}  // namespace Engine
