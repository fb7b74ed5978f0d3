/*
 * Turns versions into text and back, with -1 marking a number that is not there; ToString() stops
 * at the first such number after the major one.
 */
#include "common/foundation/startup/Version.h"

#include <charconv>

namespace Tovu {

std::string Version::ToString() const {
    std::string text = std::to_string(numbers[0]);
    for (std::size_t i = 1; i < numbers.size() && numbers[i] >= 0; ++i) text += "." + std::to_string(numbers[i]);
    return text;
}

std::optional<Version> Version::Parse(std::string_view text) {
    Version version{{-1, -1, -1, -1}};
    const char* next = text.data();
    const char* const end = next + text.size();
    for (int& number : version.numbers) {
        const auto [stop, error] = std::from_chars(next, end, number);
        if (error != std::errc() || number < 0) return std::nullopt;
        // The text may end after the second number at the earliest: "1" still has -1 as its minor
        // number and is refused. "1." fails at the next number, and "1.2.3.4.5" leaves the loop
        // with text remaining.
        if (stop == end) return version.Minor() >= 0 ? std::optional(version) : std::nullopt;
        if (*stop != '.') return std::nullopt;
        next = stop + 1;
    }
    return std::nullopt;
}

}  // namespace Tovu
