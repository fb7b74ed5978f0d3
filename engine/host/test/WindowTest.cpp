/*
 * Feeds hand-made SDL events to the test window and checks what arrives in Input and in the
 * window's own state. The helpers only queue events; nothing happens until Read lets the window
 * empty the queue and moves Input on by one frame. SDL's modifier keys, its screen saver and the
 * window's size outlast a single test, so tests that change them have to mind what they leave
 * behind.
 */
#include "engine/host/Window.h"

#include <SDL.h>

#include "engine/input/Input.h"
#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

// What the desktop reports, by hand, in a window of 100 x 80.
class WindowTest : public RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        // Opening the window leaves events of its own in the queue, which would mix with those
        // that a test pushes.
        SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
    }
    void TearDown() override {
        SDL_SetModState(KMOD_NONE);
        RenderTest::TearDown();
    }

    static void Push(SDL_Event event) { SDL_PushEvent(&event); }
    static void Button(Uint32 type, Uint8 button, int x, int y) {
        SDL_Event event{.type = type};
        event.button.button = button;
        event.button.x = x;
        event.button.y = y;
        Push(event);
    }
    static void Move(int x, int y, int dx, int dy, Uint32 held) {
        SDL_Event event{.type = SDL_MOUSEMOTION};
        event.motion.x = x;
        event.motion.y = y;
        event.motion.xrel = dx;
        event.motion.yrel = dy;
        event.motion.state = held;
        Push(event);
    }
    static void PressKey(SDL_Keycode key, Uint16 modifiers = KMOD_NONE, SDL_Scancode place = SDL_SCANCODE_UNKNOWN) {
        SDL_Event event{.type = SDL_KEYDOWN};
        event.key.keysym = {.scancode = place, .sym = key, .mod = modifiers};
        Push(event);
    }
    static void Type(const char* text) {
        SDL_Event event{.type = SDL_TEXTINPUT};
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        Push(event);
    }
    static void Tell(Uint8 windowEvent) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = windowEvent;
        Push(event);
    }
    // Each call is a frame of its own, so phases and deltas move on with every Read. The reference
    // is to the one global Input and shows the new frame after the next call.
    static const Input& Read() {
        TestWindow().ReadEvents(Global<Input>());
        Global<Input>().NextFrame(0.1f);
        return Global<Input>();
    }
};

TEST_F(WindowTest, TheMouseIsAFingerAndCtrlAddsAMirroredOne) {
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 10, 20);
    ASSERT_EQ(Read().Touches().size(), 1u);
    // SDL counts y from the top and Input from the bottom: in a height of 80, row 20 becomes 79 -
    // 20 = 59.
    EXPECT_EQ(Read().Touches()[0].position, Vector2(10, 59));
    Move(15, 20, 5, 0, SDL_BUTTON_LMASK);
    EXPECT_EQ(Read().Touches()[0].delta, Vector2(5, 0));
    Button(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, 15, 20);
    EXPECT_EQ(Read().Touches()[0].phase, TouchPhase::Ended);

    // A button event carries no modifiers, so Ctrl has to be set in SDL's own state.
    SDL_SetModState(KMOD_LCTRL);
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 10, 20);
    ASSERT_EQ(Read().Touches().size(), 2u);
    // The second finger is mirrored through the middle of the window: (100 - 10, 80 - 59) is (90,
    // 21).
    EXPECT_EQ(Read().Touches()[1].position, Vector2(90, 21));
}

TEST_F(WindowTest, TheClickThatLeadsBackFromAnotherWindowCounts) {
    EXPECT_TRUE(SDL_GetHintBoolean(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, SDL_FALSE));  // only a real desktop tells more
}

TEST_F(WindowTest, WheelKeysAndTextArrive) {
    SDL_version library;
    SDL_GetVersion(&library);
    if (library.patch >= 50) GTEST_SKIP() << "SDL 3 in the clothes of SDL 2 crashes on text that no keyboard has sent";
    SDL_Event wheel{.type = SDL_MOUSEWHEEL};
    wheel.wheel.preciseY = -1.5f;
    Push(wheel);
    Type("é");
    PressKey(SDLK_BACKSPACE);
    PressKey(SDLK_BACKSPACE);
    PressKey(SDLK_v, KMOD_LCTRL);
    PressKey(0x43C, KMOD_LCTRL, SDL_SCANCODE_V);  // the same key of a Cyrillic keyboard
    Type("м");
    PressKey(SDLK_v, KMOD_LGUI);
    Type("v");
    PressKey(SDLK_v);
    Type("v");
    SDL_Event draft{.type = SDL_TEXTEDITING};
    SDL_strlcpy(draft.edit.text, "서", sizeof draft.edit.text);
    Push(draft);
    draft = {.type = SDL_TEXTEDITING_EXT};
    // The receiver of an extended event frees its text with SDL_free, so it must come from SDL's
    // heap and cannot be a literal.
    draft.editExt.text = SDL_strdup("성");
    Push(draft);
    const Input& input = Read();
    EXPECT_EQ(input.Wheel(), -1.5f);
    // The letters that came with a paste command are dropped, and so are the drafts. What remains
    // is the first letter and the v that was typed without a modifier.
    EXPECT_EQ(input.Typed(), "év");
    EXPECT_TRUE(input.Strokes().back().isDraft);
    EXPECT_EQ(input.Strokes().back().text, "성");
    EXPECT_EQ(input.PressCount(Key::Backspace), 2);
    // Ctrl with V, Ctrl with the key in V's place and the GUI key with V make three. The plain v
    // is the one Key::Other.
    EXPECT_EQ(input.PressCount(Key::Paste), 3);
    EXPECT_EQ(input.PressCount(Key::Other), 1);
}

TEST_F(WindowTest, TheKeypadMovesTheCaretWithoutNumLock) {
    PressKey(SDLK_KP_7);
    PressKey(SDLK_KP_PERIOD);
    PressKey(SDLK_KP_4, KMOD_NUM);
    const Input& input = Read();
    EXPECT_EQ(input.PressCount(Key::Home), 1);
    EXPECT_EQ(input.PressCount(Key::Delete), 1);
    EXPECT_EQ(input.PressCount(Key::Left), 0) << "it types a 4";
}

TEST_F(WindowTest, NoKeyStaysHeldWhenItsCommandEndsFirst) {
    PressKey(SDLK_v, KMOD_LCTRL, SDL_SCANCODE_V);
    EXPECT_TRUE(Read().IsAnyKey());
    SDL_Event event{.type = SDL_KEYUP};
    // Ctrl is already up, so the release names a plain V. It still has to end the paste that the
    // press began.
    event.key.keysym = {.scancode = SDL_SCANCODE_V, .sym = SDLK_v, .mod = KMOD_NONE};
    Push(event);
    Read();
    EXPECT_FALSE(Read().IsAnyKey());
}

TEST_F(WindowTest, TheMiddleButtonMovesTheDevice) {
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_MIDDLE, 43, 43);
    Move(50, 40, 7, -3, SDL_BUTTON_MMASK);
    Move(52, 40, 2, 0, SDL_BUTTON_MMASK);
    Button(SDL_MOUSEBUTTONUP, SDL_BUTTON_MIDDLE, 52, 40);
    Move(60, 40, 8, 0, 0);
    EXPECT_TRUE(Read().Touches().empty());
    // The two moves with the button down add up to 7 + 2 = 9 across and 3 up, as y is turned
    // round. The move after the release adds nothing, and taking the sum empties it.
    EXPECT_EQ(TestWindow().TakeDeviceDrag(), Vector2(9, 3));
    EXPECT_EQ(TestWindow().TakeDeviceDrag(), Vector2());
}

TEST_F(WindowTest, OnALowDisplayThePhoneIsShorterAndNotNarrower) {
    // At a width of 360 the full shape would be 780 high, more than the 768 of the display. The
    // height alone is cut to about 691; keeping the shape would have left a width of only 319.
    const Vector2 size = Window::FitToDisplay(1080, 2340);  // a display without a screen has 1024 x 768
    EXPECT_EQ(size.x, 360);
    EXPECT_NEAR(size.y, 691, 1);
}

TEST_F(WindowTest, IsNeverTooSmallWhicheverWayItStands) {
    const auto resize = [](int width, int height) {
        SDL_Window* window = SDL_GL_GetCurrentWindow();
        SDL_SetWindowSize(window, width, height);
        Read();
        SDL_GetWindowSize(window, &width, &height);
        return std::pair(width, height);
    };
    TestWindow().SetSmallest(40, 120);
    // The window lies on its side, so the smallest size is turned to 120 x 40, but its width is
    // held to the 100 it already has.
    EXPECT_EQ(resize(10, 10), std::pair(kWidth, 40)) << "as it was opened for a small display";
    EXPECT_EQ(resize(130, 110), std::pair(130, 110));
    EXPECT_EQ(resize(10, 110), std::pair(kWidth, 110)) << "upright from now on";
    EXPECT_EQ(resize(10, 10), std::pair(40, 120));
    EXPECT_EQ(resize(130, 125), std::pair(130, 125)) << "as wide as the display";
    EXPECT_EQ(resize(40, 125), std::pair(40, 125)) << "and back";
    // While maximised, a wide shape must not turn the limits, or the upright 40 x 120 would be
    // refused after the return.
    Tell(SDL_WINDOWEVENT_MAXIMIZED);
    resize(300, 200);
    Tell(SDL_WINDOWEVENT_RESTORED);
    EXPECT_EQ(resize(40, 120), std::pair(40, 120)) << "as large as it was before";
    // The limits go first: upright, the smallest height is 120, and the usual 80 would not be
    // accepted.
    TestWindow().SetSmallest(1, 1);
    EXPECT_EQ(resize(kWidth, kHeight), std::pair(kWidth, kHeight));
}

TEST_F(WindowTest, KnowsWhetherItIsMinimised) {
    Tell(SDL_WINDOWEVENT_MINIMIZED);
    Read();
    EXPECT_TRUE(TestWindow().IsMinimised());
    Tell(SDL_WINDOWEVENT_RESTORED);
    Read();
    EXPECT_FALSE(TestWindow().IsMinimised());
}

TEST_F(WindowTest, KeepsTheScreenOnOnlyWhileItCanBeSeen) {
    // Both settings are tried, so that the return restores what was chosen and does not simply
    // switch the screen saver off.
    for (const bool keepsOn : {true, false}) {
        keepsOn ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
        Tell(SDL_WINDOWEVENT_MINIMIZED);
        Read();
        EXPECT_TRUE(SDL_IsScreenSaverEnabled());
        Tell(SDL_WINDOWEVENT_RESTORED);
        Read();
        EXPECT_EQ(SDL_IsScreenSaverEnabled(), keepsOn ? SDL_FALSE : SDL_TRUE);
    }
}

TEST_F(WindowTest, NoButtonStaysPressedWhenAnotherWindowTakesOver) {
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 10, 20);
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, 10, 20);
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_MIDDLE, 10, 20);
    Read();
    Tell(SDL_WINDOWEVENT_FOCUS_LOST);
    // This motion still claims that both buttons are down, and it must neither revive the touch
    // nor move the device.
    Move(15, 20, 5, 0, SDL_BUTTON_LMASK | SDL_BUTTON_MMASK);
    Read();
    EXPECT_FALSE(Read().IsButtonHeld(0));
    EXPECT_FALSE(Read().IsButtonHeld(1));
    EXPECT_EQ(TestWindow().TakeDeviceDrag(), Vector2());
}

TEST_F(WindowTest, AFingerThatAnotherWindowTakesOverIsGone) {
    const auto press = [](SDL_FingerID finger) {
        SDL_Event event{.type = SDL_FINGERDOWN};
        event.tfinger.fingerId = finger;
        Push(event);
        return Read().Touches().size();
    };
    ASSERT_EQ(press(7), 1u);
    // No SDL_FINGERUP follows for finger 7, so the loss of focus alone has to remove it.
    Tell(SDL_WINDOWEVENT_FOCUS_LOST);
    Read();
    Tell(SDL_WINDOWEVENT_FOCUS_GAINED);
    Read();
    EXPECT_EQ(press(8), 1u) << "it would count as the second one";
}

TEST_F(WindowTest, ShowsTheSameWhenTheDeviceLostAllPictures) {
    const auto make = [] {
        auto texture = std::make_shared<Texture>(Image{1, 2, 4, {255, 0, 0, 255, 0, 0, 255, 255}}, true);
        texture->SetFilter(TextureFilter::Point);
        return texture;
    };
    const auto texture = make();
    texture->GiveAwayPixels(make);
    MeshRenderer& sprite = AddSprite(Root(), {0, 0}, {20, 20}, {1, 1, 1, 1});
    sprite.SharedMaterial()->SetMainTexture(texture);
    Draw();
    // The first row of the image is the lower one, so red shows below the middle and blue above
    // it.
    ASSERT_EQ(At(0, -5) + At(0, 5), "ff00000000ff");
    EXPECT_TRUE(texture->Pixels().empty());

    const SDL_GLContext lost = SDL_GL_GetCurrentContext();
    // The new context becomes current as it is created, and deleting the old one takes its
    // textures along. The event then tells the window, and Read has to handle it before the next
    // Draw. As the pixels were given away, the picture can only come back through make.
    SDL_GL_CreateContext(SDL_GL_GetCurrentWindow());
    SDL_GL_DeleteContext(lost);
    Push({.type = SDL_RENDER_DEVICE_RESET});
    Read();
    Draw();
    EXPECT_EQ(At(0, -5) + At(0, 5), "ff00000000ff");
    EXPECT_TRUE(texture->Pixels().empty());
}

TEST_F(WindowTest, IsDrawnToTheEdgesAfterATurn) {
    TestWindow().Turn();
    Global<Screen>().Turn();
    camera->SetBackground({1, 1, 1, 1});
    const Image& turned = Draw();
    EXPECT_EQ(TestWindow().Height(), kWidth);
    // After the turn the picture is 80 wide and 100 high, so this is its last pixel, which stays
    // black if the old size is still in use.
    EXPECT_EQ(*turned.At(kHeight - 1, kWidth - 1), 255);
    TestWindow().Turn();
}

}  // namespace
}  // namespace Engine
