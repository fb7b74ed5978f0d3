#pragma once

#include <string>
#include <string_view>

// The lower-case Greek letters and the raised digits by which stars are named, as words and digits that one can search
// for.
namespace Tovu {

bool IsGreek(char32_t c);
bool IsSuperscript(char32_t c);

// With the name of each Greek letter in its place.
std::string LocalizeGreek(std::string_view text);
// Only a letter at the beginning and a raised digit behind it: "Alpha1 Centauri".
std::string LocalizeGreekAndSuperscript(std::string_view text);

std::string ConvertToSuperscript(int value);

}  // namespace Tovu
