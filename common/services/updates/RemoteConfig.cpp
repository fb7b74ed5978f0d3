/*
 * Answers questions for options, each a list of weighted variants in a json. Init subscribes to
 * the provider and loads the options from disk; ParseConfig replaces and stores them when "config"
 * has been fetched. GetValue asks Find, which prefers a value forced by a link, then a forced
 * variant, then the one that Choose has drawn and kept in the preferences; Convert turns the
 * result into the wanted type. OnFetchComplete is raised after options are loaded or replaced and
 * after a link has forced something.
 */
#include "common/services/updates/RemoteConfig.h"

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <cmath>
#include <cstring>

#include "common/foundation/basics/Json.h"
#include "common/foundation/metrics/AnalyticsFilters.h"
#include "common/services/links/OpenURLManager.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/math/Rounding.h"

namespace Tovu::Service {
namespace {

namespace Files = Engine::Files;
using Engine::Global;

constexpr const char* kFile = "remote_config.json";
constexpr float kLeastWeight = 1e-5f;

std::optional<double> ParseNumber(const std::string& text) {
    double number = 0;
    // The whole text must be a number: "1.5" gives 1.5, while "1.5x" and an empty text give
    // nothing. from_chars ignores the locale, so the decimal sign stays a dot.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    const bool isWhole = error == std::errc() && end == text.data() + text.size();
    return isWhole ? std::optional(number) : std::nullopt;
}

std::string ToText(const Json& value) {
    if (value.is_string()) return value.get<std::string>();
    if (value.is_boolean()) return value.get<bool>() ? "True" : "False";
    return JsonText(value);
}

std::optional<double> ToNumber(const Json& value) {
    if (value.is_boolean()) return value.get<bool>() ? 1 : 0;
    if (value.is_number()) return value.get<double>();
    return value.is_string() ? ParseNumber(value.get<std::string>()) : std::nullopt;
}

std::optional<bool> ToBool(const Json& value) {
    if (value.is_boolean()) return value.get<bool>();
    if (value.is_number()) return value.get<double>() != 0;
    std::string text = value.is_string() ? value.get<std::string>() : "";
    // Folds ASCII letters without the locale, so "True" from ToText reads back as a bool.
    std::ranges::transform(text, text.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    if (text != "true" && text != "false") return std::nullopt;
    return text == "true";
}

// Nothing when the value cannot be one of that kind.
template <class T>
std::optional<T> Convert(const Json& value) {
    if constexpr (std::is_same_v<T, Json>) {
        return std::make_optional(value);
    } else if constexpr (std::is_same_v<T, std::string>) {
        return ToText(value);
    } else if constexpr (std::is_same_v<T, bool>) {
        return ToBool(value);
    } else {
        const std::optional<double> number = ToNumber(value);
        if (!number) return std::nullopt;
        if constexpr (std::is_integral_v<T>) {
            // The negated form also refuses NaN, for which the comparison is false. Casting NaN or
            // a number beyond the range of int would be undefined.
            if (!(std::abs(*number) < 2147483647.0)) return std::nullopt;
            return static_cast<T>(Engine::RoundHalfToEven(*number));
        }
        return static_cast<T>(*number);
    }
}

// Of "x/config/key=value y" with the word "config" the key and the value: the run without blanks, cut at its last "=".
std::optional<std::pair<std::string, std::string>> Assignment(const std::string& link, const std::string& word) {
    const std::string begin = word + "/";
    // A run without "=" does not end the search: "config/a config/b=1" fails at "a", goes on to
    // the second "config/" and gives "b" and "1".
    for (std::size_t at = link.find(begin); at != link.npos; at = link.find(begin, at + 1)) {
        const std::size_t from = at + begin.size();
        const std::string run = link.substr(from, link.find_first_of(" \t\r\n\f\v", from) - from);
        const std::size_t equals = run.rfind('=');
        if (equals != run.npos) return std::pair(run.substr(0, equals), run.substr(equals + 1));
    }
    return std::nullopt;
}

}  // namespace

void RemoteConfig::OnCreate() {
    if (auto* analytics = Metrics::Analytics::Instance()) analytics->AddFilter(Metrics::RemoteConfigFilter);
    if (auto* links = OpenURLManager::Instance()) {
        links_ = links->OpenedByURL([this](const std::string& link) { return OpenedByURL(link); });
    }
}

void RemoteConfig::Init(std::shared_ptr<Configs::ConfigDataProvider> provider) {
    provider_ = std::move(provider);
    // The provider must not be null. Subscribing fetches nothing by itself; until the event comes,
    // the options from LoadConfig count.
    fetched_ = provider_->DataFetchCompleted.Subscribe([this](const std::string& tag) {
        if (tag == "config") ParseConfig();
    });
    Engine::Log::Info("RemoteConfig: create remote config");
    LoadConfig();
}

// --- The options as a whole

void RemoteConfig::LoadConfig() {
    const std::string path = Files::Join(Global<Engine::Folders>().Persistent(), kFile);
    const std::string shipped = Files::Join(Global<Engine::Folders>().ReadOnlyData(), kFile);
    // The copy written by ParseConfig wins over the one shipped with the application.
    const auto text = Files::ReadText(Files::Exists(path) ? path : shipped);
    if (!text) return Engine::Log::Info("RemoteConfig: no file found");
    Json json = ParseJson(*text);
    if (json.is_object()) {
        options_ = std::move(json);
        // Raised for options from disk too, so listeners need not wait for the server.
        OnFetchComplete();
    } else {
        Engine::Log::Error("RemoteConfig.LoadConfig: Can't parse file");
    }
}

void RemoteConfig::ParseConfig() {
    Json json = provider_->Data("config");
    const std::string path = Files::Join(Global<Engine::Folders>().Persistent(), kFile);
    if (!json.is_object()) return Engine::Log::Error("RemoteConfig.ParseConfig(): json is no list of options");
    if (!Files::Write(path, JsonText(json), Files::Flush::Start)) {
        Engine::Log::Error(std::string("RemoteConfig.ParseConfig(): config file not saved: ") + std::strerror(errno));
    }
    // Moved after the write, which still reads json. A failed write is logged, and the new options
    // count for this run all the same.
    options_ = std::move(json);
    OnFetchComplete();
}

bool RemoteConfig::OpenedByURL(const std::string& link) {
    if (auto variant = Assignment(link, "abtest")) {
        auto& [key, index] = *variant;
        // Cuts the index at its first character that is no digit: "2&x" becomes "2". For digits
        // alone the search gives npos, which min turns into the size, because erase throws for a
        // position beyond the end.
        index.erase(std::min(index.size(), index.find_first_not_of("0123456789")));
        forcedVariants_[key] = index;
    } else if (const auto value = Assignment(link, "config")) {
        forcedValues_[value->first] = value->second;
    } else {
        return false;
    }
    OnFetchComplete();
    return true;
}

// --- One option

template <class T>
T RemoteConfig::GetValue(const std::string& key) {
    const std::optional<Json> value = Find(key);
    if (!value) return T();
    std::optional<T> converted = Convert<T>(*value);
    if (!converted) Engine::Log::Error("RemoteConfig.GetValue: \"" + key + "\" is no such value: " + ToText(*value));
    // A missing option and an unfit value both give T(), so a 0 or false does not tell whether the
    // key exists; the log names just the unfit value.
    return converted ? *std::move(converted) : T();
}

// The template's body is in this source file, so a type that is not listed here fails to link
// elsewhere.
template bool RemoteConfig::GetValue<bool>(const std::string&);
template int RemoteConfig::GetValue<int>(const std::string&);
template float RemoteConfig::GetValue<float>(const std::string&);
template double RemoteConfig::GetValue<double>(const std::string&);
template std::string RemoteConfig::GetValue<std::string>(const std::string&);
template Json RemoteConfig::GetValue<Json>(const std::string&);

std::optional<Json> RemoteConfig::Find(const std::string& key) {
    if (!options_) return std::nullopt;
    // Counts even for a key that the options lack, once there are options. It is text, so Convert
    // reads it as such: "true" serves as a bool, "12" as an int.
    if (const auto forced = forcedValues_.find(key); forced != forcedValues_.end()) return Json(forced->second);
    const auto option = options_->find(key);
    if (option == options_->end() || !option->is_object()) return std::nullopt;
    const auto list = option->find("variants");
    if (list == option->end() || !list->is_array()) return std::nullopt;
    Json variants = Json::array();
    // Forced and drawn indices count the objects alone: if a number comes first in the list, index
    // 0 is the object after it.
    std::ranges::copy_if(*list, std::back_inserter(variants), [](const Json& variant) { return variant.is_object(); });
    if (variants.empty()) return std::nullopt;

    std::optional<std::size_t> index;
    if (const auto forced = forcedVariants_.find(key); forced != forcedVariants_.end()) {
        const auto number = ParseNumber(forced->second);
        // OpenedByURL leaves only digits, so the number is not negative. With three variants "2"
        // picks the last; "3" or an empty text falls back to the drawn variant.
        if (number && *number < static_cast<double>(variants.size())) index = static_cast<std::size_t>(*number);
    }
    // The version is part of the preference's name, so a changed version leads to a new draw.
    if (!index) index = Choose("config-" + key + "-" + Version(*option), key, variants);
    const auto value = variants[*index].find("variant_value");
    return value == variants[*index].end() || value->is_null() ? std::nullopt : std::optional(*value);
}

std::string RemoteConfig::Version(const Json& option) {
    const auto version = option.find("version");
    return version != option.end() && version->is_string() ? version->get<std::string>() : "";
}

std::size_t RemoteConfig::Choose(const std::string& preference, const std::string& key, const Json& variants) {
    auto& preferences = Global<Engine::Preferences>();
    int index = preferences.GetInt(preference, -1);
    if (index < 0) {
        index = static_cast<int>(Draw(variants));
        const std::string name = std::to_string(index);
        Engine::Log::Info("RemoteConfig: For optional value [" + key + "] the [" + name + "] key is selected.");
        Metrics::Analytics::LogEvent("RemoteConfig", key, name);
        preferences.SetInt(preference, index);
        preferences.Save();
    }
    // A stored index may lie beyond a list that has shrunk: 4 with three variants gives 2. The
    // list must not be empty, or the size less 1 would wrap around.
    return std::min(static_cast<std::size_t>(index), variants.size() - 1);
}

std::size_t RemoteConfig::Draw(const Json& variants) {
    std::vector<float> weights;
    float sum = 0;
    for (const Json& variant : variants) {
        const auto weight = variant.find("variant_weight");
        const auto number = weight == variant.end() ? std::nullopt : ToNumber(*weight);
        if (weight != variant.end() && !number) {
            Engine::Log::Error("Error converting weight " + ToText(*weight) + ". Using the default value.");
        }
        // A missing or unreadable weight becomes an equal share, 0.25 among four variants. The
        // weights need not add up to 1, as the draw is scaled by their sum.
        weights.push_back(number ? static_cast<float>(*number) : 1 / static_cast<float>(variants.size()));
        if (weights.back() >= kLeastWeight) sum += weights.back();
    }
    float left = static_cast<float>(random_.NextDouble()) * sum;
    for (std::size_t i = 0; i < weights.size(); ++i) {
        // These weights are not in the sum either. Without the check a weight of 0 would be picked
        // when left is 0, as 0 <= 0 holds.
        if (weights[i] < kLeastWeight) continue;
        // With weights 1 and 3 the sum is 4, and a random 0.5 makes left 2. That is above 1, so 1
        // is taken off, and the remaining 1 <= 3 picks index 1.
        if (left <= weights[i]) return i;
        left -= weights[i];
    }
    // The first variant also serves when every weight is below kLeastWeight.
    return 0;
}

}  // namespace Tovu::Service
