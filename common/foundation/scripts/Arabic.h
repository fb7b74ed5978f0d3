#pragma once

#include <string>
#include <string_view>

// Gives Arabic letters the shapes that they take beside each other, and writes lam and alef as one character, for
// whoever draws each character as it is:
//
//   BidiConvert::Instance().Convert(Arabic::LinkText("القمر"))
namespace Tovu::Arabic {

// How a letter holds on to its neighbours.
enum class Position {
    None,
    Before,   // only to the letter before it
    Dual,     // to both
    Causing,  // the tatweel: to both, and keeps its shape
};

// To whom a letter holds on where it stands; the order of the shapes in Unicode.
enum class Join { Isolated, Final, Initial, Medial };

std::string LinkText(std::string_view text);

char32_t LinkChar(char32_t letter, Join join);
char32_t LinkLamAlef(char32_t alef, Join join);
// Back from a shape to its letter, and from the pair to its alef.
char32_t UnlinkChar(char32_t shape);
char32_t UnlinkLamAlef(char32_t shape);

Position GetCharLinkType(char32_t letter);
bool IsLinkableBefore(char32_t letter);
bool IsLinkableAfter(char32_t letter);

bool IsAlefChar(char32_t c);  // one that lam takes in
bool IsLamChar(char32_t c);
bool IsLamAlefChar(char32_t c);
bool IsTransparentChar(char32_t c);  // a vowel sign, past which letters join
bool InLinkRange(char32_t c);
bool InUnlinkRange(char32_t c);

}  // namespace Tovu::Arabic
