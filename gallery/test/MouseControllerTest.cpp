/*
 * Feeds touches and a stick to the controller and compares the events it raises, written as words
 * into one string, frame by frame. Each Frame call moves the clock, then the input, then the
 * controller, so a touch set beforehand is seen in that same frame.
 */
#include "gallery/app/MouseController.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;
using Engine::Input;
using Engine::Vector2;

class MouseControllerTest : public ::testing::Test {
protected:
    MouseControllerTest() {
        Global<Engine::Clock>().SetFixedStep(1 / 60.0);
        gestures_.OnBeginEvent.Add([this](Vector2) { heard_ += "begin "; });
        gestures_.OnMoveEvent.Add([this](Vector2, Vector2 delta, float) { Hear("move", delta.x); });
        // Writes down the second finger's way only.
        gestures_.OnMove2Event.Add([this](const auto&, const auto& delta) { Hear("move2", delta[1].x); });
        gestures_.OnClickEvent.Add([this](Vector2, float distance) { Hear("click", distance); });
        gestures_.OnSlideEvent.Add([this](Vector2, Vector2 delta, float) { Hear("slide", delta.x); });
        gestures_.OnEndEvent.Add([this] { heard_ += "end "; });
    }
    ~MouseControllerTest() override { Engine::ResetGlobals(); }

    void Hear(const std::string& what, float number) {
        // The cast cuts off the fraction, so 30.9 is heard as 30.
        heard_ += what + ":" + std::to_string(static_cast<int>(number)) + " ";
    }
    std::string Frame() {
        // Cleared first, so that the answer holds this frame's events alone.
        heard_.clear();
        Global<Engine::Clock>().NextFrame();
        Global<Input>().NextFrame(1 / 60.0f);
        gestures_.Update();
        return heard_;
    }

    MouseController gestures_;
    std::string heard_;
};

TEST_F(MouseControllerTest, ADragEndsWithItsClickAndSlide) {
    Global<Input>().PressTouch(1, {100, 100});
    EXPECT_EQ(Frame(), "begin ");
    Global<Input>().MoveTouch(1, {130, 100});
    EXPECT_EQ(Frame(), "move:30 ");
    // A finger at rest raises no move.
    EXPECT_EQ(Frame(), "");
    Global<Input>().ReleaseTouch(1);
    Frame();
    // The end comes in the second frame after the release. The click comes even after a drag and
    // carries its distance, 30.
    EXPECT_EQ(Frame(), "click:30 slide:0 end ");
}

TEST_F(MouseControllerTest, TwoFingersGoOnAsOneWithoutAClick) {
    Global<Input>().PressTouch(1, {100, 100});
    Global<Input>().PressTouch(2, {300, 100});
    EXPECT_EQ(Frame(), "begin ");
    Global<Input>().MoveTouch(2, {340, 100});
    EXPECT_EQ(Frame(), "move2:40 ");
    Global<Input>().ReleaseTouch(2);
    Frame();
    Frame();
    Global<Input>().MoveTouch(1, {120, 100});
    // The finger left over counts from its own last place, 100 to 120, with no second begin.
    EXPECT_EQ(Frame(), "move:20 ");
    Global<Input>().ReleaseTouch(1);
    Frame();
    const std::string last = Frame();
    EXPECT_EQ(last.find("click"), std::string::npos) << last;
    EXPECT_NE(last.find("end"), std::string::npos) << last;
}

TEST_F(MouseControllerTest, TheStickMovesToo) {
    Global<Input>().SetStick({1, 0});
    EXPECT_EQ(Frame(), "begin move:50 ");
    // Unlike a resting finger, a held stick moves in each frame, and it ends without click or
    // slide.
    EXPECT_EQ(Frame(), "move:50 ");
    Global<Input>().SetStick({});
    EXPECT_EQ(Frame(), "end ");
}

}  // namespace
}  // namespace Tovu::Quenvar
