#pragma once

#include <optional>
#include <string>

namespace Tovu {

// Texts that replace those of the application while it runs. Localization asks it first.
class ILocalizationModifier {
public:
    virtual ~ILocalizationModifier() = default;

    // Another tag to show in place of this one.
    virtual std::optional<std::string> MapTag(const std::string& tag, const std::string& table) = 0;
    virtual std::optional<std::string> Localize(const std::string& tag, const std::string& table,
                                                const std::string& language) = 0;
};

}  // namespace Tovu
