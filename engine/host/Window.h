#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <utility>

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/math/Vector.h"
#include "engine/render/Image.h"

struct SDL_WindowEvent;

namespace Engine {

// A window with an OpenGL ES context, or the same without a display. It feeds the input and follows the person's
// wishes.
class Window {
public:
    struct Setup {
        std::string title;
        int width = 1080;
        int height = 2340;
        bool headless = false;
    };

    // Throws std::runtime_error with a sentence that says what is missing.
    explicit Window(const Setup& setup);
    ~Window();
    Window(const Window&) = delete;

    // In pixels that are drawn, which a dense display packs closer than the window's own units.
    int Width() const;
    int Height() const;
    // What the desktop shows for it, with four channels.
    void SetIcon(Image icon);
    // Before all others.
    void BringForward();
    // The desktop shows in its own way that something waits here, until the window is in front.
    void CallAttention();
    // Width and height change places.
    void Turn();
    // Nobody can make it smaller than a screen with these sides, in pixels, whichever way it stands. One that has been
    // opened smaller, for a small display, may stay so.
    void SetSmallest(float shortSide, float longSide);

    // What happened since the last call, into the input.
    void ReadEvents(Input& input);
    bool WantsToClose() const { return wantsToClose_; }
    bool IsMinimised() const { return isMinimised_; }
    // Whether it is the one that the person uses.
    bool IsInFront() const { return isInFront_; }
    // How far the person has moved the device about since the last call: a drag with the middle button, in pixels.
    Vector2 TakeDeviceDrag() { return std::exchange(deviceDrag_, {}); }

    void Present();

    // The given size, or a smaller one that fits the display with some room.
    static Vector2 FitToDisplay(int width, int height);

private:
    struct Handles;
    struct Units {  // of the window's own
        int width = 0;
        int height = 0;

        friend bool operator==(const Units&, const Units&) = default;
    };
    void KeepSmallest();
    void SetMinimised(bool minimised);
    void Follow(const SDL_WindowEvent& event, Input& input);

    std::unique_ptr<Handles> handles_;
    bool isHeadless_;
    bool wantsToClose_ = false;
    bool isMinimised_ = false;
    bool keepsScreenOn_ = false;  // as soon as it is not minimised any more
    bool isMaximised_ = false;
    bool isInFront_ = true;
    Units smallestUpright_;
    Units smallestLying_;
    bool movesDevice_ = false;  // the mouse does, while its middle button is held
    Vector2 deviceDrag_;
    std::map<int, std::set<Key>> heldKeys_;  // what each place of the keyboard was pressed as
};

}  // namespace Engine
