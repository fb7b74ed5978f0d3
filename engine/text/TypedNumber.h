#pragma once

#include <string>

namespace Engine {

// What was typed or pasted, as a field for numbers has it: figures, a point and a minus. Any keyboard may write them,
// and coordinates come as maps, satellite receivers and encyclopedias have them: "33,8688° S" is "-33.8688".
std::u32string TypedNumber(std::u32string text);

}  // namespace Engine
