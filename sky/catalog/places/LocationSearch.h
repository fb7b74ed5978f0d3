#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "common/services/place/Location.h"

namespace Tovu::Sky {

// Finds places while somebody types: those with a word, in their name or search words, that begins with the text. The
// text may go on into the next words; capitals and accents do not matter.
class LocationSearch {
public:
    explicit LocationSearch(const std::vector<LocationService::Location>& places);

    // Positions in the list, in its order; all of them for an empty text.
    std::vector<std::size_t> Find(std::string_view text) const;

private:
    std::string words_;              // of all places, each word after a blank
    std::vector<std::size_t> ends_;  // where those of each place end
};

}  // namespace Tovu::Sky
