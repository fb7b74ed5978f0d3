#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "common/services/place/Location.h"

namespace Tovu::Sky {

// Finds places while somebody types: those with a word, in one of their names, that begins with the text. The text may
// go on into the next words. Capitals, accents, hyphens, dots and the width of letters do not matter, and people may
// write "St." in a name and what kind of place it is behind one: "札幌市".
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
    using Positions = std::vector<std::uint32_t>;

    Positions& BeginningsWith(char c) { return beginnings_[static_cast<unsigned char>(c)]; }
    const Positions& BeginningsWith(char c) const { return beginnings_[static_cast<unsigned char>(c)]; }

    // The names of all places, the largest place first: each in a line, so that nothing typed can match beyond it, and
    // each word after a blank.
    std::string words_ = "\n";
    Positions ends_;                         // where those of each place end
    Positions places_;                       // in which order they are there
    std::array<Positions, 256> beginnings_;  // of the words, by their first byte
    std::vector<std::size_t> largest_;
};

}  // namespace Tovu::Sky
