#pragma once

struct SDL_Window;

namespace Engine {

// What a taskbar does with the window that somebody picks there: the desktop shows it in front, with the keyboard, also
// when it is minimised or on another workspace. False where no window may wish for that.
bool ActivateWindow(SDL_Window* window);

// For when another window takes over: buttons that are released there would count as held, and the next click as none.
void ReleaseButtons(SDL_Window* window);

}  // namespace Engine
