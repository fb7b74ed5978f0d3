#pragma once

#include <string>

#include "common/interface/control/Control.h"

namespace Tovu::ControlExtension {

// Gives all texts below a control the same words: a button has one for each of its looks. Inactive ones are included.
void SetAllCaptions(const Interface::Control& control, const std::string& text);

}  // namespace Tovu::ControlExtension
