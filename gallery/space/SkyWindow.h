#pragma once

#include <functional>
#include <optional>
#include <string>

#include "common/interface/control/BridgeControl.h"
#include "common/interface/display/SpriteText.h"
#include "engine/math/Rect.h"
#include "engine/render/Camera.h"

namespace Tovu::Sky {

// The whole screen as a window into the 3D sky, for fingers and the wheel.
struct SkyWindow : Interface::Control {
    std::function<void(Engine::Vector2 way)> Drag;                          // in parts of the screen's width
    std::function<void(double factor)> Approach = [](double) {};            // 0.5: goes half the way there
    std::function<void(Engine::Vector2 pos)> Tap = [](Engine::Vector2) {};  // in pixels from the bottom left

    SkyWindow();

    void OnClick(Engine::Vector2 pos) override { Tap(pos); }
    void OnMove(Engine::Vector2 pos, Engine::Vector2 delta) override;
    void OnMove2(const std::array<Engine::Vector2, 2>& now, const std::array<Engine::Vector2, 2>& delta) override;
    bool OnWheel(float notches) override;
};

// What can be tapped in front of the window it is in, while it shows. Fingers that move there move the sky.
struct SkyTag : Interface::BridgeControl {
    SkyTag();

    void OnStart() override;
    bool HitTest(Engine::Vector2 pos) const override { return alpha > 0 && Control::HitTest(pos); }
    void OnClick(Engine::Vector2 pos) override = 0;
};

// A camera in a sky of its own, whose light becomes a photograph. What belongs to the sky stands beside it.
Engine::Camera& AddSky(Engine::SceneObject& root);

// What a control takes of the screen, in points from its middle.
Engine::Rect RoomOf(const Interface::Control& control);
bool Overlap(const Engine::Rect& a, const Engine::Rect& b);
// Whether it is beside a globe in the middle of the screen.
bool IsBesideGlobe(const Engine::Rect& room, float radius);

// So that a name can be read over a bright body.
void AddEdge(Interface::SpriteText& text);

// What is typed, for scripts: lines that begin with a word and may go on with two numbers.
class TypedCommands {
public:
    struct Command {
        std::string line;
        std::string word;
        double first = 0;
        double second = 0;

        Command(std::string text);
    };
    // The line that Return ended in this frame.
    std::optional<Command> Next();

private:
    std::string line_;
};

}  // namespace Tovu::Sky
