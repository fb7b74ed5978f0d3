#pragma once

#include <vector>

namespace Engine {

class Camera;

// All active cameras: Global<Cameras>().
struct Cameras {
    std::vector<Camera*> all;
};

}  // namespace Engine
