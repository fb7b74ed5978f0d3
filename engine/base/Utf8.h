#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Text is UTF-8 everywhere. The few places that look at single characters take them out with these.
namespace Engine {

// Takes the code point that begins at `at` and moves `at` behind it. Malformed bytes read as U+FFFD; `at` always moves.
char32_t NextCodePoint(std::string_view text, std::size_t& at);

std::u32string ToCodePoints(std::string_view text);

// What is no code point is written as U+FFFD.
void AppendUtf8(std::string& text, char32_t codePoint);
std::string ToUtf8(std::u32string_view codePoints);

}  // namespace Engine
