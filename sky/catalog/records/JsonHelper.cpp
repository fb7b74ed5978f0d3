/*
 * Reads values of uncertain kind out of JSON and answers with an empty optional instead of
 * throwing when they do not fit. Member makes lookups safe to chain, since a missing key yields a
 * null that the readers refuse. Numbers written as text go through NumberOf, which strips what
 * surrounds the digits, copies the digits into a plain form and leaves the conversion to
 * from_chars. GetLong keeps apart from that path, because it must not pass through a double.
 */
#include "sky/catalog/records/JsonHelper.h"

#include <charconv>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "engine/base/Log.h"

namespace Tovu::Sky::JsonHelper {
namespace {

constexpr std::string_view kBlanks = " \t\n\v\f\r";

// Leaves the text untouched when the prefix does not match, so the caller can try the next one.
bool Take(std::string_view& text, std::string_view prefix) {
    if (!text.starts_with(prefix)) return false;
    text.remove_prefix(prefix.size());
    return true;
}

template <class Number>
std::optional<Number> FromChars(std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Anything left over after the number is a failure, as is a value out of range.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

// What may stand on either side of the digits. Sign, parenthesis and currency come once at most.
struct Surroundings {
    bool hasSign = false;
    bool isNegative = false;
    bool isParenthesised = false;
    bool hasCurrency = false;

    // Runs once before the digits and once after them on the same object, so a sign in front rules
    // out one behind: "5-" is -5, but "-5-" is left with a rest that NumberOf rejects.
    void Read(std::string_view& text, bool before) {
        while (!text.empty()) {
            if (kBlanks.find(text.front()) != kBlanks.npos) {
                text.remove_prefix(1);
            } else if (!hasSign && (text.front() == '-' || text.front() == '+')) {
                hasSign = true;
                isNegative = text.front() == '-';
                text.remove_prefix(1);
            } else if (before && !hasSign && Take(text, "(")) {
                // A parenthesis uses up the sign, so "(-5)" is no number. The flag stays set until
                // the closing one is found.
                hasSign = isNegative = isParenthesised = true;
            } else if (!before && isParenthesised && Take(text, ")")) {
                isParenthesised = false;
            } else if (!hasCurrency && Take(text, "¤")) {
                hasCurrency = true;
            } else {
                return;
            }
        }
    }
};

// Takes "(1,234.50)" apart like this: Read removes the parenthesis and notes the minus, the loop
// collects 1234.50 without the comma, Read removes the closing parenthesis, and the result is
// -1234.5.
std::optional<double> NumberOf(std::string_view text) {
    const auto isDigit = [&](std::size_t i) { return i < text.size() && text[i] >= '0' && text[i] <= '9'; };
    Surroundings around;
    around.Read(text, true);

    std::string plain;
    std::size_t i = 0;
    bool hasPoint = false;
    bool hasDigits = false;
    for (; i < text.size(); ++i) {
        if (isDigit(i)) {
            hasDigits = true;
        } else if (text[i] == '.' && !hasPoint) {
            // Commas are dropped wherever they follow a digit before the point, without counting
            // groups: "1,2" reads as 12.
            hasPoint = true;
        } else if (text[i] == ',' && hasDigits && !hasPoint) {
            continue;
        } else {
            break;
        }
        plain += text[i];
    }
    if (!hasDigits) return std::nullopt;
    if (i < text.size() && (text[i] == 'e' || text[i] == 'E')) {
        const bool hasSign = i + 1 < text.size() && (text[i + 1] == '-' || text[i + 1] == '+');
        std::size_t digits = i + 1 + hasSign;
        // An e without digits after it is not consumed, so it stays in the text and "5e" fails
        // below.
        if (isDigit(digits)) {
            plain += hasSign && text[i + 1] == '-' ? "e-" : "e";
            for (; isDigit(digits); ++digits) plain += text[digits];
            i = digits;
        }
    }
    text.remove_prefix(i);
    around.Read(text, false);
    // Also refuses a parenthesis that was never closed.
    if (!text.empty() || around.isParenthesised) return std::nullopt;

    const std::optional<double> number = FromChars<double>(plain);
    return number && around.isNegative ? -*number : number;
}

// The bounds lie one beyond those of the type, as the fraction is cut off: -2147483648.9 still
// fits. Written as a negated test so that NaN, which fails every comparison, is refused before the
// cast, which would be undefined for it.
std::optional<std::int32_t> Truncated(double number) {
    if (!(number > -2147483649.0 && number < 2147483648.0)) return std::nullopt;
    return static_cast<std::int32_t>(number);
}

}  // namespace

// The result refers into the node or to a shared null, so it must not outlive the node.
const Json& Member(const Json& node, std::string_view key) {
    static const Json none;
    if (!node.is_object()) return none;
    const auto found = node.find(std::string(key));
    return found == node.end() ? none : *found;
}

std::optional<std::int32_t> ParseInt(const Json& node) {
    if (node.is_number()) return Truncated(node.get<double>());
    if (!node.is_string()) return std::nullopt;
    const std::optional<double> number = NumberOf(node.get_ref<const std::string&>());
    // "1.5e3" is whole and gives 1500; "12.5" gives nothing, though the JSON number 12.5 gives 12.
    return number && *number == std::trunc(*number) ? Truncated(*number) : std::nullopt;
}

std::optional<double> ParseDouble(const Json& node) {
    if (node.is_number()) return node.get<double>();
    if (node.is_string()) return NumberOf(node.get_ref<const std::string&>());
    return std::nullopt;
}

std::optional<std::string> ParseString(const Json& node) {
    if (!node.is_string()) return std::nullopt;
    return node.get<std::string>();
}

std::optional<std::int64_t> GetLong(const Json& value) {
    // Must come before the next test, which also accepts unsigned numbers and would let one above
    // the signed range wrap around.
    if (value.is_number_unsigned() && value.get<std::uint64_t>() > std::numeric_limits<std::int64_t>::max())
        return std::nullopt;
    if (value.is_number_integer()) return value.get<std::int64_t>();
    if (!value.is_string()) return std::nullopt;
    std::string_view text = value.get_ref<const std::string&>();
    // For a text of blanks alone the search finds nothing, and the minimum turns that into
    // removing everything.
    text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
    text = text.substr(0, text.find_last_not_of(kBlanks) + 1);
    // from_chars takes a minus but no plus. Without the second test "+-5" would pass as -5.
    if (text.starts_with("+") && !text.starts_with("+-")) text.remove_prefix(1);
    return FromChars<std::int64_t>(text);
}

std::optional<std::int64_t> GetLong(const Json& dictionary, std::string_view key) {
    return GetLong(Member(dictionary, key));
}

std::optional<double> GetDouble(const Json& dictionary, std::string_view key) {
    return ParseDouble(Member(dictionary, key));
}

// Only an absent text becomes null; an empty one stays an empty string.
Json StringNode(const std::optional<std::string>& text) {
    return text ? Json(*text) : Json();
}

std::optional<Json> ParseToJsonTree(std::string_view text) {
    try {
        return RequireJson(text);
    } catch (const Json::exception& error) {
        Engine::Log::Error(std::string("JsonHelper.ParseToJsonTree: string parsing error: ") + error.what());
        return std::nullopt;
    }
}

}  // namespace Tovu::Sky::JsonHelper
