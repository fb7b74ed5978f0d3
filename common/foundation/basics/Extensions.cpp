/*
 * Helpers for hashing, changing, comparing, searching and formatting texts. Where letters matter
 * they use ICU with its root locale or plain case folding, so results do not change with the
 * user's language. Nothing is kept between calls but one collator.
 */
#include "common/foundation/basics/Extensions.h"

#include <fmt/format.h>
#include <openssl/sha.h>
#include <unicode/coll.h>
#include <unicode/locid.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <array>
#include <memory>

#include "engine/base/NumberText.h"
#include "engine/base/Utf8.h"
#include "engine/math/Random.h"

namespace Tovu {
namespace {

// Folds each code point to exactly one other, so the length stays the same and "ß" does not become
// "ss".
std::u32string FoldCase(std::string_view text) {
    std::u32string folded = Engine::ToCodePoints(text);
    for (char32_t& c : folded) {
        c = static_cast<char32_t>(u_foldCase(static_cast<UChar32>(c), U_FOLD_CASE_DEFAULT));
    }
    return folded;
}

}  // namespace

std::string Sha256Hash(std::string_view text) {
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    SHA256(reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest.data());
    std::string hex;
    for (const unsigned char byte : digest) {
        hex += "0123456789abcdef"[byte >> 4];
        hex += "0123456789abcdef"[byte & 15];
    }
    return hex;
}

std::string Replace(std::string text, std::string_view what, std::string_view with) {
    // Goes on behind the inserted text, so "a" replaced by "aa" is not found again in its own
    // replacement.
    for (std::size_t at = text.find(what); at != text.npos; at = text.find(what, at + with.size())) {
        text.replace(at, what.size(), with);
    }
    return text;
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    while (true) {
        const std::size_t end = text.find(separator);
        parts.emplace_back(text.substr(0, end));
        // The rest behind the last separator is a part too, even when empty: "a/" gives "a" and
        // "", and an empty text gives one empty part.
        if (end == text.npos) return parts;
        text.remove_prefix(end + 1);
    }
}

std::string InCapitals(std::string_view text) {
    const icu::StringPiece bytes(text.data(), static_cast<std::int32_t>(text.size()));
    std::string capitals;
    return icu::UnicodeString::fromUTF8(bytes).toUpper(icu::Locale::getRoot()).toUTF8String(capitals);
}

int CompareInvariant(std::string_view a, std::string_view b) {
    UErrorCode error = U_ZERO_ERROR;
    static const std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(icu::Locale::getRoot(), error));
    // Without a collator the bytes decide the order.
    return collator ? collator->compareUTF8(a, b, error) : a.compare(b);
}

bool SearchFunction(std::string_view text, std::string_view search) {
    const std::u32string words = FoldCase(text);
    const std::u32string wanted = FoldCase(search);
    for (std::size_t at = words.find(wanted); at != words.npos; at = words.find(wanted, at + 1)) {
        // Only a match at the start or behind white space counts: "moon" is found in "New Moon",
        // "oon" is not. An empty search matches at 0 and so finds everything.
        if (at == 0 || u_isUWhiteSpace(static_cast<UChar32>(words[at - 1]))) return true;
    }
    return false;
}

std::string GetSizeString(std::int64_t size) {
    constexpr std::array names{"b", "kb", "mb", "gb", "tb"};
    size = std::max<std::int64_t>(size, 0);
    std::size_t unit = 0;
    while (unit + 1 < names.size() && size >> (10 * unit) > 1024) ++unit;
    // Shifts to one unit below and divides the last step, which keeps the fraction: 1536 is 1536 /
    // 1024 = 1.5 kb. Exactly 1024 still counts as bytes.
    const double value = unit == 0 ? static_cast<double>(size) : static_cast<double>(size >> (10 * (unit - 1))) / 1024;
    return Engine::FormatNumber(value, "0.0") + " " + names[unit];
}

std::string NewGuid() {
    Engine::Random random;
    std::string guid;
    for (int i = 0; i < 16; ++i) {
        int byte = random.Next(256);
        if (i == 6) byte = (byte & 0x0F) | 0x40;  // says that it is a random one
        // The top two bits become 10, the variant of standard UUIDs: 0xFF turns into 0xBF.
        if (i == 8) byte = (byte & 0x3F) | 0x80;
        if (i == 4 || i == 6 || i == 8 || i == 10) guid += '-';
        guid += fmt::format("{:02x}", byte);
    }
    return guid;
}

}  // namespace Tovu
