#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <string_view>

namespace Tovu::Quenvar {

// Whether a text says what an almanac says: the same words and signs, and each time, angle or number equal within one
// or two of its last digit. "7:59" and "8:00" count as a minute apart; seconds may differ.
inline testing::AssertionResult SaysAsPrinted(std::string_view text, std::string_view printed, int tolerance = 1) {
    const auto isNumber = [](char c) { return (c >= '0' && c <= '9') || c == '.' || c == ':'; };
    const auto take = [&](std::string_view& rest, auto isPart) {
        std::size_t size = 0;
        while (size < rest.size() && isPart(rest[size])) ++size;
        const std::string_view part = rest.substr(0, size);
        rest.remove_prefix(size);
        return part;
    };
    // In units of the last digit; a colon parts hours from minutes.
    const auto units = [](std::string_view number) {
        int value = 0;
        int hours = 0;
        for (const char c : number) {
            if (c == ':') {
                hours = value;
                value = 0;
            } else if (c != '.') {
                value = value * 10 + (c - '0');
            }
        }
        return hours * 60 + value;
    };
    std::string_view a = text;
    std::string_view b = printed;
    while (!a.empty() || !b.empty()) {
        const auto isWord = [&](char c) { return !isNumber(c); };
        const bool sameWords = take(a, isWord) == take(b, isWord);
        const int difference = units(take(a, isNumber)) - units(take(b, isNumber));
        const bool areSeconds = b.starts_with('s') || b.starts_with('"');
        if (!sameWords || (!areSeconds && std::abs(difference) > tolerance)) {
            return testing::AssertionFailure() << '"' << text << "\" instead of \"" << printed << '"';
        }
    }
    return testing::AssertionSuccess();
}

}  // namespace Tovu::Quenvar
