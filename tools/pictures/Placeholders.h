#pragma once

#include <string>

namespace Pictures {

// What stands in for a picture that is on its way: "dummy_142" to "dummy_1024", by their sides in pixels.
void WritePlaceholders(const std::string& folder);

}  // namespace Pictures
