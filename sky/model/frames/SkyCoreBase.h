#pragma once

#include <functional>

#include "sky/Sky.h"

namespace Tovu::Sky {

// What the model asks of the 3D sky, where there is one: its host sets these questions, once and before other threads
// start. Without a host there is no viewer, and light needs no time.
struct SkyCoreBase {
    static inline std::function<const IViewer*()> GetViewer;
    static inline std::function<bool()> GetSimulateLightSpeed;

    static const IViewer* Viewer() { return GetViewer ? GetViewer() : nullptr; }
    // Whether bodies stand where they were when their light left them.
    static bool SimulateLightSpeed() { return GetSimulateLightSpeed && GetSimulateLightSpeed(); }
};

}  // namespace Tovu::Sky
