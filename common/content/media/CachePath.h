#pragma once

#include <string>
#include <string_view>

namespace Tovu::Service {

// Where a file from a server is kept: in a folder of the temporary cache, which is made when it is missing. Whatever
// the server calls it, it never leaves this folder; ordinary names stay as they are.
std::string CachePath(std::string_view folder, std::string_view name);
std::string CacheFolder(std::string_view folder);

}  // namespace Tovu::Service
