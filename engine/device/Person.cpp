/*
 * Reaches the desktop's person through SDL: opens links, minimises the window, holds off the
 * screen saver and resets text input. Everything here first asks IsThere, and does nothing when
 * SDL has no video driver or one without a visible window.
 */
#include "engine/device/Person.h"

#include <SDL.h>
#include <unistd.h>

#include <cstdlib>
#include <sstream>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace Engine::Person {
namespace {

// SDL starts this program for a link, and does not tell when there is none.
bool HasOpener() {
    // Without PATH the list is empty and no opener is found.
    const char* path = std::getenv("PATH");
    std::istringstream folders(path ? path : "");
    for (std::string folder; std::getline(folders, folder, ':');) {
        if (access(Files::Join(folder, "xdg-open").c_str(), X_OK) == 0) return true;
    }
    return false;
}

}  // namespace

bool IsThere() {
    const char* driver = SDL_GetCurrentVideoDriver();
    // SDL gives null until its video part is initialised.
    return driver && std::string_view(driver) != "offscreen" && std::string_view(driver) != "dummy";
}

bool Open(const std::string& link) {
    const bool isKnown = link.starts_with("https://") || link.starts_with("http://") || link.starts_with("mailto:");
    if (!IsThere() || !isKnown || !HasOpener()) return false;
    if (SDL_OpenURL(link.c_str()) == 0) return true;
    Log::Error(std::string("Person.Open: ") + SDL_GetError());
    return false;
}

void MinimiseWindow() {
    if (!IsThere()) return;
    // Null when none of this program's windows has the focus.
    if (SDL_Window* window = SDL_GetKeyboardFocus()) SDL_MinimizeWindow(window);
}

void KeepScreenOn(bool on) {
    if (!IsThere()) return;
    on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void EndDraft() {
    if (!IsThere()) return;
    // Stopping ends the input method's session and starting opens a new one, so text input is on
    // afterwards even if it was off before.
    SDL_StopTextInput();
    SDL_StartTextInput();
}

}  // namespace Engine::Person
