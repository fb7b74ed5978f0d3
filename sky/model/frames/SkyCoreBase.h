#pragma once

#include <functional>

#include "sky/Sky.h"

namespace Tovu::Sky {

// What the model asks of the 3D sky, where there is one: its host sets these questions, once and before other threads
// start. Without a host there is no viewer.
struct SkyCoreBase {
    static inline std::function<const IViewer*()> GetViewer;

    static const IViewer* Viewer() { return GetViewer ? GetViewer() : nullptr; }
};

}  // namespace Tovu::Sky
