#pragma once

#include <string>

// The person in front of the desktop's window, where there is one.
namespace Engine::Person {

bool IsThere();
// In the desktop's browser or mail program; false for other kinds of links, and where the desktop opens none.
bool Open(const std::string& link);
void MinimiseWindow();
void KeepScreenOn(bool on);
// An input method forgets what it works on.
void EndDraft();

}  // namespace Engine::Person
