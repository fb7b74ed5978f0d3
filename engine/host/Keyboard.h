#pragma once

#include <optional>

#include "engine/input/Input.h"

struct SDL_Keysym;

namespace Engine {

// What a key of the computer means, whatever letters its keyboard has. None for one that only changes others.
std::optional<Key> KeyOf(const SDL_Keysym& key);

// Whether the text that comes with a key is meant: some commands send that of their letters all the same.
bool IsForText(const SDL_Keysym& key);

}  // namespace Engine
