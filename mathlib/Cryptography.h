#pragma once

#include <string>
#include <string_view>

namespace Tovu::MathLib::Cryptography {

// 32 lower-case hexadecimal digits. For a server that asks for it: protects nothing. What is not ASCII counts as a
// question mark, as two beyond U+FFFF.
std::string MD5Hash(std::string_view text);

}  // namespace Tovu::MathLib::Cryptography
