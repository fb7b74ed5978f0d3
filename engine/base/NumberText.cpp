/*
 * Writes doubles as decimal text, independent of the locale because std::to_chars is. The pattern
 * version takes 15 significant digits from a Decimal, rounds them as text and then lays them out
 * place by place. Rounding digits instead of the binary value makes halves come out as a reader
 * expects.
 */
#include "engine/base/NumberText.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

namespace Engine {
namespace {

std::string Write(double value, std::chars_format format, int precision) {
    // The longest text has 22 characters, such as -1.23456789012345e-300, so the conversion cannot
    // run out of room.
    std::array<char, 32> text;
    return {text.data(), std::to_chars(text.begin(), text.end(), value, format, precision).ptr};
}

// The digits of 0.d1 d2 d3... * 10^exponent.
struct Decimal {
    std::string digits;
    int exponent = 0;

    explicit Decimal(double value) {
        // 1.005 is stored slightly below its name, but 15 digits give 1.00500000000000, which
        // rounds to 1.01.
        const std::string text = Write(value, std::chars_format::scientific, 14);  // d.dddddddddddddde+xx
        const std::size_t e = text.find('e');
        digits = text[0] + text.substr(2, e - 2);
        // from_chars accepts a minus but no plus.
        const std::size_t sign = text[e + 1] == '+' ? 1 : 0;
        std::from_chars(text.data() + e + 1 + sign, text.data() + text.size(), exponent);
        ++exponent;
    }

    void RoundTo(int decimals) {
        // How many digits stay. For 0.06 with one decimal it is 0: the 6 rounds up, no digit is
        // left, and the insertion below makes it 0.1. Below 0 the value is less than half a unit
        // and becomes zero.
        const int kept = exponent + decimals;
        if (kept >= static_cast<int>(digits.size())) return;
        const bool up = kept >= 0 && digits[static_cast<std::size_t>(kept)] >= '5';
        digits.resize(static_cast<std::size_t>(std::max(kept, 0)));
        if (!up) return;
        for (std::size_t i = digits.size(); i-- > 0;) {
            if (digits[i] != '9') {
                ++digits[i];
                return;
            }
            digits[i] = '0';
        }
        // All were nines: 9.996 with two decimals went from 999 to 000 and becomes 1000, with the
        // point one place further right.
        digits.insert(0, 1, '1');
        ++exponent;
    }

    // At a place of the number: 0 is the first one after the point, -1 the last one before it.
    char Digit(int place) const {
        const int i = place + exponent;
        return i >= 0 && i < static_cast<int>(digits.size()) ? digits[static_cast<std::size_t>(i)] : '0';
    }
};

}  // namespace

std::string FormatNumber(double value) {
    return Write(value == 0 ? 0 : value, std::chars_format::general, 15);
}

std::string FormatNumber(double value, std::string_view pattern) {
    if (!std::isfinite(value)) return FormatNumber(value);
    const std::size_t point = std::min(pattern.find('.'), pattern.size());
    const std::string_view decimals = pattern.substr(std::min(point + 1, pattern.size()));
    const auto least = std::count(decimals.begin(), decimals.end(), '0');

    Decimal number(std::abs(value));
    number.RoundTo(static_cast<int>(decimals.size()));
    std::string text;
    // Starts at the wider of pattern and number: 5 with "00" begins one place before its first
    // digit, and Digit fills in a 0.
    for (int place = -std::max(static_cast<int>(point), number.exponent); place < 0; ++place) {
        text += number.Digit(place);
    }
    if (!decimals.empty()) text += '.';
    for (int place = 0; place < static_cast<int>(decimals.size()); ++place) text += number.Digit(place);
    // Only as many zeros may go as the pattern has places without a 0: 12.50 with "0.##" loses
    // one, 12.00 loses both and then its point.
    for (auto spare = static_cast<std::ptrdiff_t>(decimals.size()) - least; spare > 0 && text.back() == '0'; --spare) {
        text.pop_back();
    }
    if (text.back() == '.') text.pop_back();
    const bool isZero = text.find_first_not_of("0.") == text.npos;
    return value < 0 && !isZero ? "-" + text : text;
}

}  // namespace Engine
