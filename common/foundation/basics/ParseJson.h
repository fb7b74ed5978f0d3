#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string_view>

namespace Tovu {

// For texts from outside: discarded when they are broken or nested so deep that reading them would exhaust the stack.
nlohmann::ordered_json ParseJson(std::string_view text);

}  // namespace Tovu
