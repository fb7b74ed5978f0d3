/*
 * Keeps a map of texts filled from JSON files and answers lookups from it. The constructor reads
 * the shipped file and ReadPrivate() sends a second one through the same Read(), where a later
 * entry replaces an earlier one, even with an empty text. UseServer() fills the gaps it finds at
 * that moment, so it belongs after the reads.
 */
#include "common/foundation/startup/Settings.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu {

Settings::Settings() {
    Read("settings.json");
}

void Settings::Read(const std::string& name) {
    const std::string path = Engine::Files::Join(Engine::Global<Engine::Folders>().ReadOnlyData(), name);
    const auto text = Engine::Files::ReadText(path);
    if (!text) return;
    const std::string place = "Settings." + name;
    Engine::Log::Guard(place, [&] {
        const auto json = RequireJson(*text);
        for (const auto& [key, value] : json.items()) {
            if (value.is_string()) {
                values_.insert_or_assign(key, value.get<std::string>());
            } else {
                Engine::Log::Error(place + ": \"" + key + "\" is no text");
            }
        }
    });
}

std::string Settings::Text(std::string_view key, std::string_view fallback) const {
    const auto found = values_.find(key);
    return std::string(found == values_.end() || found->second.empty() ? fallback : found->second);
}

void Settings::UseServer(const std::string& address) {
    for (auto& [key, value] : values_) {
        // The ending is matched by case: an empty "newsUrl" takes the address, an empty "newsURL"
        // stays as it is.
        if (value.empty() && key.ends_with("Url")) value = address;
    }
}

}  // namespace Tovu
