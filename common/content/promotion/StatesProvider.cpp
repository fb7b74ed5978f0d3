/*
 * Reads the time zone offset and the installed apps when they are first asked for and hands out
 * the kept values afterwards. Update reads them again, replaces those that differ and calls
 * StatesUpdated once at most. A value nobody has asked for is not compared, so it causes no event.
 */
#include "common/content/promotion/StatesProvider.h"

#include <algorithm>

#include "common/services/links/AppIds.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Service::AdCore {
namespace {

int Offset() {
    return static_cast<int>(
        std::chrono::floor<std::chrono::minutes>(Engine::Global<Engine::Clock>().UtcOffset()).count());
}

std::vector<std::string> Installed() {
    std::vector<std::string> identifiers;
    for (const Apps::AppInfo& app : Engine::Global<Apps::AppIds>().InstalledApps()) {
        identifiers.push_back(app.adCoreIdentifier);
    }
    return identifiers;
}

}  // namespace

int StatesProvider::TimeZoneOffset() const {
    if (!timeZoneOffset_) timeZoneOffset_ = Offset();
    return *timeZoneOffset_;
}

std::vector<std::string> StatesProvider::InstalledApps() const {
    if (!installedApps_) installedApps_ = Installed();
    return *installedApps_;
}

void StatesProvider::Update() {
    bool hasChanged = false;
    if (timeZoneOffset_ && *timeZoneOffset_ != Offset()) {
        timeZoneOffset_ = Offset();
        hasChanged = true;
    }
    // Order alone is no change: the same apps listed differently count as equal.
    if (auto apps = Installed(); installedApps_ && !std::ranges::is_permutation(apps, *installedApps_)) {
        installedApps_ = std::move(apps);
        hasChanged = true;
    }
    if (hasChanged) StatesUpdated();
}

}  // namespace Tovu::Service::AdCore
