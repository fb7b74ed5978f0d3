#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// A picture of the Moon that can be lit from any side (MoonPhaseControl).
Engine::Template MakeMoonPhase(float size);

}  // namespace Tovu::Interface
