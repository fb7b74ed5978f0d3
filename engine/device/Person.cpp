#include "engine/device/Person.h"

#include <SDL.h>

#include <string_view>

#include "engine/base/Log.h"

namespace Engine::Person {

bool IsThere() {
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) != "offscreen" && std::string_view(driver) != "dummy";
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
