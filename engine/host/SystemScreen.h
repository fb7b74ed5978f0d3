#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/host/NotificationBanner.h"
#include "engine/math/Rect.h"

namespace Engine {

// What the phone's own system shows above the application: its dialogs, and notifications that arrive.
class SystemScreen {
public:
    // What follows the window is asked while the application stands still.
    SystemScreen(Window& window, std::function<void()> followWindow);

    // The application stands still until the person has chosen: the index of a choice, -1 for none of them.
    int Ask(const std::string& text, const std::vector<std::string>& choices);

private:
    struct Dialog {
        SceneObject* panel;
        std::vector<Rect> choices;  // where they are on it
    };
    static Dialog DrawDialog(const std::string& text, const std::vector<std::string>& choices);

    Window& window_;
    std::function<void()> followWindow_;
    NotificationBanner banner_;
};

}  // namespace Engine
