/*
 * Turns a name, a bundle identifier, a search text or a whole address into one link, logs that
 * link and hands it to the system to open.
 */
#include "common/services/links/Market.h"

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/startup/Versions.h"
#include "common/services/links/AppIds.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SystemActions.h"

namespace Tovu {

using Engine::Global;

void Market::OpenMarket(std::string path, const std::string& source, const std::string& campaign) {
    path = Replace(Replace(std::move(path), "%BUNDLE_ID%", Global<Versions>().bundleId), "%TOVU_APPS%", "Tovu%20Works");
    const auto& apps = Global<Service::Apps::AppIds>();
    const auto* app = apps.AppByName(path);
    if (!app) app = apps.AppByBundleIdentifier(path);
    std::string link = path;
    if (app) {
        link = "market://details?id=" + app->marketIdentifier;
        if (!source.empty() && !campaign.empty()) {
            // The referrer is a small query inside the link's own query, so its '=' and '&' are
            // written as %3D and %26. A plain '&' would end the referrer right after the source.
            link += "&referrer=utm_source%3D" + source + "%26utm_campaign%3D" + campaign;
        }
    } else if (!path.starts_with("https://")) {
        link = "market://search?q=pub:" + path;
    }
    Metrics::Analytics::LogEvent("Market", "OpenURL", link);
    Global<Engine::DeviceServices>().system.OpenLink(link);
}

}  // namespace Tovu
