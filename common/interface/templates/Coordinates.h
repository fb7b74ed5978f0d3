#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// The entry of a place (CoordinateControl), as wide as its parent and 304 points high.
Engine::Template MakeCoordinateControl();

}  // namespace Tovu::Interface
