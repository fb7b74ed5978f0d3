#pragma once

namespace Tovu {

// Registers every scene for developers: `--scene NAME` starts with one.
void RegisterDeveloperScenes();

}  // namespace Tovu
