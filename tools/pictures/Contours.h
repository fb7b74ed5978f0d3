#pragma once

#include <vector>

#include "tools/shared/Shape.h"

namespace Pictures {

using Contour = std::vector<Vector2>;

// The edges of a figure inside a square from (0, 0), as closed lines that keep the inside on the same hand: holes run
// the other way round. No point of the true edge is further from them than a hundredth of a point.
std::vector<Contour> Trace(const Shape& shape, float side);

}  // namespace Pictures
