#pragma once

#include <cstdint>

namespace Tovu {

// What a character does to the direction of its text. The order is that of the shipped table.
enum class BidiClass : std::int8_t {
    L,    // a letter that is read from the left
    LRE,  // begins an embedding that is read from the left
    LRO,  // the same, for all its characters whatever they are
    R,    // a Hebrew letter
    AL,   // an Arabic letter
    RLE,
    RLO,
    PDF,  // ends an embedding
    EN,   // a digit
    ES,   // plus, minus
    ET,   // degrees, per cent, currencies
    AN,   // an Arabic digit
    CS,   // comma, full stop, colon
    NSM,  // an accent or vowel sign on the character before it
    BN,
    B,  // ends a paragraph
    S,  // tabulator
    WS,
    ON,
    LRI,  // begins a part that the rest takes for one neutral character
    RLI,
    FSI,
    PDI,  // ends such a part
};

enum class BracketType : std::int8_t { None, Opening, Closing };

// How deep a character stands in changes of direction. Odd levels are read from the right.
using BidiLevel = std::int8_t;

inline constexpr BidiClass TypeForLevel(BidiLevel level) {
    return level % 2 == 0 ? BidiClass::L : BidiClass::R;
}

// The direction that a character has by itself, digits like the right-to-left text they may stand in; otherwise ON.
inline constexpr BidiClass StrongType(BidiClass type) {
    switch (type) {
        case BidiClass::L:
            return BidiClass::L;
        case BidiClass::R:
        case BidiClass::EN:
        case BidiClass::AN:
            return BidiClass::R;
        default:
            return BidiClass::ON;
    }
}

}  // namespace Tovu
