#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Engine {

// What the host does for the scene, without a window and its input.
inline void RunFrames(int count) {
    for (int i = 0; i < count; ++i) {
        Global<Clock>().NextFrame();
        Global<Scene>().BeginFrame();
        Global<Scene>().Update();
        Global<Scene>().EndFrame();
    }
}

}  // namespace Engine
