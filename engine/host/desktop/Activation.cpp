#include "engine/host/desktop/Activation.h"

// In a room of its own, because X11 defines words like None and Always.
#include <SDL.h>
#include <SDL_syswm.h>

namespace Engine {

bool ActivateWindow(SDL_Window* window) {
    SDL_SysWMinfo own{};
    SDL_VERSION(&own.version);
    if (!SDL_GetWindowWMInfo(window, &own) || own.subsystem != SDL_SYSWM_X11) return false;
    constexpr long kByAPerson = 2;  // desktops refuse it to programs that nobody has used lately
    Display* display = own.info.x11.display;
    XEvent wish{};
    wish.xclient.type = ClientMessage;
    wish.xclient.window = own.info.x11.window;
    wish.xclient.message_type = XInternAtom(display, "_NET_ACTIVE_WINDOW", False);
    wish.xclient.format = 32;
    wish.xclient.data.l[0] = kByAPerson;
    XSendEvent(display, DefaultRootWindow(display), False, SubstructureNotifyMask | SubstructureRedirectMask, &wish);
    XFlush(display);
    return true;
}

}  // namespace Engine
