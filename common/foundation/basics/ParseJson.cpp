/*
 * Counts the open brackets of a text in one pass before the parser sees it, and gives both
 * refusals, too deep and malformed, the same discarded value.
 */
#include "common/foundation/basics/ParseJson.h"

#include <nlohmann/json.hpp>

namespace Tovu {
namespace {

constexpr int kDeepest = 200;

bool IsTooDeep(std::string_view text) {
    int depth = 0;
    bool isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (isQuoted && c == '\\') {
            // The character after a backslash is skipped, or an escaped quote would end the string
            // and its brackets would count.
            ++i;
        } else if (c == '"') {
            isQuoted = !isQuoted;
        } else if (!isQuoted && (c == '{' || c == '[')) {
            if (++depth > kDeepest) return true;
        } else if (!isQuoted && (c == '}' || c == ']')) {
            --depth;
        }
    }
    return false;
}

}  // namespace

nlohmann::ordered_json ParseJson(std::string_view text) {
    using Json = nlohmann::ordered_json;
    return IsTooDeep(text) ? Json(Json::value_t::discarded) : Json::parse(text, nullptr, false);
}

}  // namespace Tovu
