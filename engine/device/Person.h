#pragma once

#include <optional>
#include <string>
#include <vector>

// The person in front of the desktop's window, where there is one.
namespace Engine::Person {

bool IsThere();
// Waits for the answer in a dialog of the desktop: the index of a choice, -1 for a dialog that was closed. None where
// the desktop has no dialogs.
std::optional<int> Ask(const std::string& title, const std::string& text, const std::vector<std::string>& choices);
// In the desktop's browser or mail program; other kinds of links open nothing.
void Open(const std::string& link);
void MinimiseWindow();

}  // namespace Engine::Person
