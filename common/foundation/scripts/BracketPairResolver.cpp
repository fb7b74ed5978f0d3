#include "common/foundation/scripts/BracketPairResolver.h"

#include <algorithm>
#include <map>

namespace Tovu {

BracketPairResolver::BracketPairResolver(std::span<const BracketType> pairTypes, std::span<const char32_t> pairValues) {
    std::vector<std::size_t> openers;
    std::map<char32_t, int> open;  // so that a closing bracket without a partner costs no search
    for (std::size_t i = 0; i < pairTypes.size(); ++i) {
        if (pairTypes[i] == BracketType::Opening) {
            openers.push_back(i);
            ++open[pairValues[i]];
        } else if (pairTypes[i] == BracketType::Closing && open[pairValues[i]] > 0) {
            std::size_t opener = 0;
            do {
                opener = openers.back();
                openers.pop_back();
                --open[pairValues[opener]];
            } while (pairValues[opener] != pairValues[i]);
            pairs_.push_back({opener, i});
        }
    }
    std::ranges::sort(pairs_, {}, &BracketPair::opener);
}

void BracketPairResolver::ResolveBrackets(std::span<BidiClass> types, BidiClass before, BidiLevel level) const {
    if (pairs_.empty()) return;
    const BidiClass along = TypeForLevel(level);
    // How many characters up to each place have the direction of the embedding, and how many the other one. Pairs lie
    // within or beside each other, so no pair changes what stands within a later one.
    std::vector<std::size_t> alongUpTo{0};
    std::vector<std::size_t> againstUpTo{0};
    for (const BidiClass type : types) {
        const BidiClass strong = StrongType(type);
        alongUpTo.push_back(alongUpTo.back() + (strong == along));
        againstUpTo.push_back(againstUpTo.back() + (strong != along && strong != BidiClass::ON));
    }
    std::size_t at = 0;
    for (const auto& [opener, closer] : pairs_) {
        for (; at < opener; ++at) {
            if (StrongType(types[at]) != BidiClass::ON) before = StrongType(types[at]);
        }
        if (alongUpTo[closer] > alongUpTo[opener + 1]) {
            types[opener] = types[closer] = along;
        } else if (againstUpTo[closer] > againstUpTo[opener + 1]) {
            types[opener] = types[closer] = before;
        }
    }
}

}  // namespace Tovu
