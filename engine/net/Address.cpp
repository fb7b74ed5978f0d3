/*
 * Builds and takes apart the texts of web and file addresses. Escaping is done here byte by byte,
 * while splitting an address into its parts is left to libcurl through Parts. AddFileScheme and
 * FilePath are counterparts: one escapes what would end or change a path, the other decodes it
 * again.
 */
#include "engine/net/Address.h"

#include <curl/curl.h>

#include <memory>

namespace Engine::Address {
namespace {

bool IsAlphanumeric(char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

bool IsHexDigit(char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'f') || (c >= 'A' && c <= 'F');
}

void AppendEscaped(std::string& text, char c) {
    constexpr char kDigits[] = "0123456789ABCDEF";
    // Bytes from 128 up may be negative as char and would give a wrong index below. In UTF-8 "é"
    // is two bytes and becomes %C3%A9.
    const auto byte = static_cast<unsigned char>(c);
    text += '%';
    text += kDigits[byte >> 4];
    text += kDigits[byte & 15];
}

class Parts {
public:
    // The result is not looked at: when libcurl cannot parse the text, the handle stays empty and
    // Get finds no part in it.
    explicit Parts(const std::string& address) { curl_url_set(url_.get(), CURLUPART_URL, address.c_str(), 0); }

    // Empty for one that is not there.
    std::string Get(CURLUPart part, unsigned flags = 0) const {
        char* text = nullptr;
        const bool found = curl_url_get(url_.get(), part, &text, flags) == CURLUE_OK;
        std::string result = found ? text : "";
        // libcurl allocates the text and the caller has to free it, after the copy is made.
        curl_free(text);
        return result;
    }

private:
    std::unique_ptr<CURLU, void (*)(CURLU*)> url_{curl_url(), curl_url_cleanup};
};

}  // namespace

std::string EscapeValue(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        if (IsAlphanumeric(c) || c == '-' || c == '.' || c == '_' || c == '~') {
            escaped += c;
        } else {
            AppendEscaped(escaped, c);
        }
    }
    return escaped;
}

std::string EscapeUnsafe(std::string_view address) {
    // The host is left alone: its other letters have an encoding of their own.
    const std::size_t scheme = address.find("://");
    // The search starts behind "://", whose slashes would otherwise pass for the path. Without a
    // scheme the whole text counts as path.
    const std::size_t path = scheme == address.npos ? 0 : address.find_first_of("/?#", scheme + 3);
    if (path == address.npos) return std::string(address);
    std::string escaped(address.substr(0, path));
    for (std::size_t i = path; i < address.size(); ++i) {
        const char c = address[i];
        // "a%20b" stays as it is, but the lone sign in "50%" becomes %25.
        const bool isEscape =
            c == '%' && i + 2 < address.size() && IsHexDigit(address[i + 1]) && IsHexDigit(address[i + 2]);
        if (isEscape || IsAlphanumeric(c) ||
            std::string_view("-._~!$&'()*+,;=:@/?#").find(c) != std::string_view::npos) {
            escaped += c;
        } else {
            AppendEscaped(escaped, c);
        }
    }
    return escaped;
}

std::string Authority(const std::string& address) {
    const Parts parts(address);
    // With https, port 443 is left out and 8443 is kept.
    const std::string port = parts.Get(CURLUPART_PORT, CURLU_NO_DEFAULT_PORT);
    return parts.Get(CURLUPART_HOST) + (port.empty() ? "" : ":" + port);
}

std::string FilePath(const std::string& address) {
    const Parts parts(address);
    return parts.Get(CURLUPART_SCHEME) == "file" ? parts.Get(CURLUPART_PATH, CURLU_URLDECODE) : "";
}

std::string AddFileScheme(std::string_view path) {
    // An address is returned unchanged, so a second call does not escape it twice.
    if (path.starts_with("file:") || path.starts_with("jar:file:")) return std::string(path);
    std::string address = "file://";
    for (const char c : path) {
        // In a name these are letters like others.
        if (c == '%' || c == '?' || c == '#') {
            AppendEscaped(address, c);
        } else {
            address += c;
        }
    }
    return address;
}

}  // namespace Engine::Address
