/*
 * Turns text into JSON values and back through nlohmann::json. ParseJson lets a scan of the
 * nesting decide whether the parser runs at all, while RequireJson goes straight to it.
 */
#include "engine/base/Json.h"

#include <nlohmann/json.hpp>

namespace Engine {
namespace {

constexpr int kDeepest = 200;

bool IsTooDeep(std::string_view text) {
    int depth = 0;
    bool isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        // An escaped character is skipped, so the quote in "a\"[" does not end the string and the
        // bracket stays uncounted.
        if (isQuoted && c == '\\') {
            ++i;
        } else if (c == '"') {
            isQuoted = !isQuoted;
        } else if (!isQuoted && (c == '{' || c == '[')) {
            // 200 open brackets pass, the 201st ends the scan.
            if (++depth > kDeepest) return true;
        } else if (!isQuoted && (c == '}' || c == ']')) {
            --depth;
        }
    }
    return false;
}

}  // namespace

Json ParseJson(std::string_view text) {
    return IsTooDeep(text) ? Json(Json::value_t::discarded) : Json::parse(text, nullptr, false);
}

Json RequireJson(std::string_view text) {
    return Json::parse(text);
}

std::string JsonText(const Json& json, int indentation) {
    return json.dump(indentation, ' ', false, Json::error_handler_t::replace);
}

}  // namespace Engine
