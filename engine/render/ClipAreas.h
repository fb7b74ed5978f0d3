#pragma once

#include <vector>

namespace Engine {

class ClipArea;

// All clip areas of the process: Global<ClipAreas>().
struct ClipAreas {
    std::vector<ClipArea*> all;
};

}  // namespace Engine
