#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

namespace Engine {

using Json = nlohmann::ordered_json;  // members keep their order

// For texts from outside: discarded when they are broken or nested so deep that reading them would exhaust the stack.
Json ParseJson(std::string_view text);
// For texts of our own: throws, and says where they are broken.
Json RequireJson(std::string_view text);

// On one line without spaces, or on many with an indentation. What is no UTF-8 becomes "\uFFFD".
std::string JsonText(const Json& json, int indentation = -1);

}  // namespace Engine
