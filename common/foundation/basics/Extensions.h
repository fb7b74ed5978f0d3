#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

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
// A random one: "0f8fad5b-d9cb-469f-a165-70867728950e"
std::string NewGuid();

// Every occurrence of a text, from left to right.
std::string Replace(std::string text, std::string_view what, std::string_view with);

// "a//b" at '/' in "a", "" and "b".
std::vector<std::string> Split(std::string_view text, char separator);

// As a title in capitals, by no language's own rules.
std::string InCapitals(std::string_view text);

// Below, at or above 0 as the first one stands before, with or behind the second in a list of names, by no language's
// own rules.
int CompareInvariant(std::string_view a, std::string_view b);

// Whether a word of the text begins with what somebody typed; capitals do not matter.
bool SearchFunction(std::string_view text, std::string_view search);

// A number of bytes: "1.5 kb". A unit goes up to 1024 of it.
std::string GetSizeString(std::int64_t size);

}  // namespace Tovu
