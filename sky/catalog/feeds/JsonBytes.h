#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "common/foundation/basics/Json.h"

// JSON in a compact form for caches. A node is a byte that tells its type, and then
//
//   1 array    count (32 bits), nodes
//   2 object   count (32 bits), and for each member its name as a text and its node
//   3 text     size in bytes (7 bits at a time, the lowest first, the high bit on all but the last byte), bytes
//   4 number   64-bit floating point
//   5 null
//   6 boolean  0 or 1
//
// All numbers are little-endian.
namespace Tovu::Sky::JsonBytes {

std::string Write(const Json& node);
// Nothing for bytes that hold no node, or more than one.
std::optional<Json> Read(std::string_view bytes);

}  // namespace Tovu::Sky::JsonBytes
