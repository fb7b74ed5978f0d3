/*
 * Picks the presentation shape of each Arabic letter by whether it joins its neighbours, with
 * tables built from one string of joining types. LinkText walks the text once and carries a flag
 * that says whether the previous letter joins onto the present one; with a look at the next letter
 * this decides the shape. The way back works on single characters and the same layout. Characters
 * outside the ranges come back unchanged, so mixed text may be passed.
 */
#include "common/foundation/scripts/Arabic.h"

#include <array>

#include "engine/base/Utf8.h"

namespace Tovu::Arabic {
namespace {

constexpr char32_t kLam = 0x644;
constexpr char32_t kFirstLetter = 0x621;
constexpr char32_t kFirstShape = 0xFE80;
constexpr char32_t kLastShape = 0xFEF4;

// Unicode's joining types of the letters from U+0621 to U+064A: none, right, dual, causing. Those from U+063B to
// U+063F join as well, but have no shapes to choose from.
constexpr std::string_view kTypes = "URRRRDRDRDDDDDRRRRDDDDDDDDUUUUUCDDDDDDDRDD";

// The shapes of a letter follow each other, and the letters as well. Alone the alef maksura has its initial and its
// medial shape in another block.
constexpr char32_t kAlefMaksura = 0x649;
constexpr char32_t kAlefMaksuraInitial = 0xFBE8;
constexpr char32_t kAlefMaksuraMedial = 0xFBE9;

// Both directions of the mapping, computed at compile time: the isolated shape of each letter, and
// the letter of each shape from U+FE80 to U+FEF4.
struct Shapes {
    std::array<char32_t, kTypes.size()> isolated{};
    std::array<char32_t, kLastShape - kFirstShape + 1> letters{};

    constexpr Shapes() {
        std::size_t shape = 0;
        for (std::size_t i = 0; i < kTypes.size(); ++i) {
            const char32_t letter = kFirstLetter + static_cast<char32_t>(i);
            const bool hasNone = letter >= 0x63B && letter <= 0x640;
            isolated[i] = hasNone ? letter : kFirstShape + static_cast<char32_t>(shape);
            // Hamza takes one place, U+FE80, alef with madda two, U+FE81 and U+FE82, and a dual
            // letter four. The counts add up to the 117 places of the array; a wrong one would
            // shift all letters after it.
            int count = kTypes[i] == 'D' ? 4 : kTypes[i] == 'R' ? 2 : 1;
            if (hasNone) count = 0;
            // Dual by type, but only its isolated and final shapes lie in this block.
            if (letter == kAlefMaksura) count = 2;
            while (count-- > 0) letters[shape++] = letter;
        }
    }
};
constexpr Shapes kShapes;

// Lam and alef as one character, which is isolated or final.
constexpr char32_t kFirstLamAlef = 0xFEF5;
// In the order of the pairs in Unicode; LinkLamAlef and UnlinkLamAlef calculate with the index.
constexpr std::u32string_view kAlefs = U"\u0622\u0623\u0625\u0627";

}  // namespace

Position GetCharLinkType(char32_t letter) {
    if (!InLinkRange(letter)) return Position::None;
    switch (kTypes[letter - kFirstLetter]) {
        case 'R':
            return Position::Before;
        case 'D':
            return Position::Dual;
        case 'C':
            return Position::Causing;
        default:
            return Position::None;
    }
}

bool IsLinkableBefore(char32_t letter) {
    return GetCharLinkType(letter) != Position::None;
}

bool IsLinkableAfter(char32_t letter) {
    const Position type = GetCharLinkType(letter);
    return type == Position::Dual || type == Position::Causing;
}

bool IsAlefChar(char32_t c) {
    return kAlefs.find(c) != kAlefs.npos;
}

bool IsLamChar(char32_t c) {
    return c == kLam;
}

bool IsLamAlefChar(char32_t c) {
    // Two shapes for each of the four alefs: U+FEF5 to U+FEFC.
    return c >= kFirstLamAlef && c < kFirstLamAlef + 2 * kAlefs.size();
}

bool IsTransparentChar(char32_t c) {
    return c >= 0x64B && c <= 0x65E;
}

bool InLinkRange(char32_t c) {
    return c >= kFirstLetter && c < kFirstLetter + kTypes.size();
}

bool InUnlinkRange(char32_t c) {
    return (c >= kFirstShape && c <= kLastShape) || IsLamAlefChar(c);
}

char32_t LinkChar(char32_t letter, Join join) {
    if (!InLinkRange(letter)) return letter;
    if (letter == kAlefMaksura && join == Join::Initial) return kAlefMaksuraInitial;
    if (letter == kAlefMaksura && join == Join::Medial) return kAlefMaksuraMedial;
    const char32_t isolated = kShapes.isolated[letter - kFirstLetter];
    const auto offset = static_cast<char32_t>(join);
    switch (GetCharLinkType(letter)) {
        case Position::Dual:
            // The value of Join is the distance from the isolated shape: beh, U+0628, starts at
            // U+FE8F, so its medial shape is U+FE92.
            return isolated + offset;
        case Position::Before:
            // There is no initial or medial shape here, so initial becomes isolated and medial
            // becomes final.
            return isolated + offset % 2;
        default:
            return isolated;
    }
}

char32_t LinkLamAlef(char32_t alef, Join join) {
    const std::size_t index = kAlefs.find(alef);
    if (index == kAlefs.npos) return alef;
    // Plain alef, U+0627, has index 3, so its final pair is U+FEF5 + 6 + 1 = U+FEFC.
    return kFirstLamAlef + static_cast<char32_t>(2 * index) + static_cast<char32_t>(join) % 2;
}

char32_t UnlinkChar(char32_t shape) {
    if (shape == kAlefMaksuraInitial || shape == kAlefMaksuraMedial) return kAlefMaksura;
    return shape >= kFirstShape && shape <= kLastShape ? kShapes.letters[shape - kFirstShape] : shape;
}

char32_t UnlinkLamAlef(char32_t shape) {
    return IsLamAlefChar(shape) ? kAlefs[(shape - kFirstLamAlef) / 2] : shape;
}

std::string LinkText(std::string_view text) {
    const std::u32string letters = Engine::ToCodePoints(text);
    std::u32string result;
    bool isJoined = false;  // whether the letter before holds on to this one
    for (std::size_t i = 0; i < letters.size(); ++i) {
        const char32_t letter = letters[i];
        if (IsTransparentChar(letter) || GetCharLinkType(letter) == Position::Causing) {
            result += letter;
            // A vowel sign leaves the joining as it was; a tatweel always holds on to what
            // follows.
            isJoined = isJoined || !IsTransparentChar(letter);
            continue;
        }
        std::size_t next = i + 1;
        while (next < letters.size() && IsTransparentChar(letters[next])) ++next;
        // Zero stands for the end of the text: it is no alef and joins nothing.
        const char32_t neighbour = next < letters.size() ? letters[next] : 0;
        if (IsLamChar(letter) && IsAlefChar(neighbour)) {
            result += LinkLamAlef(neighbour, isJoined ? Join::Final : Join::Isolated);
            // Like the alef in it, the pair does not hold on to what follows. The index moves to
            // the alef, so that it is not written a second time.
            isJoined = false;
            i = next;
            continue;
        }
        const bool joinsNext = IsLinkableAfter(letter) && IsLinkableBefore(neighbour);
        // 1 for the letter before plus 2 for the letter after is the value of Join. Beh, seen and
        // meem in a row give 2, 3 and 1: initial, medial, final.
        result += LinkChar(letter, static_cast<Join>((isJoined ? 1 : 0) + (joinsNext ? 2 : 0)));
        isJoined = joinsNext;
    }
    return Engine::ToUtf8(result);
}

}  // namespace Tovu::Arabic
