#pragma once

#include "engine/Engine.h"
#include "engine/math/Vector.h"

namespace Engine {

// What stands over the landscape that the device's cameras show, as well as an eye can tell: the Sun within a hundredth
// of a degree, the Moon within a third. It shares nothing with the theories of the application, so that each shows the
// faults of the other.
//
// Directions have x to the east, y to the north and z up, and a length of 1.
struct Heavens {
    Vector3 sun;
    Vector3 moon;
    float siderealTime;  // radians: the right ascension that stands in the south

    Heavens(const LocationFix& place, double julianDate);
};

}  // namespace Engine
