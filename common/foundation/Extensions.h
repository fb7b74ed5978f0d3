#pragma once

#include <string>
#include <string_view>

namespace Tovu {

// The value under a key of a map, or another one when the key is missing.
template <class Map>
typename Map::mapped_type GetOrElse(const Map& map, const typename Map::key_type& key,
                                    typename Map::mapped_type otherwise) {
    const auto found = map.find(key);
    return found == map.end() ? std::move(otherwise) : found->second;
}

// The digest as 64 lower-case hexadecimal digits.
std::string Sha256Hash(std::string_view text);

}  // namespace Tovu
