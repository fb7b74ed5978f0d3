// Writes the tables of Bidi_Class and of the paired brackets, as the system's Unicode data has them:
//   compile_scripts resources

#include <unicode/uchar.h>

#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <string>

#include "common/foundation/scripts/BidiClass.h"

namespace {

using enum Tovu::BidiClass;

// In the order of UCharDirection.
constexpr Tovu::BidiClass kClasses[] = {L,   R,  EN,  ES,  ET,  AN,  CS, B,   S,   WS,  ON, LRE,
                                        LRO, AL, RLE, RLO, PDF, NSM, BN, FSI, LRI, RLI, PDI};
// The array is indexed by u_charDirection, so its length must match; the order of the entries is
// not checked here.
static_assert(std::size(kClasses) == U_POP_DIRECTIONAL_ISOLATE + 1);

// Run-length coding in five-byte records: the first code point of a run, lowest byte first, then
// its class, which holds until the next record. U+0009 differs from the controls before it, so the
// second record starts with 09 00 00 00.
std::string Classes() {
    std::string records;
    for (UChar32 c = 0; c <= UCHAR_MAX_VALUE; ++c) {
        const char type = static_cast<char>(kClasses[u_charDirection(c)]);
        // The last byte written is the class of the current run.
        if (!records.empty() && records.back() == type) continue;
        for (int i = 0; i < 4; ++i) records += static_cast<char>(c >> (8 * i));
        records += type;
    }
    return records;
}

// Three bytes per bracket: itself, its partner and its type, so "(" gives "(", ")" and Opening.
// Stopping at 128 lets each character fit one byte.
std::string Brackets() {
    std::string records;
    for (UChar32 c = 0; c < 128; ++c) {
        const int type = u_getIntPropertyValue(c, UCHAR_BIDI_PAIRED_BRACKET_TYPE);
        if (type == U_BPT_NONE) continue;
        const auto bracket = type == U_BPT_OPEN ? Tovu::BracketType::Opening : Tovu::BracketType::Closing;
        records += {static_cast<char>(c), static_cast<char>(u_getBidiPairedBracket(c)), static_cast<char>(bracket)};
    }
    return records;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "compile_scripts <resources>\n";
        return 1;
    }
    const std::filesystem::path folder = arguments[1];
    // Binary mode matters because record bytes can equal a line feed, which text mode may expand.
    std::ofstream(folder / "unicodesym.txt", std::ios::binary) << Classes();
    std::ofstream(folder / "unicodebra.txt", std::ios::binary) << Brackets();
}
