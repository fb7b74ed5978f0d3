#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// The places for hints over a main view that it fills (HintControl).
Engine::Template MakeHintControl();

}  // namespace Tovu::Interface
