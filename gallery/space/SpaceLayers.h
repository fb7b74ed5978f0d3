#pragma once

#include "gallery/space/Space.h"

namespace Tovu::Sky {

// Names what a body is made of, on the cut, once it is open.
void AddLayerNames(Space& space);

}  // namespace Tovu::Sky
