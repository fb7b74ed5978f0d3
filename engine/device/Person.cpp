#include "engine/device/Person.h"

#include <SDL.h>

#include <string_view>

#include "engine/base/Log.h"

namespace Engine::Person {

bool IsThere() {
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) != "offscreen" && std::string_view(driver) != "dummy";
}

std::optional<int> Ask(const std::string& title, const std::string& text, const std::vector<std::string>& choices) {
    if (!IsThere()) return std::nullopt;
    std::vector<SDL_MessageBoxButtonData> buttons;
    for (const std::string& choice : choices) {
        buttons.push_back({0, static_cast<int>(buttons.size()), choice.c_str()});
    }
    SDL_MessageBoxData box{};
    box.flags = SDL_MESSAGEBOX_INFORMATION;
    box.window = SDL_GetKeyboardFocus();
    box.title = title.c_str();
    box.message = text.c_str();
    box.numbuttons = static_cast<int>(buttons.size());
    box.buttons = buttons.data();
    int chosen = -1;
    if (SDL_ShowMessageBox(&box, &chosen) != 0) {
        Log::Warning("Person.Ask: \"" + text + "\" cannot be shown: " + SDL_GetError());
        return std::nullopt;
    }
    return chosen;
}

void Open(const std::string& link) {
    if (!IsThere()) return;
    for (const std::string_view kind : {"https://", "http://", "mailto:"}) {
        if (!link.starts_with(kind)) continue;
        if (SDL_OpenURL(link.c_str()) != 0) Log::Error(std::string("Person.Open: ") + SDL_GetError());
        return;
    }
}

void MinimiseWindow() {
    if (!IsThere()) return;
    if (SDL_Window* window = SDL_GetKeyboardFocus()) SDL_MinimizeWindow(window);
}

}  // namespace Engine::Person
