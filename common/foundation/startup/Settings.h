#pragma once

#include <map>
#include <string>
#include <string_view>

namespace Tovu {

// Addresses, names and keys that differ between installations: Global<Settings>().
//
// They ship in "settings.json".
class Settings {
public:
    Settings();
    // What no repository should hold is in "settings.private.json" beside it, which wins. Only the application itself
    // reads that: tests depend on nobody's own settings.
    void ReadPrivate() { Read("settings.private.json"); }

    // The fallback also for an empty value.
    std::string Text(std::string_view key, std::string_view fallback = {}) const;

    // Stands for all servers whose addresses ("...Url") are empty.
    void UseServer(const std::string& address);

private:
    void Read(const std::string& name);

    std::map<std::string, std::string, std::less<>> values_;
};

}  // namespace Tovu
