/*
 * Checks the dialogs and notifications that the host draws over the application, with a clock that
 * the tests move by hand. Ask blocks and draws its own pictures, so a test acts from a subscriber
 * to the camera's BeforeRender, which has to be in place before Ask is called. Notifications need
 * no such detour: a test sends them, runs Frame and looks for objects by name or for pixels that
 * are no longer black. Touches go through the global Input, which also shows what was kept from
 * the application.
 */
#include "engine/host/SystemScreen.h"

#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/NotificationCenter.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/input/Input.h"
#include "engine/render/test/RenderFixture.h"
#include "engine/text/TextMesh.h"

namespace Engine {
namespace {

// Rebuilds the SystemScreen for each test on the shared test window. folder_ belongs to the
// fixture object and not to SetUp, so what is stored there outlives a TearDown and SetUp within
// one test.
class SystemScreenTest : public RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        Global<Folders>().SetPersistent(folder_.Path());
        Global<Screen>().Set(kWidth, kHeight, 40, {});
        Global<Clock>().SetFixedStep(1);
        screen_ = std::make_unique<SystemScreen>(TestWindow(), [this] {
            // The exchange empties followWindow before the call, so one assignment changes the
            // window once, however often the dialog asks.
            if (followWindow) std::exchange(followWindow, nullptr)();
        });
    }
    void TearDown() override {
        // The screen goes first, while the window and the scene that RenderTest has set up are
        // still there.
        screen_.reset();
        RenderTest::TearDown();
    }

    // One whole frame of the application. The clock and the input move on before the scene begins
    // its frame, so that the scene works with this frame's time and touches. Input gets a step of
    // 1 even where a test gives the clock a shorter one.
    void Frame() {
        Global<Clock>().NextFrame();
        Global<Input>().NextFrame(1);
        Global<Scene>().BeginFrame();
        Global<Scene>().Update();
        Draw();
    }
    // Press and release both come before the next frame, but Input spreads them: one NextFrame
    // reports the touch as Began, the one after it as Ended. A tap therefore needs two frames to
    // take effect.
    static void Tap(Vector2 position) {
        Global<Input>().PressTouch(1, position);
        Global<Input>().ReleaseTouch(1);
    }
    // Finds a text of the dialog by its object's name, which is the text itself, and projects it
    // with the dialog's own camera. It may be called only while a dialog is up, because neither
    // lookup is checked for null.
    static Vector2 PlaceOf(const std::string& text) {
        const SceneObject* object = Global<Scene>().FindByName(text);
        const Camera& eye = *Global<Scene>().FindByName("Dialog")->Get<Camera>();
        return eye.WorldToScreen(object->Position()).XY() + Vector2{2, 0};
    }
    static void TapText(const std::string& text) { Tap(PlaceOf(text)); }

    std::function<void()> followWindow;  // once
    TemporaryFolder folder_;
    std::unique_ptr<SystemScreen> screen_;
};

TEST_F(SystemScreenTest, ADialogWaitsForAChoice) {
    std::string next;
    const Subscription whileItIsShown = camera->BeforeRender.Subscribe([&](Camera&) {
        // The exchange leaves an empty name behind, so only the first picture of each dialog taps
        // and later ones return at once.
        const std::string name = std::exchange(next, "");
        if (name.empty()) return;
        // Moves the clock one step past the opening of the dialog; a tap without that step is too
        // early to be heard.
        Global<Clock>().NextFrame();
        TapText(name);
    });
    const auto ask = [&](const std::string& tapped) {
        next = tapped;
        return screen_->Ask("Question?", {"First", "Second"});
    };
    // The answer is the index in the list of choices, so "Second" gives 1.
    EXPECT_EQ(ask("Second"), 1);
    EXPECT_EQ(ask("First"), 0);
    EXPECT_TRUE(Global<Input>().Touches().empty());
    Global<Input>().PressKey(Key::Escape);
    Global<Input>().ReleaseKey(Key::Escape);
    // The tap on the question picks neither choice and an Escape is waiting, so the answer is -1.
    EXPECT_EQ(ask("Question?"), -1);
    EXPECT_EQ(Global<Scene>().FindByName("Dialog"), nullptr);
}

TEST_F(SystemScreenTest, ADialogHearsNoTapThatWasMeantForWhatItCovers) {
    int pictures = 0;
    const Subscription whileItIsShown = camera->BeforeRender.Subscribe([&](Camera&) {
        ++pictures;
        // The clock has not moved since the dialog opened, so this tap must be ignored; if it
        // counted, Ask would return 0. The tap in picture 5 comes after a step of the clock and
        // gives 1.
        if (pictures == 1) TapText("First");
        if (pictures == 5) Global<Clock>().NextFrame();
        if (pictures == 5) TapText("Second");
    });
    EXPECT_EQ(screen_->Ask("Question?", {"First", "Second"}), 1);
}

TEST_F(SystemScreenTest, WhoSlidesOffAChoiceTakesItBack) {
    int pictures = 0;
    const Subscription whileItIsShown = camera->BeforeRender.Subscribe([&](Camera&) {
        ++pictures;
        Input& input = Global<Input>();
        if (pictures == 1) Global<Clock>().NextFrame();
        if (pictures == 1) input.PressTouch(1, PlaceOf("First"));
        // The finger goes down on one choice and up on the other, which must pick neither. If the
        // place of the release decided, Ask would return 1 here and never get to the tap in
        // picture 6.
        if (pictures == 2) input.MoveTouch(1, PlaceOf("Second"));
        if (pictures == 3) input.ReleaseTouch(1);
        if (pictures == 6) TapText("First");
    });
    EXPECT_EQ(screen_->Ask("Question?", {"First", "Second"}), 0);
}

TEST_F(SystemScreenTest, ADialogTakesNoneOfTheApplicationsTime) {
    Clock& clock = Global<Clock>();
    // A step of 0 lets the clock follow real time, which this test has to wait for.
    clock.SetFixedStep(0);
    clock.NextFrame();
    const double running = clock.RunningTime();
    // The dialog stays up for 1.2 times the longest frame. If that time counted, the next frame
    // would reach the limit even when cut to it, and the strict comparison below would fail.
    const double end = clock.RealTime() + 1.2 * Clock::kLongestFrame;
    const Subscription whileItIsShown = camera->BeforeRender.Subscribe([&](Camera&) {
        if (clock.RealTime() < end) return;
        Global<Input>().PressKey(Key::Escape);
        Global<Input>().ReleaseKey(Key::Escape);
    });
    screen_->Ask("Question?", {"First", "Second"});
    clock.NextFrame();
    EXPECT_LT(clock.RunningTime(), running + Clock::kLongestFrame) << "a quick second tap would count as a late one";
}

TEST_F(SystemScreenTest, ADialogFollowsTheWindow) {
    // Halves the height of the screen while the dialog is up. The subscriber works out the place
    // of "Second" anew for each tap, so it also hits after the dialog has been laid out again.
    followWindow = [] { Global<Screen>().Set(kWidth, kHeight / 2, 40, {}); };
    const Subscription whileItIsShown = camera->BeforeRender.Subscribe([&](Camera&) {
        Global<Clock>().NextFrame();
        if (Global<Input>().Touches().empty()) TapText("Second");
    });
    EXPECT_EQ(screen_->Ask("Question?", {"First", "Second"}), 1);
    EXPECT_EQ(Global<Input>().TakenTouches().size(), 1u) << "a quick second tap is not meant for the application";
}

TEST_F(SystemScreenTest, NotificationsThatArriveTogetherShowOneByOne) {
    NotificationCenter& center = Global<DeviceServices>().notifications;
    Global<Clock>().SetFixedStep(0.1);
    for (const int id : {1, 2, 3}) center.Send({id, "main", "Sunset", "Soon", Global<Clock>().Utc(), ""});
    Frame();
    // Lets some frames pass, taps near the upper edge, where y is large, and gives the tap the two
    // frames it needs. The result is the id of the last notification that was tapped, or 0 if
    // there was none.
    const auto tapAfter = [&](int frames) {
        for (int i = 0; i < frames; ++i) Frame();
        Tap({kWidth / 2.0f, kHeight - 10.0f});
        Frame();
        Frame();
        return center.LastTap() ? center.LastTap()->id : 0;
    };
    EXPECT_EQ(tapAfter(1), 0) << "nobody has seen it yet";
    EXPECT_EQ(tapAfter(5), 1);
    EXPECT_EQ(tapAfter(1), 1) << "a second tap does not mean the next one";
    EXPECT_EQ(tapAfter(5), 2);
    // 80 frames of 0.1 make 8 on the clock, enough for the third notification to leave by itself.
    // The tap then meets nothing and the last id stays 2.
    for (int i = 0; i < 80; ++i) Frame();
    EXPECT_EQ(tapAfter(0), 2) << "it is gone";
}

TEST_F(SystemScreenTest, ANotificationThatWasTakenBackIsNotAnnouncedAnyMore) {
    NotificationCenter& center = Global<DeviceServices>().notifications;
    for (const int id : {1, 2}) center.Send({id, "main", "Sunset", "Soon", Global<Clock>().Utc(), ""});
    Frame();
    center.Cancel(2);
    EXPECT_NE(At(0, 30), "000000");
    // Eight steps of 1 outlast the first notification. If the second were still waiting, it would
    // have taken its place and lit the pixel.
    for (int i = 0; i < 8; ++i) Frame();
    EXPECT_EQ(At(0, 30), "000000");
}

TEST_F(SystemScreenTest, WhatPassedDaysAgoIsNotAnnouncedAnyMore) {
    const auto isShown = [](const char* title) { return Global<Scene>().FindByName(title) != nullptr; };
    const Clock::TimePoint now = Global<Clock>().Utc();
    constexpr std::chrono::hours kAway{48};
    NotificationCenter& center = Global<DeviceServices>().notifications;
    center.Send({1, "main", "Sunset", "Soon", now - kAway, ""});
    center.Send({2, "main", "Moonrise", "Soon", now, ""});
    Frame();
    EXPECT_FALSE(isShown("Sunset"));
    EXPECT_TRUE(isShown("Moonrise"));
    // The jump of 48 hours makes the notification in sight as old as the one that was never shown,
    // so it has to go in the next frame.
    Global<Clock>().SetUtc(now + kAway);
    Frame();
    EXPECT_FALSE(isShown("Moonrise"));
}

TEST_F(SystemScreenTest, AReminderWaitsUntilThePersonIsBack) {
    const auto tell = [](Uint8 change) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = change;
        SDL_PushEvent(&event);
        TestWindow().ReadEvents(Global<Input>());
    };
    const auto isShown = [] { return Global<Scene>().FindByName("Notification") != nullptr; };
    tell(SDL_WINDOWEVENT_FOCUS_LOST);
    Global<DeviceServices>().notifications.Send({1, "main", "Sunset", "Soon", Global<Clock>().Utc(), ""});
    Global<SimulatedDevice>().ShowDueNotifications();  // no frame passes while the window is minimised
    EXPECT_TRUE(isShown());
    // Twenty steps are far more than a notification normally stays. Its time starts only with the
    // focus: after 6 further steps it is still there, after 9 it is gone.
    for (int i = 0; i < 20; ++i) Frame();
    EXPECT_TRUE(isShown()) << "nobody has seen it yet";
    tell(SDL_WINDOWEVENT_FOCUS_GAINED);
    for (int i = 0; i < 6; ++i) Frame();
    EXPECT_TRUE(isShown());
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_FALSE(isShown());
}

TEST_F(SystemScreenTest, AReminderWaitsForWhoeverHasLeftTheScreen) {
    const auto isShown = [] { return Global<Scene>().FindByName("Notification") != nullptr; };
    Frame();
    // Ten minutes pass without any input, which counts as absence although the window keeps its
    // focus. The pointer that moves further down ends it.
    Global<Clock>().SetUtc(Global<Clock>().Utc() + std::chrono::minutes(10));
    Global<DeviceServices>().notifications.Send({1, "main", "Sunset", "Soon", Global<Clock>().Utc(), ""});
    for (int i = 0; i < 20; ++i) Frame();
    EXPECT_TRUE(isShown()) << "the screen may be locked or dark";
    Global<Input>().MovePointer({3, 3});
    for (int i = 0; i < 6; ++i) Frame();
    EXPECT_TRUE(isShown());
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_FALSE(isShown());
}

TEST_F(SystemScreenTest, AReminderThatNobodySawComesAgainWithTheNextStart) {
    const auto shown = [] {
        std::string titles;
        for (const char* title : {"Sunset", "Moonrise"}) titles += Global<Scene>().FindByName(title) ? title : "";
        return titles;
    };
    for (const auto& [id, title] : {std::pair(1, "Sunset"), std::pair(2, "Moonrise")}) {
        Global<DeviceServices>().notifications.Send({id, "main", title, "Soon", Global<Clock>().Utc(), ""});
    }
    // Ten steps are enough for the first to be seen to its end and for the second to follow, but
    // not for the second to finish.
    for (int i = 0; i < 10; ++i) Frame();
    ASSERT_EQ(shown(), "Moonrise");
    // TearDown and SetUp stand for a new start with the same folder. Moonrise comes back once, is
    // seen for ten steps and stays away at the second start. Each TearDown is followed by a SetUp,
    // so the one that the test framework runs at the end finds everything in place.
    for (const char* expected : {"Moonrise", ""}) {
        TearDown();
        SetUp();
        Frame();
        EXPECT_EQ(shown(), expected);
        for (int i = 0; i < 10; ++i) Frame();
    }
}

TEST_F(SystemScreenTest, AReminderArrivesUnderADialog) {
    // No Frame runs between Send and Ask, so the notification has to come up while the dialog
    // draws its own pictures.
    Global<DeviceServices>().notifications.Send({1, "main", "Sunset", "Soon", Global<Clock>().Utc(), ""});
    const Subscription whileItIsShown = camera->BeforeRender.Subscribe([&](Camera&) {
        EXPECT_NE(Global<Scene>().FindByName("Notification"), nullptr);
        Global<Input>().PressKey(Key::Escape);
        Global<Input>().ReleaseKey(Key::Escape);
    });
    screen_->Ask("Question?", {"Close"});
}

TEST_F(SystemScreenTest, ALongTextLeavesTheChoicesInSight) {
    const Subscription whileItIsShown = camera->BeforeRender.Subscribe([&](Camera&) {
        const Camera& eye = *Global<Scene>().FindByName("Dialog")->Get<Camera>();
        // y grows upwards from the lower edge, so a button pushed out by the 22 lines would have a
        // y below 0.
        EXPECT_GT(eye.WorldToScreen(Global<Scene>().FindByName("Close")->Position()).y, 0);
        Global<Input>().PressKey(Key::Escape);
        Global<Input>().ReleaseKey(Key::Escape);
    });
    screen_->Ask("1\n2\n3\n4\n5\n6\n7\n8\n9\n10\n11\n12\n13\n14\n15\n16\n17\n18\n19\n20\n21\n22", {"Close"});
}

TEST_F(SystemScreenTest, ANotificationCanBeTapped) {
    NotificationCenter& center = Global<DeviceServices>().notifications;
    center.Send({1, "main", "Sunset", "Soon", Global<Clock>().Utc(), "data"});
    Frame();
    EXPECT_NE(At(0, 30), "000000");
    Tap({kWidth / 2.0f, kHeight - 10.0f});
    // The first frame reports the touch as Began and the second as Ended, so LastTap is checked
    // only after both.
    Frame();
    EXPECT_TRUE(Global<Input>().Touches().empty());  // the application sees nothing of it
    Frame();
    ASSERT_TRUE(center.LastTap());
    EXPECT_EQ(center.LastTap()->data, "data");
    EXPECT_EQ(At(0, 30), "000000");

    center.Send({2, "main", "Moonrise", "Soon", Global<Clock>().Utc(), ""});
    Frame();
    EXPECT_NE(At(0, 30), "000000");
    for (int i = 0; i < 8; ++i) Frame();
    EXPECT_EQ(At(0, 30), "000000");
    EXPECT_EQ(center.LastTap()->id, 1);

    // The application may take it back while it is in sight; the tap does not mean an older one.
    center.Send({3, "main", "Moonset", "Soon", Global<Clock>().Utc(), ""});
    Frame();
    center.Cancel(3);
    Frame();
    EXPECT_EQ(At(0, 30), "000000");
    Tap({kWidth / 2.0f, kHeight - 10.0f});
    Log::SetEcho(false);
    Frame();
    Log::SetEcho(true);
    EXPECT_EQ(center.LastTap()->id, 1);
}

TEST_F(SystemScreenTest, ANotificationCanBePushedAway) {
    NotificationCenter& center = Global<DeviceServices>().notifications;
    center.Send({1, "main", "Sunset", "Soon", Global<Clock>().Utc(), "data"});
    Frame();
    Input& input = Global<Input>();
    input.PressTouch(1, {kWidth / 2.0f, kHeight - 20.0f});
    Frame();
    input.MoveTouch(1, {kWidth / 2.0f, kHeight - 1.0f});
    // Eight steps would end a notification that nobody touches. The finger has moved 19 up, but
    // only its release sends the notification away, and without counting as a tap.
    for (int i = 0; i < 8; ++i) Frame();
    EXPECT_TRUE(Global<Scene>().FindByName("Notification")) << "a finger holds it";
    input.ReleaseTouch(1);
    Frame();
    EXPECT_FALSE(Global<Scene>().FindByName("Notification"));
    EXPECT_FALSE(center.LastTap());
}

TEST_F(SystemScreenTest, HebrewRunsFromTheRightInEachLine) {
    const std::string name = "זריחה מעל ירושלים עם הירח הגדול וההרים (12:30)";
    Global<DeviceServices>().notifications.Send({1, "main", name, "Soon", Global<Clock>().Utc(), ""});
    Frame();
    const auto& shown = *Global<Scene>().FindByName(name)->Get<TextMesh>();
    // The mesh holds the letters in the order in which they are drawn, from left to right. The
    // beginning of the Hebrew sentence therefore stands reversed at the end of the first line,
    // while the time in brackets keeps its order and falls into a later line.
    const std::string firstLine = shown.Text().substr(0, shown.Text().find('\n'));
    EXPECT_TRUE(firstLine.ends_with("לעמ החירז")) << shown.Text();
    EXPECT_TRUE(shown.Text().find("(12:30)") > firstLine.size()) << shown.Text();
}

TEST_F(SystemScreenTest, ALongNotificationHasRoomForAllLines) {
    const std::string name = "The Moon between the towers\nof the castle\nfrom the bridge\nover the river";
    Global<DeviceServices>().notifications.Send({1, "main", name, "Soon", Global<Clock>().Utc(), ""});
    Frame();
    // At counts from the middle of the picture, so 16 is 24 below the upper edge of a window 80
    // high. Four lines have to reach that far.
    EXPECT_NE(At(-46, 16), "000000");

    std::string story;
    for (int i = 0; i < 1000; ++i) story += "The Moon between the towers of the castle ";
    Global<DeviceServices>().notifications.Send({2, "main", story, story, Global<Clock>().Utc(), ""});
    Frame();
    EXPECT_NE(At(0, 30), "000000");
    EXPECT_EQ(At(0, -20), "000000") << "the application stays in sight";
}

TEST_F(SystemScreenTest, ANotificationKeepsItsSizeWhenTheScreenChanges) {
    Global<DeviceServices>().notifications.Send({1, "main", "Sunset", "Soon", Global<Clock>().Utc(), ""});
    Frame();
    Global<Screen>().Set(kWidth / 2, kHeight / 2, 40, {});
    Frame();
    // Rows count from the bottom. Row 23 of a screen that is now 40 high lies 17 below its upper
    // edge, and the notification still has to reach down to there.
    const std::uint8_t* lowerPart = picture.At(kWidth / 4, kHeight / 4 + 3);
    EXPECT_GT(lowerPart[0], 0);
}

}  // namespace
}  // namespace Engine
