/*
 * Turns a finished answer into what a person can read: Error gives a short message, or nothing
 * when all went well, and Text gives the body as UTF-8. Text takes the encoding from the
 * Content-Type header by way of CharsetOf and lets ICU convert. Where that fails, the bytes of the
 * body are handed on as they came.
 */
#include <unicode/ucnv.h>

#include <algorithm>
#include <string_view>

#include "engine/net/HttpClient.h"

namespace Engine {
namespace {

struct Reason {
    int status;
    const char* phrase;
};

// Newer protocols send the number alone.
constexpr Reason kReasons[] = {{400, "Bad Request"},
                               {401, "Unauthorized"},
                               {402, "Payment Required"},
                               {403, "Forbidden"},
                               {404, "Not Found"},
                               {405, "Method Not Allowed"},
                               {406, "Not Acceptable"},
                               {407, "Proxy Authentication Required"},
                               {408, "Request Timeout"},
                               {409, "Conflict"},
                               {410, "Gone"},
                               {411, "Length Required"},
                               {412, "Precondition Failed"},
                               {413, "Payload Too Large"},
                               {414, "URI Too Long"},
                               {415, "Unsupported Media Type"},
                               {416, "Range Not Satisfiable"},
                               {417, "Expectation Failed"},
                               {422, "Unprocessable Entity"},
                               {426, "Upgrade Required"},
                               {428, "Precondition Required"},
                               {429, "Too Many Requests"},
                               {431, "Request Header Fields Too Large"},
                               {451, "Unavailable For Legal Reasons"},
                               {500, "Internal Server Error"},
                               {501, "Not Implemented"},
                               {502, "Bad Gateway"},
                               {503, "Service Unavailable"},
                               {504, "Gateway Timeout"},
                               {505, "HTTP Version Not Supported"}};

// Takes its own copy, to put it in lower case. `Text/HTML; Charset="ISO-8859-1"` gives iso-8859-1.
std::string CharsetOf(std::string type) {
    std::ranges::transform(type, type.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    const std::size_t at = type.find("charset=");
    // Without a charset the body counts as UTF-8, and Text does not convert it.
    if (at == type.npos) return "utf-8";
    std::string charset = type.substr(at + 8);
    // Without a semicolon find gives npos, and substr then keeps the whole rest.
    charset = charset.substr(0, charset.find(';'));
    std::erase_if(charset, [](char c) { return c == '"' || c == '\'' || c == ' '; });
    return charset;
}

}  // namespace

std::string HttpAnswer::Error() const {
    // A failure of the network goes before any status.
    if (!networkError.empty()) return networkError;
    if (status < 400) return {};
    const auto reason = std::ranges::find(kReasons, status, &Reason::status);
    // 404 gives "404 Not Found"; a status that is not in the table, such as 418, gives the number
    // alone.
    return std::to_string(status) + (reason == std::end(kReasons) ? "" : std::string(" ") + reason->phrase);
}

std::string HttpAnswer::Text() const {
    const std::string charset = CharsetOf(headers.Get("Content-Type"));
    if (charset != "utf-8" && charset != "utf8") {
        UErrorCode error = U_ZERO_ERROR;
        const auto length = static_cast<int32_t>(body.size());
        // With no room for output this call only measures, so the overflow error is the expected
        // outcome. Anything else, such as an encoding unknown to ICU, leads to the unconverted
        // body below.
        const int32_t needed = ucnv_convert("UTF-8", charset.c_str(), nullptr, 0, body.data(), length, &error);
        if (error == U_BUFFER_OVERFLOW_ERROR) {
            // ICU functions do nothing when they are handed an error that is already set, so the
            // second call needs a fresh one.
            error = U_ZERO_ERROR;
            // One byte more than needed, for the closing zero that ICU writes; the resize cuts it
            // off again.
            std::string text(static_cast<std::size_t>(needed) + 1, '\0');
            ucnv_convert("UTF-8", charset.c_str(), text.data(), needed + 1, body.data(), length, &error);
            text.resize(static_cast<std::size_t>(needed));
            if (U_SUCCESS(error)) return text;
        }
    }
    // The three bytes are the UTF-8 byte order mark, which is no part of the text and would
    // trouble a parser.
    return body.starts_with("\xEF\xBB\xBF") ? body.substr(3) : body;
}

}  // namespace Engine
