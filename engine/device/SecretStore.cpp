/*
 * Seals short texts with AES-256 in GCM mode under one key that lies in a file of the persistent
 * folder. The constructor reads that key or makes a new one; Protect and Reveal then only read it.
 * Both use the same layout, nonce, encrypted text, tag, written as hexadecimal digits. An empty
 * key means that nothing can be sealed or read.
 */
#include "engine/device/SecretStore.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <cerrno>
#include <cstring>
#include <memory>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Engine {
namespace {

constexpr int kKeySize = 32;
constexpr int kNonceSize = 12;
constexpr int kTagSize = 16;

using Context = std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)>;

unsigned char* Bytes(std::string& text, std::size_t at = 0) {
    return reinterpret_cast<unsigned char*>(text.data()) + at;
}
const unsigned char* Bytes(const std::string& text, std::size_t at = 0) {
    return reinterpret_cast<const unsigned char*>(text.data()) + at;
}

std::string ToHex(const std::string& bytes) {
    constexpr const char* kDigits = "0123456789abcdef";
    std::string text;
    for (const char c : bytes) {
        text += kDigits[static_cast<unsigned char>(c) >> 4];
        text += kDigits[static_cast<unsigned char>(c) & 15];
    }
    return text;
}

// Takes the lower-case digits that ToHex writes: "2f" gives 2 << 4 | 15, which is 47. Any other
// character in a pair makes the whole result empty, which Reveal then refuses as too short.
std::string FromHex(const std::string& text) {
    const auto value = [](char c) { return c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1; };
    std::string bytes;
    for (std::size_t i = 0; i + 1 < text.size(); i += 2) {
        if (value(text[i]) < 0 || value(text[i + 1]) < 0) return {};
        bytes += static_cast<char>(value(text[i]) << 4 | value(text[i + 1]));
    }
    return bytes;
}

}  // namespace

SecretStore::SecretStore() {
    const std::string path = Files::Join(Global<Folders>().Persistent(), "device-key");
    key_ = Files::Read(path).value_or("");
    // A missing file or one of another size leads to a new key, and what an earlier key sealed
    // cannot be read any more.
    if (key_.size() == kKeySize) return;
    key_.resize(kKeySize);
    // The key counts only once it is written: one that lived in memory alone would make its texts
    // unreadable after a restart.
    if (RAND_bytes(Bytes(key_), kKeySize) == 1 && Files::Write(path, key_, Files::Flush::Wait, Files::Readers::Owner)) {
        return;
    }
    Log::Error(std::string("SecretStore: no key can be kept: ") + std::strerror(errno));
    key_.clear();
}

std::string SecretStore::Protect(const std::string& secret) const {
    if (key_.empty()) return {};
    // The nonce, the secret, and the tag that shows whether it was changed.
    std::string sealed(kNonceSize + secret.size() + kTagSize, '\0');
    const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int size = 0;
    // The order matters: the nonce must be drawn before EncryptInit reads it from sealed, and GCM
    // needs a fresh one for each text under the same key. The tag exists only after EncryptFinal,
    // which itself writes no bytes in this mode, so both may point at the same place.
    const bool isDone =
        RAND_bytes(Bytes(sealed), kNonceSize) == 1 &&
        EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key_), Bytes(sealed)) == 1 &&
        EVP_EncryptUpdate(context.get(), Bytes(sealed, kNonceSize), &size, Bytes(secret),
                          static_cast<int>(secret.size())) == 1 &&
        EVP_EncryptFinal_ex(context.get(), Bytes(sealed, kNonceSize + secret.size()), &size) == 1 &&
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, kTagSize, Bytes(sealed, kNonceSize + secret.size())) ==
            1;
    // A secret of 5 bytes gives 12 + 5 + 16 = 33 bytes, so 66 digits.
    return isDone ? ToHex(sealed) : "";
}

std::optional<std::string> SecretStore::Reveal(const std::string& text) const {
    std::string sealed = FromHex(text);
    // Without this check the subtraction below would wrap around. Exactly 28 bytes are valid: an
    // empty secret.
    if (key_.empty() || sealed.size() < kNonceSize + kTagSize) return std::nullopt;
    std::string secret(sealed.size() - kNonceSize - kTagSize, '\0');
    const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int size = 0;
    unsigned char end = 0;
    // The tag must be set before DecryptFinal, which compares it. Until that succeeds, the bytes
    // in secret are unproven and must not be given out.
    const bool isSound =
        EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key_), Bytes(sealed)) == 1 &&
        EVP_DecryptUpdate(context.get(), Bytes(secret), &size, Bytes(sealed, kNonceSize),
                          static_cast<int>(secret.size())) == 1 &&
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, Bytes(sealed, sealed.size() - kTagSize)) ==
            1 &&
        EVP_DecryptFinal_ex(context.get(), &end, &size) == 1;
    return isSound ? std::optional(secret) : std::nullopt;
}

}  // namespace Engine
