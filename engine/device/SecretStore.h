#pragma once

#include <optional>
#include <string>

namespace Engine {

// Protects small secrets, so that they may lie among other stored texts. Only this device can read them again:
// Global<SecretStore>(). A phone keeps the key in its hardware; here it is a file for the owner only.
class SecretStore {
public:
    SecretStore();

    // A text of letters and digits; empty when there is no key.
    std::string Protect(const std::string& secret) const;
    // Nothing for a text that another device protected, or that was changed.
    std::optional<std::string> Reveal(const std::string& text) const;

private:
    std::string key_;
};

}  // namespace Engine
