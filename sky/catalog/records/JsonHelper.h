#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "common/foundation/basics/Json.h"

// Forgiving readers for what servers and caches hold: whatever is missing or of another kind reads as nothing.
//
//   star.magnitude = JsonHelper::ParseDouble(JsonHelper::Member(node, "magnitude"));
//
// A number may also be written as text, with blanks, signs, thousands commas, an exponent and the like around its
// digits: " 1,000 ", "(12.50)", "1.5e3".
namespace Tovu::Sky::JsonHelper {

// A JSON null when the node is no object or has no such member.
const Json& Member(const Json& node, std::string_view key);

// A JSON number is truncated toward zero, a text must be whole.
std::optional<std::int32_t> ParseInt(const Json& node);
std::optional<double> ParseDouble(const Json& node);
std::optional<std::string> ParseString(const Json& node);

// Strict: 3.0 is no integer, and a text may hold only digits, a sign and blanks around them.
std::optional<std::int64_t> GetLong(const Json& value);
std::optional<std::int64_t> GetLong(const Json& dictionary, std::string_view key);
std::optional<double> GetDouble(const Json& dictionary, std::string_view key);

// A missing text is a JSON null.
Json StringNode(const std::optional<std::string>& text);

// Logs what is wrong with a text that is no JSON.
std::optional<Json> ParseToJsonTree(std::string_view text);

}  // namespace Tovu::Sky::JsonHelper
