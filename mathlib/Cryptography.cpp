/*
 * Reduces a UTF-8 text to ASCII, hashes that with OpenSSL and writes the digest in hexadecimal.
 */
#include "mathlib/Cryptography.h"

#include <fmt/ranges.h>
#include <openssl/evp.h>

#include <stdexcept>

namespace Tovu::MathLib::Cryptography {

std::string MD5Hash(std::string_view text) {
    std::string ascii;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        // Bytes from 0x80 to 0xBF continue a character and add nothing, so a character of two
        // bytes gives one question mark.
        if (byte < 0x80) {
            ascii += c;
        } else if (byte >= 0xC0) {  // the first byte of a character
            ascii += byte < 0xF0 ? "?" : "??";
        }
    }
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(ascii.data(), ascii.size(), digest, &size, EVP_md5(), nullptr)) {
        throw std::runtime_error("MD5 is not available");
    }
    return fmt::format("{:02x}", fmt::join(digest, digest + size, ""));
}

}  // namespace Tovu::MathLib::Cryptography
