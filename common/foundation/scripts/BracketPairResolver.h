#pragma once

#include <cstddef>
#include <span>
#include <vector>

#include "common/foundation/scripts/BidiClass.h"

namespace Tovu {

// Lets both brackets of a pair turn the same way (rule N0). Any number of them may be open at once.
class BracketPairResolver {
public:
    struct BracketPair {
        std::size_t opener;
        std::size_t closer;

        friend bool operator==(const BracketPair&, const BracketPair&) = default;
    };

    // A closing bracket belongs to the last open one of the same value.
    BracketPairResolver(std::span<const BracketType> pairTypes, std::span<const char32_t> pairValues);

    // In the order of their openers.
    const std::vector<BracketPair>& PairPositions() const { return pairs_; }

    // `before` is the direction in front of the text.
    void ResolveBrackets(std::span<BidiClass> types, BidiClass before, BidiLevel level) const;

private:
    std::vector<BracketPair> pairs_;
};

}  // namespace Tovu
