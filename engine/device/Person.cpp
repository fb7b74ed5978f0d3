#include "engine/device/Person.h"

#include <SDL.h>

#include <string_view>

#include "engine/base/Log.h"

namespace Engine::Person {

bool IsThere() {
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) != "offscreen" && std::string_view(driver) != "dummy";
}

bool Open(const std::string& link) {
    const bool isKnown = link.starts_with("https://") || link.starts_with("http://") || link.starts_with("mailto:");
    if (!IsThere() || !isKnown) return false;
    if (SDL_OpenURL(link.c_str()) == 0) return true;
    Log::Error(std::string("Person.Open: ") + SDL_GetError());
    return false;
}

void MinimiseWindow() {
    if (!IsThere()) return;
    if (SDL_Window* window = SDL_GetKeyboardFocus()) SDL_MinimizeWindow(window);
}

void KeepScreenOn(bool on) {
    if (!IsThere()) return;
    on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void EndDraft() {
    if (!IsThere()) return;
    SDL_StopTextInput();
    SDL_StartTextInput();
}

}  // namespace Engine::Person
