#pragma once

#include <vector>

#include "engine/Engine.h"

namespace Engine {

// All active cameras: Global<ActiveCameras>().
struct ActiveCameras {
    std::vector<Camera*> all;
};

}  // namespace Engine
