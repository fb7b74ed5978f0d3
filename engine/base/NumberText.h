#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Numbers as texts show them, with a decimal point in every language.

// As many digits as the number needs, 15 at the most: 7.456452, not 7.4564520000000005.
std::string FormatNumber(double value);

// With digits by a pattern, where 0 stands for one that is always there and # for one that may be missing. Halves are
// rounded away from zero.
//
//   FormatNumber(12.5, "0.##") == "12.5"
//   FormatNumber(5, "00") == "05"
std::string FormatNumber(double value, std::string_view pattern);

}  // namespace Engine
