#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "common/services/place/Location.h"

namespace Tovu::Sky {

// Finds places while somebody types: those with a word, in one of their names, that begins with the text. The text may
// go on into the next words; capitals and accents do not matter.
//
// Places with this very name come first, then those whose name begins so; of both and of the others the largest first.
class LocationSearch {
public:
    explicit LocationSearch(const std::vector<LocationService::Location>& places);

    // For an empty text there are only so many, the largest ones in the order of the list.
    static constexpr std::size_t Unasked = 5000;

    // Positions in the list.
    std::vector<std::size_t> Find(std::string_view text) const;

private:
    std::string words_;                  // of all places, each word after a blank
    std::vector<std::size_t> ends_;      // where those of each place end
    std::vector<std::uint32_t> ranks_;   // of each place by its size: 0 for the largest
    std::vector<std::uint32_t> places_;  // the place of each rank
};

}  // namespace Tovu::Sky
