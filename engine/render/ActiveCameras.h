#pragma once

#include <vector>

namespace Engine {

class Camera;

// All active cameras: Global<ActiveCameras>().
struct ActiveCameras {
    std::vector<Camera*> all;
};

}  // namespace Engine
