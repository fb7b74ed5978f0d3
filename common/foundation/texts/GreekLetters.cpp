/*
 * Replaces Greek letters by their localized names and turns raised digits into plain ones, or
 * plain ones into raised. The texts are taken apart into code points first, because these
 * characters have several bytes in UTF-8. The names and the raised digits are found by position in
 * two tables, so the order of both must stay.
 */
#include "common/foundation/texts/GreekLetters.h"

#include <array>

#include "common/foundation/texts/Localization.h"
#include "engine/base/Utf8.h"

namespace Tovu {
namespace {

// The letters up to omega follow without a gap, so the distance from alpha is the index in kNames:
// beta is 1.
constexpr char32_t kAlpha = U'α';
// From alpha to omega, with both forms of the sigma.
constexpr std::array kNames{"Alpha", "Beta",   "Gamma",   "Delta", "Epsilon", "Zeta",    "Eta",  "Theta", "Iota",
                            "Kappa", "Lambda", "Mu",      "Nu",    "Xi",      "Omicron", "Pi",   "Rho",   "Sigma",
                            "Sigma", "Tau",    "Upsilon", "Phi",   "Chi",     "Psi",     "Omega"};
// The place in the string is the digit's value; a subtraction would not do, as the code points of
// these digits are not in one row.
constexpr std::u32string_view kSuperscripts = U"⁰¹²³⁴⁵⁶⁷⁸⁹";

std::string GreekName(char32_t letter) {
    // The index is not checked, so the letter must have passed IsGreek.
    return Localization::Localize(kNames[letter - kAlpha], "name");
}

}  // namespace

bool IsGreek(char32_t c) {
    return c >= kAlpha && c < kAlpha + kNames.size();
}

bool IsSuperscript(char32_t c) {
    return kSuperscripts.find(c) != kSuperscripts.npos;
}

std::string LocalizeGreek(std::string_view text) {
    std::string result;
    for (const char32_t c : Engine::ToCodePoints(text)) {
        if (IsGreek(c)) {
            result += GreekName(c);
        } else {
            Engine::AppendUtf8(result, c);
        }
    }
    return result;
}

std::string LocalizeGreekAndSuperscript(std::string_view text) {
    std::u32string characters = Engine::ToCodePoints(text);
    if (characters.size() > 1 && IsSuperscript(characters[1])) {
        // Done before the name goes in, while the digit is still at index 1. It does not depend on
        // a Greek letter in front: "x²" becomes "x2".
        characters[1] = U'0' + static_cast<char32_t>(kSuperscripts.find(characters[1]));
    }
    if (characters.empty() || !IsGreek(characters[0])) return Engine::ToUtf8(characters);
    return GreekName(characters[0]) + Engine::ToUtf8(std::u32string_view(characters).substr(1));
}

std::string ConvertToSuperscript(int value) {
    std::string text;
    for (const char c : std::to_string(value)) {
        // The minus sign has no place in the table and is handled apart: -12 becomes "⁻¹²".
        Engine::AppendUtf8(text, c == '-' ? U'⁻' : kSuperscripts[static_cast<std::size_t>(c - '0')]);
    }
    return text;
}

}  // namespace Tovu
