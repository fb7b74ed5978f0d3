#pragma once

#include <string>

// Two windows with the same data would write over each other's. So there is one for each folder, and whoever starts the
// application once more gets that one.
namespace Engine::SingleWindow {

// For the whole life of this process. False when another process has its window there, which has been called then; one
// whose window is closed is waited for.
bool Take(const std::string& folder);

// The window is closed, while its process still writes what it has.
void Close();

// Whether the window was called since this was asked last.
bool IsCalled();

}  // namespace Engine::SingleWindow
