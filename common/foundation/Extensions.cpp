/*
 * Hashes a text with OpenSSL and writes each byte of the digest as two digits, the high half
 * first: 0xAF becomes "af".
 */
#include "common/foundation/Extensions.h"

#include <openssl/sha.h>

#include <array>

namespace Tovu {

std::string Sha256Hash(std::string_view text) {
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    SHA256(reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest.data());
    std::string hex;
    for (const unsigned char byte : digest) {
        hex += "0123456789abcdef"[byte >> 4];
        hex += "0123456789abcdef"[byte & 15];
    }
    return hex;
}

}  // namespace Tovu
