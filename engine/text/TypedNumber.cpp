#include "engine/text/TypedNumber.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <charconv>
#include <string_view>

#include "engine/base/NumberText.h"
#include "engine/base/Utf8.h"

namespace Engine {
namespace {

// As printed texts and pages have it, and the key for it on a Japanese keyboard.
constexpr std::u32string_view kMinuses = U"−–‑ー";
// In front of the decimals, in several languages. Japanese keyboards write the end of a sentence or a pause there.
constexpr std::u32string_view kPoints = U",。、｡､٫";
// What Spanish and Portuguese keyboards have in its place.
constexpr std::u32string_view kDegreeSigns = U"º˚";
constexpr std::u32string_view kFigures = U"0123456789";

// Many keyboards have the figures of their own script, or wide letters.
char32_t Plain(char32_t c) {
    const auto figure = u_charDigitValue(static_cast<UChar32>(c));
    if (figure >= 0) return U'0' + static_cast<char32_t>(figure);
    if (c >= U'！' && c <= U'～') c -= U'！' - U'!';
    if (kMinuses.find(c) != kMinuses.npos) return U'-';
    if (kDegreeSigns.find(c) != kDegreeSigns.npos) return U'°';
    return kPoints.find(c) != kPoints.npos ? U'.' : c;
}

// Maps write "33.8688° S" for -33.8688, and satellite receivers "S 33.8688°".
bool IsSouthOrWest(std::u32string_view text) {
    const auto isLetter = [&](std::size_t place) { return text[place] == U'S' || text[place] == U'W'; };
    return text.find_first_of(kFigures) != text.npos &&
           (isLetter(text.find_first_not_of(U' ')) || isLetter(text.find_last_not_of(U' ')));
}

// Encyclopedias write "1°15′" for 1.25. Anything else than one such angle stays as it is.
std::u32string WithDecimals(const std::u32string& text) {
    if (std::ranges::count(text, U'°') != 1 || text.find_first_of(U"′'’´") == text.npos) return text;
    const bool isNegative = text.find(U'-') < text.find_first_of(kFigures);
    double angle = 0;
    double unit = 1;
    std::size_t end = 0;
    for (std::size_t begin = 0; (begin = text.find_first_of(kFigures, end)) != text.npos; unit /= 60) {
        end = std::min(text.find_first_not_of(U"0123456789.", begin), text.size());
        const std::string number = ToUtf8(text.substr(begin, end - begin));
        double value = 0;
        std::from_chars(number.data(), number.data() + number.size(), value);
        angle += value * unit;
    }
    return (isNegative ? U"-" : U"") + ToCodePoints(FormatNumber(angle, "0.######"));
}

}  // namespace

std::u32string TypedNumber(std::u32string text) {
    std::ranges::transform(text, text.begin(), Plain);
    const bool isNegative = IsSouthOrWest(text);
    text = WithDecimals(text);
    std::erase_if(text, [](char32_t c) { return (c < U'0' || c > U'9') && c != U'.' && c != U'-'; });
    if (isNegative && !text.starts_with(U'-')) text.insert(0, 1, U'-');
    return text;
}

}  // namespace Engine
