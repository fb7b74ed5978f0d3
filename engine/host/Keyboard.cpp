/*
 * Translates SDL key events into the engine's keys in two steps. First the keypad and non-Latin
 * layouts are brought down to common key codes, then KeyOf maps those codes and, for a few
 * letters, looks at the command keys. Whether the accompanying text counts is decided apart from
 * that, by the modifiers alone.
 */
#include "engine/host/Keyboard.h"

#include <SDL.h>

namespace Engine {
namespace {

constexpr int kCommandKeys = KMOD_CTRL | KMOD_GUI;

// Greek, Cyrillic and all others have the commands on the keys of the Latin letters.
SDL_Keycode LatinOf(const SDL_Keysym& key) {
    // Where the Greek block of Unicode begins. Accented Latin letters lie below and keep their own
    // symbol. Keys without a character, such as the arrows, carry the scancode bit and are large
    // numbers too, so they are excluded by that bit.
    constexpr SDL_Keycode kGreek = 0x370;
    const bool isOther = key.sym >= kGreek && !(key.sym & SDLK_SCANCODE_MASK);
    const bool isLetter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
    // The Cyrillic letter on the key of C has a scancode two after that of A, so it becomes 'a' +
    // 2 = 'c' and Ctrl with it copies.
    return isOther && isLetter ? 'a' + (key.scancode - SDL_SCANCODE_A) : key.sym;
}

// What the keypad is for without NumLock.
SDL_Keycode MeaningOf(const SDL_Keysym& key) {
    // With NumLock the keypad's 4 stays a digit, which KeyOf reports as Other, not as Left.
    if (key.mod & KMOD_NUM) return LatinOf(key);
    switch (key.sym) {
        case SDLK_KP_1:
            return SDLK_END;
        case SDLK_KP_2:
            return SDLK_DOWN;
        case SDLK_KP_4:
            return SDLK_LEFT;
        case SDLK_KP_6:
            return SDLK_RIGHT;
        case SDLK_KP_7:
            return SDLK_HOME;
        case SDLK_KP_8:
            return SDLK_UP;
        case SDLK_KP_PERIOD:
            return SDLK_DELETE;
        default:
            return LatinOf(key);
    }
}

}  // namespace

std::optional<Key> KeyOf(const SDL_Keysym& key) {
    const bool isCommand = (key.mod & kCommandKeys) != 0;
    switch (MeaningOf(key)) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            return Key::Escape;
        case SDLK_MENU:
        case SDLK_APPLICATION:
            return Key::Menu;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Return;
        case SDLK_BACKSPACE:
            return Key::Backspace;
        case SDLK_DELETE:
            return Key::Delete;
        case SDLK_TAB:
            return Key::Tab;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_UP:
            return Key::Up;
        case SDLK_DOWN:
            return Key::Down;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        case SDLK_a:
            return isCommand ? Key::SelectAll : Key::Other;
        case SDLK_c:
            return isCommand ? Key::Copy : Key::Other;
        case SDLK_x:
            return isCommand ? Key::Cut : Key::Other;
        case SDLK_v:
            return isCommand ? Key::Paste : Key::Other;
        case SDLK_LCTRL:
        case SDLK_RCTRL:
        case SDLK_LSHIFT:
        case SDLK_RSHIFT:
        case SDLK_LALT:
        case SDLK_RALT:
            return std::nullopt;
        default:
            return Key::Other;
    }
}

bool IsForText(const SDL_Keysym& key) {
    // Ctrl+V gives false. Windows reports AltGr as Ctrl+Alt, so without the second test the @ of a
    // German keyboard would be lost.
    return !(key.mod & kCommandKeys) || (key.mod & KMOD_ALT);  // with Alt as well it may be AltGr
}

}  // namespace Engine
