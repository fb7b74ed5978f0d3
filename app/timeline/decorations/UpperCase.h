#pragma once

#include <string>

namespace Tovu::Quenvar::UI {

// By the rules of the active language.
std::string UpperCase(const std::string& text);

}  // namespace Tovu::Quenvar::UI
