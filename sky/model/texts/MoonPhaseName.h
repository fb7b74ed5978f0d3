#pragma once

#include <string>

#include "sky/model/frames/MoonPhase.h"

namespace Tovu::Sky {

// From 0 for the new moon to 7 for the waning crescent; -1 for none.
int MoonPhaseIndex(MoonPhase phase);
// In the person's language.
std::string MoonPhaseName(MoonPhase phase);

}  // namespace Tovu::Sky
