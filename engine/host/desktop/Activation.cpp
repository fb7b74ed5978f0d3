#include "engine/host/desktop/Activation.h"

// In a room of its own, because X11 defines words like None and Always.
#include <SDL.h>
#include <SDL_syswm.h>

#include <optional>

namespace Engine {
namespace {

// Empty where the desktop is another one.
std::optional<SDL_SysWMinfo> X11InfoOf(SDL_Window* window) {
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return std::nullopt;
    return info;
}

}  // namespace

bool ActivateWindow(SDL_Window* window) {
    const auto own = X11InfoOf(window);
    if (!own) return false;
    constexpr long kByAPerson = 2;  // desktops refuse it to programs that nobody has used lately
    Display* display = own->info.x11.display;
    XEvent wish{};
    wish.xclient.type = ClientMessage;
    wish.xclient.window = own->info.x11.window;
    wish.xclient.message_type = XInternAtom(display, "_NET_ACTIVE_WINDOW", False);
    wish.xclient.format = 32;
    wish.xclient.data.l[0] = kByAPerson;
    XSendEvent(display, DefaultRootWindow(display), False, SubstructureNotifyMask | SubstructureRedirectMask, &wish);
    XFlush(display);
    return true;
}

void ReleaseButtons(SDL_Window* window) {
    const auto own = X11InfoOf(window);
    if (!own) return;
    const Uint32 held = SDL_GetMouseState(nullptr, nullptr);
    for (const unsigned button : {Button1, Button2, Button3}) {
        if (!(held & SDL_BUTTON(button))) continue;
        XEvent release{};
        release.xbutton.type = ButtonRelease;
        release.xbutton.window = own->info.x11.window;
        release.xbutton.button = button;
        XSendEvent(own->info.x11.display, own->info.x11.window, False, NoEventMask, &release);
    }
}

}  // namespace Engine
