/*
 * Plays scripts against a real scene with a clock of fixed steps, and compares what the fingers
 * did as a string. Play puts a routine into the scene that awaits the script, then drives clock,
 * input and scene by hand, in the order of a frame. Errors end up in the same string, so that a
 * test can compare either.
 */
#include "engine/host/Script.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextMesh.h"

namespace Engine {
namespace {

// The globals are reset before and after each test, so no scene or touch is left over. Steps of
// 0.1 seconds make the number of frames predictable.
class ScriptTest : public testing::Test {
protected:
    void SetUp() override {
        ResetGlobals();
        Global<Clock>().SetFixedStep(0.1);
    }
    void TearDown() override { ResetGlobals(); }

    // The touches of each frame: how many, and where the first one is.
    static std::string Play(const std::string& text) {
        // Catches the error inside the routine, where co_await throws it, and marks the end in
        // either case.
        struct Player : Component {
            Script script;
            std::string error;
            bool ended = false;
            Routine Run() {
                try {
                    co_await script.Run();
                } catch (const ScriptError& e) {
                    error = e.what();
                }
                ended = true;
            }
            void OnStart() override { StartRoutine(Run()); }
        };
        Scene& scene = Global<Scene>();
        auto& player = scene.Add("player").Add<Player>();
        player.script = Script::FromText(text);
        std::string seen;
        // 250 frames are 25 seconds of the script's time; one that still waits then gives "does
        // not end".
        for (int frame = 0; frame < 250 && !player.ended; ++frame) {
            Global<Clock>().NextFrame();
            Global<Input>().NextFrame(0.1f);
            const std::vector<Touch>& touches = Global<Input>().Touches();
            if (!touches.empty()) {
                // One entry for each frame with touches: "2@100 " means two fingers, the first at
                // x = 100.
                seen += std::to_string(touches.size()) + "@" + std::to_string(std::lround(touches[0].position.x)) + " ";
            }
            scene.BeginFrame();
            scene.Update();
            scene.EndFrame();
        }
        return player.ended ? seen + player.error : "does not end";
    }
};

TEST_F(ScriptTest, MovesFingers) {
    SceneObject& button = Global<Scene>().Add("menu").AddChild("button");
    button.SetLocalPosition({-40, 0, 0});
    EXPECT_EQ(Play("# a comment\ntap menu/button"), "1@500 1@500 ");  // the middle is at 540
    // 0.2 seconds are two steps of 50 from 100 to 200, and the finger shows for one more frame at
    // its goal. The plus makes the second point relative to the first.
    EXPECT_EQ(Play("drag 100,50 +100,0 0.2"), "1@100 1@150 1@200 1@200 ");
    // The first finger stays at 100. The second goes from 200 to 300, which shows only in the
    // count.
    EXPECT_EQ(Play("pinch 100,0 100,0 200,0 300,0 0.1"), "2@100 2@100 2@100 ");
}

TEST_F(ScriptTest, WaitsForATextThatShows) {
    struct Clerk : Component {
        TextMesh* text = nullptr;
        Routine Write() {
            co_await Seconds{2};
            text->SetText("3 reminders for tonight");
        }
        void OnStart() override { StartRoutine(Write()); }
    };
    SceneObject& sign = Global<Scene>().Add("sign");
    sign.Add<Clerk>().text = &sign.Add<TextMesh>();
    // The text appears after two seconds, and frames without touches leave no trace, so the string
    // holds nothing but the tap.
    EXPECT_EQ(Play("expect 3 reminders\ntap 100,50"), "1@100 1@100 ");
    // The text is still set, but an inactive object does not show it; the list after "but this:"
    // is therefore empty.
    sign.SetActive(false);
    EXPECT_EQ(Play("expect 3 reminders"), "Line 1 of the script: \"3 reminders\" does not show, but this:");
}

TEST_F(ScriptTest, NamesTheLineThatIsWrong) {
    // FromText itself refuses these, before anything runs, though the first line is right.
    for (const char* text : {"wait 1\nfly", "wait 1\ntap", "wait 1\nturn 3"}) {
        try {
            Script::FromText(text);
            ADD_FAILURE() << text;
        } catch (const ScriptError& error) {
            EXPECT_NE(std::string(error.what()).find("Line 2"), std::string::npos) << error.what();
        }
    }
    // From here on the text passes FromText, which Play calls outside the try block; the errors
    // come when the line is run.
    EXPECT_EQ(Play("wait nan"), "Line 1 of the script: \"nan\" is no number.");
    EXPECT_EQ(Play("tap nothing"), "Line 1 of the script: there is no active object \"nothing\".");
    EXPECT_EQ(Play("drag 1,2 3,4 -1"), "Line 1 of the script: a finger cannot move for -1 seconds.");
    EXPECT_THROW(Script::FromFile("/no/such/file"), ScriptError);
}

}  // namespace
}  // namespace Engine
