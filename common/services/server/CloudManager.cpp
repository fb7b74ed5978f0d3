/*
 * Reads and writes numbers and strings in the preferences. Integers and strings go in as they are,
 * while doubles are stored as text and must pass a strict parse on the way back. The write methods
 * only set the entry and do not ask the preferences to save. Change notices run apart from this:
 * UpdateValueForKey passes a key to the subscribers without touching its value.
 */
#include "common/services/server/CloudManager.h"

#include <fmt/format.h>

#include <charconv>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"

namespace Tovu {
namespace {

using Engine::Global;
using Engine::Preferences;

// The shortest text that gives the same number again.
std::string ToText(double value) {
    return fmt::format("{}", value);
}

// The whole text must be a number: "1.5" gives 1.5, but "1.5x" stops at the x and gives the
// default. So do an empty text and one out of range such as "1e999", each with a warning in the
// log.
double ReadDouble(const std::string& key, const std::string& text, double defaultValue) {
    double value = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, value);
    if (error == std::errc() && stop == end) return value;
    Engine::Log::Warning(fmt::format("CloudManager: \"{}\" under \"{}\" is no number", text, key));
    return defaultValue;
}

}  // namespace

CloudManager::CloudManager() {
    Engine::Log::Info("CloudManager configured");
}

CloudManager& CloudManager::Instance() {
    return Global<CloudManager>();
}

void CloudManager::UpdateValueForKey(const std::string& key) {
    Engine::Log::Info("CloudManager.UpdateValueForKey(string) " + key);
    OnValueChanged(key);
}

double CloudManager::ReadLocalKeyDoubleValue(const std::string& key, double defaultValue) const {
    // A missing key yields the default as text, which parses back to the same number. An empty
    // entry gives the default without the warning.
    const std::string text = Global<Preferences>().GetString(key, ToText(defaultValue));
    return text.empty() ? defaultValue : ReadDouble(key, text, defaultValue);
}

double CloudManager::ReadCloudKeyDoubleValue(const std::string& key, double defaultValue) const {
    // Here an empty entry goes through the parser, so it gives the same default but is logged.
    return ReadDouble(key, Global<Preferences>().GetString(key, ToText(defaultValue)), defaultValue);
}

void CloudManager::WriteDoubleValue(const std::string& key, double value) {
    Global<Preferences>().SetString(key, ToText(value));
}

int CloudManager::ReadLocalKeyIntegerValue(const std::string& key, int defaultValue) const {
    return Global<Preferences>().GetInt(key, defaultValue);
}

int CloudManager::ReadCloudKeyIntegerValue(const std::string&, int defaultValue) const {
    return defaultValue;
}

void CloudManager::WriteIntegerValue(const std::string& key, int value) {
    Global<Preferences>().SetInt(key, value);
}

std::string CloudManager::ReadLocalKeyStringValue(const std::string& key, const std::string& defaultValue) const {
    return Global<Preferences>().GetString(key, defaultValue);
}

std::string CloudManager::ReadCloudKeyStringValue(const std::string& key, const std::string& defaultValue) const {
    return ReadLocalKeyStringValue(key, defaultValue);
}

void CloudManager::WriteStringValue(const std::string& key, const std::string& value) {
    Global<Preferences>().SetString(key, value);
}

}  // namespace Tovu
