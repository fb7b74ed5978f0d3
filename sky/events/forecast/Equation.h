#pragma once

#include <optional>
#include <string_view>

namespace Tovu::Sky::SkyCalculator {

// The value of a sum written as text: numbers, + - * / and parentheses, and nothing else, since such texts come from a
// server. Nothing for what is no such text, nests too deep or has no finite value.
std::optional<double> Evaluate(std::string_view equation);

}  // namespace Tovu::Sky::SkyCalculator
