#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "common/foundation/scripts/BidiClass.h"

namespace Tovu {

// Which class each character has, from a table of records of 5 bytes: the first code point of a range, the lowest byte
// first, and the class of all up to the next record. Both maps throw what is wrong with their table.
class BidiCharmap {
public:
    explicit BidiCharmap(std::string_view records);

    BidiClass GetMappedChar(char32_t code) const;
    // Characters beyond the basic plane have the class of the surrogates that stand for them.
    std::vector<BidiClass> GetCodes(std::u32string_view text) const;

private:
    std::vector<char32_t> starts_;
    std::vector<BidiClass> classes_;
};

// The brackets of ASCII, from records of 3 bytes: a bracket, its partner, its type.
class BidiBracketMap {
public:
    explicit BidiBracketMap(std::string_view records);

    BracketType GetBracketType(char32_t character) const;
    char32_t GetPairedBracket(char32_t character) const;

    std::vector<BracketType> GetBracketTypes(std::u32string_view text) const;
    // For both brackets of a pair the opening one, for any other character itself.
    std::vector<char32_t> GetBracketValues(std::u32string_view text) const;

private:
    struct Bracket {
        BracketType type = BracketType::None;
        char32_t partner = 0;
    };
    std::array<Bracket, 128> brackets_;
};

}  // namespace Tovu
