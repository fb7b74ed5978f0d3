/*
 * Two byte tables become lookups: rising starts of ranges, searched by halving, for the classes,
 * and an array indexed by the character for the brackets. The constructors fill them and nothing
 * changes them afterwards. The functions for a whole text ask about one character after another,
 * so their results have an entry for each.
 */
#include "common/foundation/scripts/BidiMaps.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace Tovu {
namespace {

void CheckSize(std::string_view records, std::size_t size, const char* name) {
    if (records.empty() || records.size() % size != 0) {
        throw std::runtime_error(fmt::format("{}: {} bytes are no whole records", name, records.size()));
    }
}

}  // namespace

BidiCharmap::BidiCharmap(std::string_view records) {
    constexpr std::size_t kRecord = 5;
    CheckSize(records, kRecord, "BidiCharmap");
    for (std::size_t at = 0; at < records.size(); at += kRecord) {
        char32_t start = 0;
        // The bytes D0 05 00 00 give 0x05D0. Where char is signed, a byte above 127 would without
        // the cast be widened as a negative number and set all higher bits.
        for (std::size_t i = 4; i-- > 0;) start = start << 8 | static_cast<unsigned char>(records[at + i]);
        // The search in GetMappedChar needs rising starts, so a repeated one is refused too.
        if (!starts_.empty() && start <= starts_.back()) throw std::runtime_error("BidiCharmap: ranges out of order");
        starts_.push_back(start);
        classes_.push_back(static_cast<BidiClass>(records[at + 4]));
    }
}

BidiClass BidiCharmap::GetMappedChar(char32_t code) const {
    // This finds the first range that begins after the code; the one before it holds the code.
    // With starts 0, 65 and 91, code 70 finds index 2 and takes class 1.
    const auto range = std::ranges::upper_bound(starts_, code);
    if (range == starts_.begin()) return BidiClass::L;
    return classes_[static_cast<std::size_t>(range - starts_.begin()) - 1];
}

std::vector<BidiClass> BidiCharmap::GetCodes(std::u32string_view text) const {
    constexpr char32_t kFirstSurrogate = 0xD800;
    std::vector<BidiClass> codes;
    for (const char32_t code : text) codes.push_back(GetMappedChar(code > 0xFFFF ? kFirstSurrogate : code));
    return codes;
}

BidiBracketMap::BidiBracketMap(std::string_view records) {
    constexpr std::size_t kRecord = 3;
    CheckSize(records, kRecord, "BidiBracketMap");
    // Bytes from 128 on become '?', so the index stays within the 128 entries.
    const auto ascii = [](char c) { return static_cast<std::size_t>(static_cast<unsigned char>(c) < 128 ? c : '?'); };
    for (std::size_t at = 0; at < records.size(); at += kRecord) {
        brackets_[ascii(records[at])] = {static_cast<BracketType>(records[at + 2]),
                                         static_cast<char32_t>(ascii(records[at + 1]))};
    }
}

BracketType BidiBracketMap::GetBracketType(char32_t character) const {
    return character < brackets_.size() ? brackets_[character].type : BracketType::None;
}

char32_t BidiBracketMap::GetPairedBracket(char32_t character) const {
    return character < brackets_.size() ? brackets_[character].partner : 0;
}

std::vector<BracketType> BidiBracketMap::GetBracketTypes(std::u32string_view text) const {
    std::vector<BracketType> types;
    for (const char32_t c : text) types.push_back(GetBracketType(c));
    return types;
}

std::vector<char32_t> BidiBracketMap::GetBracketValues(std::u32string_view text) const {
    std::vector<char32_t> values;
    for (const char32_t c : text) {
        // BracketPairResolver compares these values for equality, so ')' has to come out as '('.
        values.push_back(GetBracketType(c) == BracketType::Closing ? GetPairedBracket(c) : c);
    }
    return values;
}

}  // namespace Tovu
