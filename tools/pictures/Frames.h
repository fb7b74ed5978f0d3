#pragma once

#include <string>

namespace Pictures {

// What stretches and what is a part of controls: boxes, circles, the shadow, the knob.
void WriteFrames(const std::string& folder);

}  // namespace Pictures
