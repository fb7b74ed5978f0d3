#pragma once

#include <map>
#include <string>
#include <string_view>

namespace Tovu {

// Addresses, names and keys that differ between installations: Global<Settings>().
//
// They ship in "settings.json". A file "settings.private.json" beside it wins; it holds what no repository should.
class Settings {
public:
    Settings();

    // The fallback also for an empty value.
    std::string Text(std::string_view key, std::string_view fallback = {}) const;

    // Stands for all servers whose addresses ("...Url") are empty.
    void UseServer(const std::string& address);

private:
    std::map<std::string, std::string, std::less<>> values_;
};

}  // namespace Tovu
