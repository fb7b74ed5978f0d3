/*
 * Turns the list from the IAppListSource into AppInfo records and answers questions about them.
 * AppIds loads the list when it is built and again whenever settings arrive; each load replaces
 * all records, and look-ups hand out pointers into them. What is installed comes from a set of
 * package names that is collected once. AnalyzeURL uses both to decide whether a link opens an
 * application or leads to its market page. OurApps copies the suitable records when it is built,
 * so a later list does not change it.
 */
#include "common/services/links/AppIds.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/startup/Settings.h"
#include "common/foundation/startup/Versions.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "mathlib/ListExtension.h"

namespace Tovu::Service::Apps {
namespace {

using Engine::Global;

std::string ToLower(std::string text) {
    // Only A to Z change, by the 32 that separates the cases in ASCII, so the locale plays no
    // part.
    std::ranges::transform(text, text.begin(),
                           [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; });
    return text;
}

// A missing key and a value that is no string both read as empty.
std::string Text(const Json& json, const char* key) {
    const auto value = json.find(key);
    return value != json.end() && value->is_string() ? value->get<std::string>() : "";
}

// An empty text counts as missing too. The exception ends the reading of this record; its text
// reaches the log when LoadConfig catches it.
std::string Required(const Json& json, const char* key, const char* error) {
    std::string text = Text(json, key);
    return text.empty() ? throw std::runtime_error(error) : text;
}

AppIcon ReadIcon(const Json& json) {
    AppIcon icon{Required(json, "id", "Identifier is empty"),
                 Text(json, "name"),
                 Text(json, "contentType"),
                 Text(json, "sourceUrl"),
                 {}};
    const auto sizes = json.find("sizes");
    if (sizes == json.end() || !sizes->is_array()) return icon;
    for (const Json& size : *sizes) {
        if (size.is_string()) icon.sizes.push_back(size.get<std::string>());
    }
    return icon;
}

// The packages of the maker, asked for once.
struct InstalledPackages {
    std::set<std::string> names;

    InstalledPackages() {
        const Engine::DeviceFacts& facts = Global<Engine::DeviceServices>().facts;
        // The application itself is entered even when the system's list does not name it.
        names.insert(ToLower(facts.packageName));
        for (const std::string& name : facts.installedPackages) {
            // The prefix is compared before the letters are made small, so a name that writes it
            // with capitals is left out.
            if (name.starts_with("com.tovu")) names.insert(ToLower(name));
        }
    }
};

std::string WithScheme(const std::string& link, const std::string& scheme) {
    return scheme + link.substr(link.find(':'));
}

}  // namespace

AppInfo AppInfo::FromJson(const Json& json) {
    static const std::map<std::string, PlatformType> kPlatforms{{"ios", PlatformType::iOS},
                                                                {"android", PlatformType::Android},
                                                                {"wsa", PlatformType::WSA},
                                                                {"editor", PlatformType::Editor},
                                                                {"huawei", PlatformType::Huawei}};
    AppInfo app;
    app.bundleIdentifier = Required(json, "bundleId", "Bundle identifier is empty");
    app.name = Required(json, "name", "Name is empty");
    const auto platform = kPlatforms.find(Required(json, "platform", "Platform is empty"));
    if (platform == kPlatforms.end()) throw std::runtime_error("Platform is wrong");
    app.platform = platform->second;
    app.title = Text(json, "title");
    app.identifier = Text(json, "id");
    app.scheme = Text(json, "scheme");
    // A missing baseScheme makes the application an edition of its own; one that is there but is
    // no string reads as empty.
    app.baseScheme = json.contains("baseScheme") ? Text(json, "baseScheme") : app.scheme;
    app.marketIdentifier = Text(json, "marketId");
    app.adCoreIdentifier = Text(json, "adcoreId");
    const auto rate = json.find("featureRate");
    // A rate such as 2.5 is no integer and leaves the default of 0.
    if (rate != json.end() && rate->is_number_integer()) app.featureRate = rate->get<int>();
    app.marketURL = Text(json, "marketUrl");
    // A broken icon costs only the icon; without this inner try LoadConfig would drop the whole
    // application.
    try {
        if (json.contains("icon")) app.icon = ReadIcon(json["icon"]);
    } catch (const std::exception& error) {
        Engine::Log::Error("Can't parse icon: app name: " + app.name);
    }
    return app;
}

bool AppInfo::IsInstalled() const {
    // A record without a market identifier counts as not installed, even if its package is on the
    // device.
    return !marketIdentifier.empty() && IsAppInstalledByIDFast(bundleIdentifier);
}

bool AppInfo::IsAppInstalledByIDFast(const std::string& packageName) {
    return Global<InstalledPackages>().names.contains(ToLower(packageName));
}

// --- The catalogue

AppIds::AppIds() {
    const auto* source = Initializer::ServiceInitializer::Instance<IAppListSource>();
    if (!source) {
        // Without a source the list stays empty, and nothing is subscribed that could fill it
        // later.
        Engine::Log::Error("AppIds.Init: ConfigInitializer must start before");
        return;
    }
    const auto update = [this, source] {
        // Listeners hear only of a list that was taken; an answer that is no array keeps the old
        // records and stays silent.
        if (LoadConfig(source->AppList())) AppListUpdated();
    };
    subscription_ = source->SettingsArrived().Subscribe([update](const std::string&) { update(); });
    update();
}

bool AppIds::LoadConfig(const Json& json) {
    if (!json.is_array()) return false;
    std::vector<AppInfo> apps;
    for (const Json& record : json) {
        try {
            // One bad record is logged and skipped, and the others still count.
            apps.push_back(AppInfo::FromJson(record));
        } catch (const std::exception& error) {
            Engine::Log::Info(std::string("AppCenter.LoadConfig: can't parse app: ") + error.what());
        }
    }
    // Replaces all records at once. Pointers that look-ups or AnalyzeURL gave out before dangle
    // from here on, so callers must not keep them across an update.
    apps_ = std::move(apps);
    return true;
}

// The member pointer names the field to compare, so the look-ups share one search. The first match
// in list order wins.
const AppInfo* AppIds::Find(std::string AppInfo::*property, const std::string& value) const {
    const auto app = std::ranges::find_if(
        apps_, [&](const AppInfo& info) { return info.IsCurrentPlatform() && info.*property == value; });
    // An empty value finds nothing; otherwise it would match the first application that lacks the
    // field.
    return value.empty() || app == apps_.end() ? nullptr : &*app;
}

std::vector<std::string> AppIds::SupportedSchemes() const {
    std::vector<std::string> schemes;
    for (const AppInfo& app : apps_) {
        const bool isKnown = std::ranges::count(schemes, app.scheme) > 0;
        if (app.IsCurrentPlatform() && !app.scheme.empty() && !isKnown) schemes.push_back(app.scheme);
    }
    return schemes;
}

// Returns copies, which unlike the pointers of the look-ups outlive the next LoadConfig.
std::vector<AppInfo> AppIds::InstalledApps() const {
    std::vector<AppInfo> installed;
    std::ranges::copy_if(apps_, std::back_inserter(installed),
                         [](const AppInfo& app) { return app.IsCurrentPlatform() && app.IsInstalled(); });
    return installed;
}

std::vector<AppInfo> AppIds::CanBeInstalledApps() const {
    std::vector<AppInfo> others;
    std::ranges::copy_if(apps_, std::back_inserter(others), [](const AppInfo& app) {
        // Offering an application takes a market identifier, and a scheme by which links can open
        // it.
        return app.IsCurrentPlatform() && !app.marketIdentifier.empty() && !app.scheme.empty() && !app.IsInstalled();
    });
    return others;
}

const AppInfo* AppIds::SelfApp() const {
    return AppByBundleIdentifier(Global<Versions>().bundleId);
}

std::string AppIds::SelfScheme() const {
    const AppInfo* self = SelfApp();
    return self ? self->scheme : "";
}

// --- Links

std::string AppIds::ReplaceSelfScheme(const std::string& link) const {
    constexpr const char* kSelf = "self://";
    const std::string scheme = SelfScheme();
    return link.starts_with(kSelf) && !scheme.empty() ? Replace(link, kSelf, scheme + "://") : link;
}

bool AppIds::IsMarketURL(const std::string& link) {
    std::string hosts = Global<Settings>().Text("marketHosts");
    while (!hosts.empty()) {
        const std::string host = hosts.substr(0, hosts.find(' '));
        // The host may stand anywhere in the link. An empty one, from two spaces in a row, is
        // skipped because it would be found in every link.
        if (!host.empty() && link.find(host) != link.npos) return true;
        // Takes off the host and the space after it: "a.b c.d" loses 4 characters and leaves
        // "c.d". After the last host erase stops at the end, which ends the loop.
        hosts.erase(0, host.size() + 1);
    }
    return false;
}

AppIds::Analysis AppIds::AnalyzeURL(const std::string& link) const {
    Analysis analysis{nullptr, link, false};
    if (IsMarketURL(link)) {
        for (const AppInfo& app : apps_) {
            const std::size_t length = app.marketIdentifier.size();
            if (length == 0 || link.find(app.marketIdentifier) == link.npos) continue;
            // The longest identifier wins, since one may contain another: a link with
            // "com.x.moonlight" also contains "com.x.moon".
            if (!analysis.app || length > analysis.app->marketIdentifier.size()) analysis.app = &app;
        }
        analysis.isMarketURL = analysis.app != nullptr;
        // A market link that names no known application goes on to the test of its scheme.
        if (analysis.app) return analysis;
    }
    const std::size_t colon = link.find(':');
    if (colon == link.npos) return analysis;
    const std::string scheme = link.substr(0, colon);
    if (const AppInfo* self = SelfApp(); self && scheme == "self") return {self, WithScheme(link, self->scheme), false};
    // Some application must have exactly this scheme, which also guarantees that the search below
    // finds one. A base scheme that is nobody's own scheme leaves the link foreign.
    if (scheme.empty() || std::ranges::find(apps_, scheme, &AppInfo::scheme) == apps_.end()) return analysis;
    const AppInfo& app = *std::ranges::find_if(
        apps_, [&](const AppInfo& info) { return info.scheme == scheme || info.baseScheme == scheme; });
    if (app.IsInstalled()) return {&app, WithScheme(link, app.scheme), false};
    return {&app, app.marketURL, true};
}

// --- What is shown of them

OurApps::OurApps() {
    const AppIds& apps = Global<AppIds>();
    std::set<std::string> installed;
    // Collects base schemes, so that one installed edition hides the other editions of its
    // product.
    for (const AppInfo& app : apps.InstalledApps()) installed.insert(app.baseScheme);
    std::vector<int> weights;
    for (AppInfo& app : apps.CanBeInstalledApps()) {
        if (app.icon.sourceUrl.empty() || installed.contains(app.baseScheme)) continue;
        // The added 1 keeps a rate of 0 in the draw: 0 weighs 1 and 9 weighs 10. Clamping first
        // turns negative rates into 0 and keeps the sum from overflowing.
        weights.push_back(std::clamp(app.featureRate, 0, 1000000) + 1);
        // Pushed together with its weight, so that both lists agree by index. Moving is fine
        // because the loop runs over copies.
        appInfos_.push_back(std::move(app));
    }
    Engine::Random random;
    MathLib::WeightedShuffle(appInfos_, weights, random);
}

const AppInfo* OurApps::GetAppInfo(int index) const {
    const bool isThere = index >= 0 && index < static_cast<int>(appInfos_.size());
    // The pointer stays good as long as this object lives in place, as the list is not changed
    // after the constructor.
    return isThere ? &appInfos_[static_cast<std::size_t>(index)] : nullptr;
}

}  // namespace Tovu::Service::Apps
