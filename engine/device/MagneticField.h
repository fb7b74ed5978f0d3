#pragma once

#include "engine/Engine.h"
#include "engine/math/Vector.h"

namespace Engine {

// The Earth's magnetic field at sea level in 2020, in microtesla: x east, y north, z up. Its direction is true within
// three degrees almost everywhere.
Vector3 MagneticField(const LocationFix& place);

}  // namespace Engine
