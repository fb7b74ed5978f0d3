#pragma once

struct SDL_Window;

namespace Engine {

// What a taskbar does with the window that somebody picks there: the desktop shows it in front, with the keyboard, also
// when it is minimised or on another workspace. False where no window may wish for that.
bool ActivateWindow(SDL_Window* window);

}  // namespace Engine
