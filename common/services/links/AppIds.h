#pragma once

#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "engine/base/Event.h"

namespace Tovu::Service::Apps {

struct AppIcon {
    std::string identifier;
    std::string name;
    std::string contentType;
    std::string sourceUrl;           // a size is appended to it
    std::vector<std::string> sizes;  // "x128"
};

// One application of the maker on one platform.
struct AppInfo {
    enum class PlatformType { iOS, Android, WSA, Editor, Huawei };

    std::string name;  // the key by which menus find it
    std::string title;
    std::string identifier;
    PlatformType platform = PlatformType::Android;
    std::string bundleIdentifier;
    std::string scheme;      // of links that open it, without "://"
    std::string baseScheme;  // shared by the editions of one product
    std::string marketIdentifier;
    std::string adCoreIdentifier;
    int featureRate = 0;
    std::string marketURL;
    AppIcon icon;

    // Throws std::runtime_error for a record that lacks what each application has.
    static AppInfo FromJson(const Json& json);

    bool IsCurrentPlatform() const { return platform == PlatformType::Android; }
    bool IsInstalled() const;
    static bool IsAppInstalledByIDFast(const std::string& packageName);
};

// Who brings the list of applications from the server; a service of the locator.
class IAppListSource {
public:
    virtual ~IAppListSource() = default;
    virtual Json AppList() const = 0;
    // With the names of the settings that have arrived; the list may be one of them.
    virtual Engine::Event<const std::string&>& SettingsArrived() const = 0;
};

// All applications of the maker: Global<AppIds>(). The list comes with the settings from the server; until then the one
// that ships counts. Look-ups know only what runs on this platform.
class AppIds {
public:
    AppIds();

    const AppInfo* AppById(const std::string& identifier) const { return Find(&AppInfo::identifier, identifier); }
    const AppInfo* AppByName(const std::string& name) const { return Find(&AppInfo::name, name); }
    const AppInfo* AppByTitle(const std::string& title) const { return Find(&AppInfo::title, title); }
    const AppInfo* AppByBundleIdentifier(const std::string& id) const { return Find(&AppInfo::bundleIdentifier, id); }
    const AppInfo* AppByURLScheme(const std::string& scheme) const { return Find(&AppInfo::scheme, scheme); }
    const AppInfo* AppByMarketIdentifier(const std::string& id) const { return Find(&AppInfo::marketIdentifier, id); }

    std::vector<std::string> SupportedSchemes() const;
    std::vector<AppInfo> InstalledApps() const;
    std::vector<AppInfo> CanBeInstalledApps() const;
    const AppInfo* SelfApp() const;
    std::string SelfScheme() const;

    // "self://moon" as a link that opens this application.
    std::string ReplaceSelfScheme(const std::string& link) const;

    struct Analysis {
        const AppInfo* app = nullptr;  // null for a link of somebody else
        std::string link;              // the one to open
        bool isMarketURL = false;
    };
    Analysis AnalyzeURL(const std::string& link) const;
    static bool IsMarketURL(const std::string& link);

    // False, and nothing has changed, for what is no list.
    bool LoadConfig(const Json& json);
    Engine::Event<> AppListUpdated;

private:
    const AppInfo* Find(std::string AppInfo::*property, const std::string& value) const;

    std::vector<AppInfo> apps_;
    Engine::Subscription subscription_;
};

// What is shown of the maker's other applications: those that are not installed, in an order that is drawn once for
// each run: Global<OurApps>().
class OurApps {
public:
    OurApps();
    // Null beyond the last one.
    const AppInfo* GetAppInfo(int index) const;

private:
    std::vector<AppInfo> appInfos_;
};

}  // namespace Tovu::Service::Apps
