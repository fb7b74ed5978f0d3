#pragma once

#include "engine/base/Screen.h"

namespace Tovu {

// How far the interface keeps from the edges of the screen, in whole pixels, so that no notch, corner or system bar
// covers it.
Engine::Insets GetInterfaceSafeZoneInsets();

}  // namespace Tovu
