#pragma once

#include "engine/base/Event.h"
#include "engine/math/Rect.h"

namespace Engine {

// Distances from the four edges, in pixels.
struct Insets {
    float top = 0;
    float right = 0;
    float bottom = 0;
    float left = 0;

    friend bool operator==(const Insets&, const Insets&) = default;
};

// How the device is held. LandscapeLeft has its top to the left.
enum class ScreenOrientation { Portrait, LandscapeLeft, PortraitUpsideDown, LandscapeRight };

// The device's screen: Global<Screen>(). One pixel is one unit of the interface.
class Screen {
public:
    int Width() const { return width_; }
    int Height() const { return height_; }
    Vector2 Size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
    bool IsLandscape() const { return width_ > height_; }
    ScreenOrientation Orientation() const { return orientation_; }
    // Whether the picture turns with the device.
    void SetFollowsDevice(bool follows) { followsDevice_ = follows; }
    bool FollowsDevice() const { return followsDevice_; }
    // Dots per inch, 0 where nobody knows.
    float Density() const { return density_; }
    // What no notch, corner or system bar covers, from the bottom left.
    Rect SafeArea() const;

    // The size, the density or the safe area is another one now; an orientation change is a change of the size.
    Event<> Changed;

    // For the host.
    void Set(int width, int height, float density, const Insets& insets);
    // By a quarter, counter-clockwise: width and height change places, and the insets go with the device.
    void Turn();

private:
    int width_ = 1080;
    int height_ = 2340;
    float density_ = 420;
    Insets insets_;
    ScreenOrientation orientation_ = ScreenOrientation::Portrait;
    bool followsDevice_ = true;
};

}  // namespace Engine
