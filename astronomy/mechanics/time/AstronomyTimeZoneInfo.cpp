#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"

#include <cctz/time_zone.h>

#include <memory>
#include <mutex>
#include <unordered_map>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu {

using std::chrono::duration_cast;
using std::chrono::minutes;
using std::chrono::seconds;

struct AstronomyTimeZoneInfo::Zone {
    std::string id;
    cctz::time_zone rules;
};

AstronomyTimeZoneInfo AstronomyTimeZoneInfo::Local() {
    return FindSystemTimeZoneById(Engine::Global<Engine::Clock>().TimeZone()).value_or(Utc());
}

std::optional<AstronomyTimeZoneInfo> AstronomyTimeZoneInfo::FindSystemTimeZoneById(const std::string& id) {
    if (id == "UTC") return Utc();
    static std::mutex mutex;
    static std::unordered_map<std::string, std::unique_ptr<const Zone>> zones;
    const std::lock_guard lock(mutex);
    auto found = zones.find(id);
    if (found == zones.end()) {
        cctz::time_zone rules;
        if (!cctz::load_time_zone(id, &rules)) return std::nullopt;
        found = zones.emplace(id, std::make_unique<const Zone>(id, rules)).first;
    }
    return AstronomyTimeZoneInfo(found->second.get());
}

minutes AstronomyTimeZoneInfo::GetUtcOffset(std::chrono::sys_seconds utc) const {
    if (!zone_) return minutes(0);
    return duration_cast<minutes>(seconds(zone_->rules.lookup(utc).offset));
}

minutes AstronomyTimeZoneInfo::GetUtcOffset(std::chrono::local_seconds wallClock) const {
    if (!zone_) return minutes(0);
    const seconds sinceEpoch = wallClock.time_since_epoch();
    const auto utc = zone_->rules.lookup(cctz::civil_second() + sinceEpoch.count()).pre;
    return duration_cast<minutes>(sinceEpoch - utc.time_since_epoch());
}

std::string AstronomyTimeZoneInfo::ToString() const {
    return zone_ ? zone_->id : "UTC";
}

}  // namespace Tovu
