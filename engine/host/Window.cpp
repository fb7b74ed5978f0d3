/*
 * Opens an SDL window with an OpenGL ES 3.0 context, or an offscreen one, and turns SDL's events
 * into calls on Input. ReadEvents empties the event queue once per call. It passes window events
 * to Follow, and then brings the smallest size, the caret, Shift and the stick up to date. Two
 * measures meet here: SDL counts most sizes and mouse positions in window units with y down, while
 * Input gets drawn pixels with y up. SetSmallest stores one smallest size for each way the window
 * can stand, and KeepSmallest picks from them after a change of size.
 */
#include "engine/host/Window.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/base/Global.h"
#include "engine/device/Clipboard.h"
#include "engine/host/Keyboard.h"
#include "engine/host/desktop/Activation.h"
#include "engine/input/Input.h"
#include "engine/render/Graphics.h"

namespace Engine {
namespace {

// The mouse is one finger; with Ctrl held, a second one mirrors it about the middle of the window.
constexpr int kMouseFinger = -1;
// Both ids are negative, so they cannot meet a finger of a touch screen, whose id ReadEvents cuts
// to 0 to 65535.
constexpr int kMirroredFinger = -2;
// SDL's axes run from -32768 to 32767, so the quotient reaches 1 at one end and a hair beyond -1
// at the other.
constexpr float kStickRange = 32767;
constexpr float kStickDeadZone = 0.15f;

// Has to run right after the SDL call that failed, because a later call may replace the text of
// SDL_GetError. It adds the full stop itself, so callers pass a sentence without one.
[[noreturn]] void Fail(const std::string& what) {
    throw std::runtime_error(what + " (" + SDL_GetError() + ").");
}

void ShareClipboard() {
    Global<Clipboard>().read = [] {
        // SDL hands over a buffer that the caller must free; the string is copied from it before
        // the pointer frees it on return.
        const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
        return std::string(text ? text.get() : "");
    };
    Global<Clipboard>().write = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); };
}

// The controller stays open between calls. Once it is unplugged it is closed, and each further
// call looks for another until one opens. Without one the stick is at rest.
Vector2 ReadStick() {
    static SDL_GameController* controller = nullptr;
    if (controller && !SDL_GameControllerGetAttached(controller)) {
        SDL_GameControllerClose(controller);
        controller = nullptr;
    }
    // Stops at the first controller that opens; one that fails to open leaves the pointer null,
    // and the search goes on.
    for (int i = 0; !controller && i < SDL_NumJoysticks(); ++i) {
        if (SDL_IsGameController(i)) controller = SDL_GameControllerOpen(i);
    }
    if (!controller) return {};
    const auto axis = [](SDL_GameControllerAxis which) {
        return static_cast<float>(SDL_GameControllerGetAxis(controller, which)) / kStickRange;
    };
    // SDL's vertical axis grows downwards, hence the minus.
    const Vector2 stick{axis(SDL_CONTROLLER_AXIS_LEFTX), -axis(SDL_CONTROLLER_AXIS_LEFTY)};
    return Length(stick) < kStickDeadZone ? Vector2{} : stick;
}

// Width and height are window units; on a dense display SDL_WINDOW_ALLOW_HIGHDPI lets the drawn
// picture have more pixels than that. The GL attributes must be set before this is called.
SDL_Window* OpenWindow(const std::string& title, int width, int height) {
    SDL_Window* window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                          SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) Fail("The window could not be opened");
    return window;
}

}  // namespace

// Owns what SDL gave out. As a finished member of Window it is also destroyed when Window's
// constructor throws halfway, which is why each handle is checked for null. The context goes
// before its window, and SDL itself last.
struct Window::Handles {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    SDL_Rect caret{};  // as the input method knows it

    ~Handles() {
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        SDL_Quit();
    }
};

// The order matters: hints come before SDL_Init, which reads the video driver from them, and GL
// attributes before the window that is made with them.
Window::Window(const Setup& setup) : handles_(std::make_unique<Handles>()), isHeadless_(setup.headless) {
    if (setup.headless) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // Fingers and the mouse come apart: neither is to be reported as the other.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // Whoever comes from another window means what is clicked, and not only the window.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    // SDL would otherwise keep the screen on from the start. With this it stays on only after a
    // call to SDL_DisableScreenSaver.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // a whole sentence at once
    // This is no game in whose favour a desktop should give up its shadows and transparency.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    // Controllers are left out when headless; ReadEvents asks SDL_WasInit before it reads the
    // stick.
    if (SDL_Init(SDL_INIT_VIDEO | (setup.headless ? 0 : SDL_INIT_GAMECONTROLLER)) != 0) {
        Fail("There is no display; --headless needs none");
    }
    // Without a display the library falls back to drivers that show nothing.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (!setup.headless && (driver == "offscreen" || driver == "dummy" || driver == "evdev")) {
        // SDL_Init succeeded here, so there is no SDL error that Fail could add.
        throw std::runtime_error("There is no display; --headless needs none.");
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    handles_->window = OpenWindow(setup.title, setup.width, setup.height);
    handles_->context = SDL_GL_CreateContext(handles_->window);
    if (!handles_->context) Fail("The display offers no OpenGL ES 3.0");
    // Headless, nothing waits for a display's refresh, and the clipboard functions stay as they
    // were.
    if (setup.headless) return;
    // Acts on the current context, which SDL_GL_CreateContext has just made current.
    SDL_GL_SetSwapInterval(1);
    ShareClipboard();
}

// Defined here and not in the header, because unique_ptr can delete Handles only where the struct
// is complete.
Window::~Window() = default;

int Window::Width() const {
    int width = 0;
    // The drawable size and not the window size: a window 540 units wide on a display of density 2
    // gives 1080.
    SDL_GL_GetDrawableSize(handles_->window, &width, nullptr);
    return width;
}

int Window::Height() const {
    int height = 0;
    SDL_GL_GetDrawableSize(handles_->window, nullptr, &height);
    return height;
}

void Window::BringForward() {
    // ActivateWindow returns false where the desktop does not speak X11; SDL's own way serves
    // there.
    if (!ActivateWindow(handles_->window)) SDL_RaiseWindow(handles_->window);
}

void Window::CallAttention() {
    SDL_FlashWindow(handles_->window, SDL_FLASH_UNTIL_FOCUSED);
}

// Takes the image by value, since the rows are turned upside down in place: SDL wants the top row
// first.
void Window::SetIcon(Image icon) {
    const int stride = icon.width * icon.channels;
    // Swaps pairs of rows from the outside in. With 5 rows, 0 changes with 4 and 1 with 3, and the
    // middle one stays.
    for (int y = 0; y < icon.height / 2; ++y) {
        std::uint8_t* row = icon.pixels.data() + y * stride;
        std::swap_ranges(row, row + stride, icon.pixels.data() + (icon.height - 1 - y) * stride);
    }
    // The surface borrows the pixels without copying them, so the image must outlive it.
    // SDL_SetWindowIcon makes a copy of its own. The 32 bits per pixel are the four channels.
    const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(icon.pixels.data(), icon.width, icon.height, 32, stride,
                                           SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    SDL_SetWindowIcon(handles_->window, surface.get());
}

void Window::Turn() {
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(handles_->window, &width, &height);
    if (!isHeadless_) {
        // The minimum of the present way would hold back the new size: one that is 700 high keeps
        // a window from becoming 400 high. KeepSmallest sets the right one when ReadEvents sees
        // the new size.
        SDL_SetWindowMinimumSize(handles_->window, 1, 1);  // until it stands the other way
        return SDL_SetWindowSize(handles_->window, height, width);
    }
    // What is drawn without a display never changes its size.
    SDL_Window* old = std::exchange(handles_->window, OpenWindow("", height, width));
    // The context moves to the new window before the old one goes, so it stays current and keeps
    // its textures and buffers. If OpenWindow throws, the exchange has not happened and the old
    // window remains in place.
    SDL_GL_MakeCurrent(handles_->window, handles_->context);
    SDL_DestroyWindow(old);
}

void Window::SetSmallest(float shortSide, float longSide) {
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(handles_->window, &width, &height);
    // Drawn pixels per window unit, such as 1080 / 540 = 2. The sides are divided by it and
    // rounded up, so 721 pixels become 361 units and never fall short.
    const float pixels = static_cast<float>(Width()) / static_cast<float>(width);
    const auto units = [&](float side) { return static_cast<int>(std::ceil(side / pixels)); };
    smallestUpright_ = {units(shortSide), units(longSide)};
    smallestLying_ = {units(longSide), units(shortSide)};
    // Just the way it stands now is lowered to its present size: with a smallest of 360x640, a
    // window of 300x600 gets 300x600. A square one counts as upright, here and in KeepSmallest.
    Units& present = width > height ? smallestLying_ : smallestUpright_;
    present = {std::min(present.width, width), std::min(present.height, height)};
    KeepSmallest();
}

void Window::KeepSmallest() {
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(handles_->window, &width, &height);
    // Example with 300x600 upright and 600x300 lying: a window of 800x700 lies, so it starts from
    // 600x300. It is also high enough to stand upright, so the width drops to 300 and the minimum
    // becomes 300x300.
    Units smallest = width > height ? smallestLying_ : smallestUpright_;
    // One with room for both ways may change at once, as when it was as wide as the display and returns to its size.
    if (height >= smallestUpright_.height) smallest.width = std::min(smallest.width, smallestUpright_.width);
    if (width >= smallestLying_.width) smallest.height = std::min(smallest.height, smallestLying_.height);
    Units known;
    SDL_GetWindowMinimumSize(handles_->window, &known.width, &known.height);
    // Said once more, it would pull at a window that is being dragged.
    if (known != smallest) SDL_SetWindowMinimumSize(handles_->window, smallest.width, smallest.height);
}

void Window::Present() {
    SDL_GL_SwapWindow(handles_->window);
    // Without a display nobody waits for the pictures, and unfinished ones would pile up.
    if (isHeadless_) glFinish();
}

// The screen stays on for somebody who looks at the window.
void Window::SetMinimised(bool minimised) {
    // A repeated event must not get further: the screen saver is already enabled by then, and the
    // next line but one would forget that the screen was kept on.
    if (minimised == isMinimised_) return;
    isMinimised_ = minimised;
    // Remembered while minimised, so that coming back disables the screen saver just when it was
    // disabled before.
    if (minimised) keepsScreenOn_ = !SDL_IsScreenSaverEnabled();
    if (keepsScreenOn_) minimised ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
}

void Window::Follow(const SDL_WindowEvent& event, Input& input) {
    switch (event.event) {
        case SDL_WINDOWEVENT_MAXIMIZED:
            isMaximised_ = true;
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
            SetMinimised(true);
            break;
        // Comes after both states, maximised and minimised, so it ends both.
        case SDL_WINDOWEVENT_RESTORED:
            isMaximised_ = false;
            SetMinimised(false);
            break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            isInFront_ = true;
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            isInFront_ = false;
            input.LoseTouches();  // nobody tells what fingers and buttons do elsewhere
            input.SetRightButton(false);
            // The middle button may be released over another window, and the drag would go on
            // without it.
            movesDevice_ = false;
            ReleaseButtons(handles_->window);
            break;
        default:
            break;
    }
}

void Window::ReadEvents(Input& input) {
    int unitsWide = 1;
    SDL_GetWindowSize(handles_->window, &unitsWide, nullptr);
    const auto width = static_cast<float>(Width());
    const auto height = static_cast<float>(Height());
    // The 1 keeps a window without width from dividing by zero.
    const float scale = width / static_cast<float>(std::max(unitsWide, 1));
    // From window units with y down to pixels with y up. At a scale of 2 and a height of 2340, y =
    // 0 becomes 2339 and y = 10 becomes 2319.
    const auto mouse = [&](int x, int y) {
        return Vector2{static_cast<float>(x) * scale, height - 1 - static_cast<float>(y) * scale};
    };
    // SDL gives fingers as shares of the window from 0 to 1, so they need no scale: y = 0.25 at a
    // height of 2000 becomes 1500.
    const auto finger = [&](const SDL_TouchFingerEvent& e) { return Vector2{e.x * width, (1 - e.y) * height}; };
    const auto mirrored = [&](Vector2 p) { return Vector2{width - p.x, height - p.y}; };

    const auto release = [&](Key key) { input.ReleaseKey(key); };
    // As what it was pressed: the command may have ended before its letter.
    const auto letGo = [&](const SDL_Keysym& key) {
        // Taking the entry out of the map yields an empty node for a key that was never noted, and
        // nothing happens. Otherwise every Key noted for this place is released, which can be
        // several if the modifiers changed during repeats.
        if (const auto held = heldKeys_.extract(key.scancode)) std::ranges::for_each(held.mapped(), release);
    };

    // Whether text events count. A key that is a command and not text switches them off, so that
    // its letter is not typed too; the next key that goes up switches them on.
    bool types = true;
    bool isResized = false;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT:
                wantsToClose_ = true;
                break;
            case SDL_WINDOWEVENT:
                Global<Graphics>().ForgetFrame();  // many of them mean that the desktop lost the picture
                // Handled after the loop, once for many sizes, and when isMaximised_ is up to
                // date.
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) isResized = true;
                Follow(event.window, input);
                break;
            case SDL_RENDER_DEVICE_RESET:  // there is another context in place of the one that was lost
                // The destructor of Handles deletes whatever is stored here, so it must be the
                // context that exists now.
                handles_->context = SDL_GL_GetCurrentContext();
                Global<Graphics>().ForgetAll();
                break;
            case SDL_MOUSEMOTION: {
                const Vector2 position = mouse(event.motion.x, event.motion.y);
                if (movesDevice_) {
                    // Adds up until TakeDeviceDrag fetches the sum and sets it back to zero. The
                    // minus turns y upwards.
                    deviceDrag_ +=
                        Vector2{static_cast<float>(event.motion.xrel), static_cast<float>(-event.motion.yrel)};
                }
                // Moves are passed on with no button down, too, so Input has to cope with a touch
                // that is not there.
                input.MovePointer(position);
                input.MoveTouch(kMouseFinger, position);
                input.MoveTouch(kMirroredFinger, mirrored(position));
                break;
            }
            case SDL_MOUSEBUTTONDOWN: {
                const Vector2 position = mouse(event.button.x, event.button.y);
                if (event.button.button == SDL_BUTTON_RIGHT) input.SetRightButton(true);
                if (event.button.button == SDL_BUTTON_MIDDLE) movesDevice_ = true;
                if (event.button.button != SDL_BUTTON_LEFT) break;
                input.PressTouch(kMouseFinger, position);
                // Ctrl counts at the moment of the press. Letting go of it later leaves the second
                // finger down until the left button comes up.
                if (SDL_GetModState() & KMOD_CTRL) input.PressTouch(kMirroredFinger, mirrored(position));
                break;
            }
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_RIGHT) input.SetRightButton(false);
                if (event.button.button == SDL_BUTTON_MIDDLE) movesDevice_ = false;
                if (event.button.button != SDL_BUTTON_LEFT) break;
                input.ReleaseTouch(kMouseFinger);
                input.ReleaseTouch(kMirroredFinger);
                break;
            case SDL_MOUSEWHEEL:
                input.TurnWheel(event.wheel.preciseY);
                break;
            case SDL_FINGERDOWN:
                // SDL's finger ids have 64 bits; the lowest 16 are kept, in the same way for
                // press, move and release, so that the three match.
                input.PressTouch(static_cast<int>(event.tfinger.fingerId & 0xffff), finger(event.tfinger));
                break;
            case SDL_FINGERMOTION:
                input.MoveTouch(static_cast<int>(event.tfinger.fingerId & 0xffff), finger(event.tfinger));
                break;
            case SDL_FINGERUP:
                input.ReleaseTouch(static_cast<int>(event.tfinger.fingerId & 0xffff));
                break;
            case SDL_KEYDOWN:
                input.SetShift((event.key.keysym.mod & KMOD_SHIFT) != 0);
                if (const auto key = KeyOf(event.key.keysym)) {
                    input.PressKey(*key);
                    // Repeats of a held key come here as well; the set keeps each Key once.
                    heldKeys_[event.key.keysym.scancode].insert(*key);
                    types = IsForText(event.key.keysym);
                }
                break;
            case SDL_KEYUP:
                types = true;
                letGo(event.key.keysym);
                break;
            case SDL_TEXTINPUT:
                if (types) input.Type(event.text.text);
                break;
            case SDL_TEXTEDITING:
                input.TypeDraft(event.edit.text);
                break;
            case SDL_TEXTEDITING_EXT:
                input.TypeDraft(event.editExt.text);
                // For this longer kind of event SDL leaves it to the receiver to free the text.
                SDL_free(event.editExt.text);
                break;
            default:
                break;
        }
    }
    // The desktop holds the size to which a maximised window returns against the smallest one, too.
    if (isResized && !isMaximised_) KeepSmallest();
    const auto units = [&](float pixels) { return static_cast<int>(std::lround(pixels / scale)); };
    const Rect& caret = input.Caret();
    // SDL expects the upper left corner in window units, y down: a top at 2300 of 2340 pixels,
    // with a scale of 2, gives 20.
    const SDL_Rect place{units(caret.x), units(height - caret.Top()), units(caret.width), units(caret.height)};
    // Tells the input method only about a caret that has changed, and stores it in the same step.
    if (!SDL_RectEquals(&place, &handles_->caret)) SDL_SetTextInputRect(&(handles_->caret = place));
    input.SetShift((SDL_GetModState() & KMOD_SHIFT) != 0);
    if (SDL_WasInit(SDL_INIT_GAMECONTROLLER)) input.SetStick(ReadStick());
}

// Needs no window. It starts SDL's video for the question if it is not running and stops it again;
// if there is no display to ask, the given size comes back unchanged.
Vector2 Window::FitToDisplay(int width, int height) {
    constexpr float kShareOfDisplay = 0.9f;
    SDL_Rect usable{};
    const bool wasInitialised = SDL_WasInit(SDL_INIT_VIDEO) != 0;
    if (!wasInitialised && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        return {static_cast<float>(width), static_cast<float>(height)};
    }
    const bool isKnown = SDL_GetDisplayUsableBounds(0, &usable) == 0;
    if (!wasInitialised) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    const auto w = static_cast<float>(width);
    const auto h = static_cast<float>(height);
    if (!isKnown) return {w, h};
    // For 1080x2340 on a display with 1920x1040 usable, the room is 1728x936. Heights of 2340,
    // 1560 and 1170 are too much, so a third is taken: 360x780. With 800 usable, the room is 720
    // high and the result is 360x720.
    const Vector2 room{kShareOfDisplay * static_cast<float>(usable.w), kShareOfDisplay * static_cast<float>(usable.h)};
    // Interfaces have pictures for whole steps of density. In between, their proportions would change.
    for (const float step : {1.0f, 2 / 3.0f, 1 / 2.0f, 1 / 3.0f}) {
        if (w * step <= room.x && h * step <= room.y) return {w * step, h * step};
    }
    // Nothing gets smaller from here on: a low display shows a shorter phone, not one too narrow for its buttons.
    return {std::floor(std::min(w / 3, room.x)), std::floor(std::min(h / 3, room.y))};
}

}  // namespace Engine
