#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

namespace Engine {

// Where each character ends that a person sees, in code points: an accent belongs to its letter, and a flag is one.
std::vector<std::size_t> CharacterEnds(std::u32string_view text);

}  // namespace Engine
