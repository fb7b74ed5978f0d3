#pragma once

#include <string>

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// As wide as their parents.
Engine::Template MakeSlider(const std::string& colorTag = "Accent");
Engine::Template MakeRangeSlider(const std::string& colorTag = "Accent");

}  // namespace Tovu::Interface
