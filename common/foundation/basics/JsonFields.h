#pragma once

#include <optional>
#include <string>

#include "common/foundation/basics/Json.h"

// Members of records from servers. Whatever is missing or of another kind reads as nothing:
//
//   item.title = JsonFields::Text(JsonFields::Member(node, "content"), "title");
namespace Tovu::JsonFields {

// A JSON null when the node is no object or has no such member.
const Json& Member(const Json& node, const char* key);
// Empty for nothing.
std::string Text(const Json& node, const char* key);
// Without its fraction; nothing for what 32 bits can't hold.
std::optional<int> Number(const Json& node, const char* key);

// These throw std::runtime_error, "SourceUrl is null", for a text that is missing or empty and for a missing number.
std::string RequiredText(const Json& node, const char* key, const char* name);
int RequiredNumber(const Json& node, const char* key, const char* name);

}  // namespace Tovu::JsonFields
