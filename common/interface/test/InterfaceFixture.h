#pragma once

#include <gtest/gtest.h>

#include "common/interface/control/BaseInterface.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

namespace Tovu::Interface {

// Takes vertical drags, like a list.
struct Scroller : Control {
    bool HasVerticalRespond() const override { return true; }
};

// An interface that runs frame by frame and is touched with raw fingers. At first the screen has 1000 x 2000 pixels at
// 320 dots per inch, and one design point is one pixel.
class InterfaceTest : public testing::Test {
protected:
    static constexpr double kFrame = 1 / 60.0;

    void SetUp() override {
        Engine::ResetGlobals();
        Engine::Global<Engine::Folders>().KeepAllIn(data_.Path());
        Engine::Global<Engine::Clock>().SetFixedStep(kFrame);
        Engine::Global<Engine::Screen>().Set(1000, 2000, 320, {});
        root = &Engine::Global<Engine::Scene>().Add("root").Add<BaseInterface>();
        root->forcedScale = 1;
    }
    void TearDown() override { Engine::ResetGlobals(); }

    // A control of this kind below a parent, with its own scale of one pixel a point.
    template <class T = Control>
    T& Make(Control& parent, const std::string& name, Engine::Vector2 size = {}, Engine::Vector2 place = {}) {
        T* made = nullptr;
        parent.Object().Instantiate(
            [&](Engine::SceneObject& object) {
                made = &object.Add<T>();
                made->designSize = size;
                made->borderMin = place * 2.0f;  // a centred control moves by half of its border
                made->forcedScale = 1;
            },
            name);
        return *made;
    }

    static void Frame(int count = 1) {
        for (int i = 0; i < count; ++i) {
            auto& clock = Engine::Global<Engine::Clock>();
            clock.NextFrame();
            Engine::Global<Engine::Input>().NextFrame(clock.FrameTime());
            Engine::Global<Engine::Scene>().BeginFrame();
            Engine::Global<Engine::Scene>().Update();
            Engine::Global<Engine::Scene>().EndFrame();
        }
    }
    template <class Condition>
    static bool WaitFor(Condition condition) {
        return Engine::WaitFor(condition, [] { Frame(); });
    }

    // Places are measured from the middle of the screen, like those of controls.
    static Engine::Vector2 Pixel(Engine::Vector2 place) {
        const auto& screen = Engine::Global<Engine::Screen>();
        return place + Engine::Vector2{static_cast<float>(screen.Width()), static_cast<float>(screen.Height())} / 2;
    }
    static void Press(Engine::Vector2 place, int finger = 1) {
        Engine::Global<Engine::Input>().PressTouch(finger, Pixel(place));
        Frame();
    }
    static void MoveTo(Engine::Vector2 place, int finger = 1) {
        Engine::Global<Engine::Input>().MoveTouch(finger, Pixel(place));
        Frame();
    }
    static void Lift(int finger = 1) {
        Engine::Global<Engine::Input>().ReleaseTouch(finger);
        Frame();
    }
    static void Tap(Engine::Vector2 place) {
        Press(place);
        Lift();
        Frame();
    }

    BaseInterface* root = nullptr;

private:
    const Engine::TemporaryFolder data_;
};

}  // namespace Tovu::Interface
