#pragma once

#include <string>

// Two windows with the same data would write over each other's. So there is one for each folder, and whoever starts the
// application once more gets that one.
namespace Engine::SingleWindow {

// For the whole life of this process. False when another process has the folder; its window has been called then.
bool Take(const std::string& folder);

// Whether the window was called since this was asked last.
bool IsCalled();

}  // namespace Engine::SingleWindow
