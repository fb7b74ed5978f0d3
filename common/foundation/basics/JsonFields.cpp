/*
 * Reads fields from JSON that may be incomplete. A missing field, a wrong type and a node that is
 * no object all count as absent; the required forms turn that into an exception with the caller's
 * name for the field.
 */
#include "common/foundation/basics/JsonFields.h"

#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace Tovu {

const Json& JsonFields::Member(const Json& node, const char* key) {
    // Static, because a reference to it is returned.
    static const Json none;
    const auto found = node.is_object() ? node.find(key) : node.end();
    return found == node.end() ? none : *found;
}

std::string JsonFields::Text(const Json& node, const char* key) {
    const Json& text = Member(node, key);
    return text.is_string() ? text.get<std::string>() : std::string();
}

std::optional<int> JsonFields::Number(const Json& node, const char* key) {
    const Json& number = Member(node, key);
    const double value = number.is_number() ? std::trunc(number.get<double>()) : std::nan("");
    // Written as a negation so that NaN, which fails each comparison, is refused too. 3.9 becomes
    // 3, while 2147483648 is too large and gives nothing.
    if (!(std::abs(value) <= std::numeric_limits<int>::max())) return std::nullopt;
    return static_cast<int>(value);
}

std::string JsonFields::RequiredText(const Json& node, const char* key, const char* name) {
    std::string text = Text(node, key);
    if (text.empty()) throw std::runtime_error(std::string(name) + " is null");
    return text;
}

int JsonFields::RequiredNumber(const Json& node, const char* key, const char* name) {
    const std::optional<int> number = Number(node, key);
    return number ? *number : throw std::runtime_error(std::string(name) + " is null");
}

}  // namespace Tovu
