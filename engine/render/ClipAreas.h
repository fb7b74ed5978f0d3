#pragma once

#include <vector>

#include "engine/Engine.h"

namespace Engine {

// All clip areas of the process: Global<ClipAreas>().
struct ClipAreas {
    std::vector<ClipArea*> all;
};

}  // namespace Engine
