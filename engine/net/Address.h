#pragma once

#include <string>
#include <string_view>

// The texts of web addresses.
namespace Engine::Address {

// A text as one value of a query: all but ASCII letters, digits and "-._~" becomes %XX.
std::string EscapeValue(std::string_view text);

// A whole address as a person or a file has it: what may not stand in a path or query as it is becomes %XX; what is
// escaped already stays.
std::string EscapeUnsafe(std::string_view address);

// The address of a file, for a path or for what is such an address already ("file:" and "jar:file:").
std::string AddFileScheme(std::string_view path);
// The path in such an address; empty for others.
std::string FilePath(const std::string& address);

// Host, with the port when it is not the usual one; empty for a text that is no address.
std::string Authority(const std::string& address);

}  // namespace Engine::Address
